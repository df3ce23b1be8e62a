/*
 * Enters the label and its helpers in the component list under the names that templates use.
 */
#include "core/Register.h"
#include "engine/draw/Material.h"
#include "ui/widgets/text/FPSInfo.h"
#include "ui/widgets/text/GUINamesAdapter.h"
#include "ui/widgets/text/GUIText.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"
#include "ui/widgets/text/TextHelpers.h"
#include "ui/widgets/text/UIEffectAutoDisableOnScale.h"

namespace ui {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  // The one name here that differs from its class. GUITextMeshPro and Dy_GUITextMeshPro are
  // aliases of this class, so they need no entries of their own.
  components.Add<SimpleTextMeshPro>("Text");
  components.Add<EqualLetters>("EqualLetters");
  components.Add<FPSInfo>("FPSInfo");
  components.Add<GDPRHyperlinks>("GDPRHyperlinks");
  components.Add<GUINamesAdapter>("GUINamesAdapter");
  components.Add<GUIText>("GUIText");
  components.Add<GUITextMeshProGroup>("GUITextMeshProGroup");
  components.Add<TMPWidthConstraint>("TMPWidthConstraint");
  components.Add<UIEffectAutoDisableOnScale>("UIEffectAutoDisableOnScale");
  components.Add<UITextColor>("UITextColor");
});

}  // namespace ui
