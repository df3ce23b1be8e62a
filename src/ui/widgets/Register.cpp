/*
 * Makes the item and components of ui/widgets known to the core lists, so that templates can ask
 * for a component by its name. Two constants each hand a function to core::Registration: one adds
 * to the WindowList, the other to the ComponentList. Both are built during static initialization.
 * C++ fixes that order only within one file, so nothing here may count on the registrations of
 * another file having come first.
 */
#include "core/Register.h"
#include "ui/core/WindowList.h"
#include "ui/widgets/AnyKeyTrigger.h"
#include "ui/widgets/BottomSafeAreaAdapter.h"
#include "ui/widgets/ButtonScale.h"
#include "ui/widgets/CardHead.h"
#include "ui/widgets/CenteredTwoItemLayoutGroup.h"
#include "ui/widgets/CollectEffectMono.h"
#include "ui/widgets/Controller.h"
#include "ui/widgets/FortuneWheel.h"
#include "ui/widgets/GUIButton.h"
#include "ui/widgets/HotfixController.h"
#include "ui/widgets/ImageAdapters.h"
#include "ui/widgets/PageMusic.h"
#include "ui/widgets/SafeAreaAdapters.h"
#include "ui/widgets/ServedPart.h"
#include "ui/widgets/SmallAnimations.h"
#include "ui/widgets/TopDynamicCanvasListener.h"
#include "ui/widgets/UIDimGroup.h"
#include "ui/widgets/UIItemSelfInfo.h"

namespace ui {

// Takes the type alone, while the components below also need a string.
const core::Registration<WindowList> s_windows([](WindowList& windows) {
  windows.AddItem<UIItemSelfInfo>();
});

// A const at namespace scope is private to its file, so film/Register.cpp can have its own
// s_components in the same namespace. A new component needs its header above and a line here.
// Templates write the string, so a changed name has to be changed in them too.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  // The one name that differs from its class: a template's "Button" becomes a GUIButton.
  components.Add<GUIButton>("Button");
  components.Add<AnyKeyTrigger>("AnyKeyTrigger");
  components.Add<BottomSafeAreaAdapter>("BottomSafeAreaAdapter");
  components.Add<ButtonScale>("ButtonScale");
  components.Add<CardHead>("CardHead");
  components.Add<CenteredTwoItemLayoutGroup>("CenteredTwoItemLayoutGroup");
  components.Add<CollectEffectMono>("CollectEffectMono");
  components.Add<CommonScaleAniController>("CommonScaleAniController");
  components.Add<ControlActive>("ControlActive");
  components.Add<ControlColor>("ControlColor");
  components.Add<ControlImage>("ControlImage");
  // Spelled as the class is; templates have to use the same letters.
  components.Add<ControlImageMaterail>("ControlImageMaterail");
  components.Add<Controller>("Controller");
  components.Add<ControlTransform>("ControlTransform");
  components.Add<FirstAnimationCallback>("FirstAnimationCallback");
  components.Add<FitSizeImage>("FitSizeImage");
  components.Add<FortuneWheel>("FortuneWheel");
  components.Add<PageMusic>("PageMusic");
  components.Add<GUIButtonCustomScale>("GUIButtonCustomScale");
  components.Add<GUICircleImage>("GUICircleImage");
  components.Add<GUIScaleAdapter>("GUIScaleAdapter");
  components.Add<GUIStaggeredImage>("GUIStaggeredImage");
  components.Add<GroundImage>("GroundImage");
  components.Add<HotfixColor>("HotfixColor");
  components.Add<HotfixController>("HotfixController");
  components.Add<HotfixImage>("HotfixImage");
  components.Add<HotfixPrefab>("HotfixPrefab");
  components.Add<HotfixText>("HotfixText");
  components.Add<HotfixTextAdapter>("HotfixTextAdapter");
  components.Add<SceneImage>("SceneImage");
  components.Add<ServedPart>("ServedPart");
  components.Add<SmallPictures>("SmallPictures");
  components.Add<SpriteAnimation>("SpriteAnimation");
  components.Add<TopDynamicCanvasListener>("TopDynamicCanvasListener");
  components.Add<TopSafeAreaAdapter>("TopSafeAreaAdapter");
  components.Add<UICenterHelper>("UICenterHelper");
  components.Add<UICommonTick>("UICommonTick");
  components.Add<UIDimGroup>("UIDimGroup");
  components.Add<UIGrayGroup>("UIGrayGroup");
  components.Add<UIInstructionAdapter>("UIInstructionAdapter");
});

}  // namespace ui
