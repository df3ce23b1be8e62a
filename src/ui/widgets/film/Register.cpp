/*
 * Registers the two film components under their class names, in the same way as
 * ui/widgets/Register.cpp.
 */
#include "core/Register.h"
#include "ui/widgets/film/SubtitlePlayer.h"
#include "ui/widgets/film/UIVideoPreviewPlayer.h"

namespace ui {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<SubtitlePlayer>("SubtitlePlayer");
  components.Add<UIVideoPreviewPlayer>("UIVideoPreviewPlayer");
});

}  // namespace ui
