/*
 * Enters the widgets, windows and tables of the user interface in the lists where they are looked
 * up. Each of the three constants hands a function to core::Registration for one type of list, and
 * that function does the adding once it is given the list. The function for components does more
 * than add its own: it has view data and plain windows register, and then has the window list
 * filled, so the windows come in along with the components.
 */
#include "core/Register.h"
#include "config/TableFormat.h"
#include "engine/draw/Material.h"
#include "ui/core/PlainWindow.h"
#include "ui/core/UICtrlConfigTable.h"
#include "ui/core/UIList.h"
#include "ui/core/ViewData.h"
#include "ui/core/WindowList.h"
#include "ui/effects/ColorEffects.h"
#include "ui/effects/CurvedTexts.h"
#include "ui/effects/GUITextShowEffect.h"
#include "ui/effects/TextReveals.h"
#include "ui/guides/HoleMasks.h"
#include "ui/popups/AutoPopTable.h"
#include "ui/popups/PopupStepAnim.h"
#include "ui/widgets/AnyKeyTrigger.h"
#include "ui/widgets/BottomSafeAreaAdapter.h"
#include "ui/widgets/ButtonScale.h"
#include "ui/widgets/CenteredTwoItemLayoutGroup.h"
#include "ui/widgets/CollectEffectMono.h"
#include "ui/widgets/Controller.h"
#include "ui/widgets/HotfixController.h"
#include "ui/widgets/ImageAdapters.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/lists/GUIInfiniteScrollViewCompanions.h"
#include "ui/widgets/lists/GUIRankAnimBehaviour.h"
#include "ui/widgets/lists/GUIScrollRect.h"
#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/lists/TabGroupController.h"
#include "ui/widgets/lists/TabSliderSwitch.h"
#include "ui/widgets/progress/CommonActivityClock.h"
#include "ui/widgets/progress/GUICircleProgress.h"
#include "ui/widgets/progress/GUICurveHeadProgress.h"
#include "ui/widgets/progress/GUIFillProgressBar.h"
#include "ui/widgets/progress/GUIProgress.h"
#include "ui/widgets/progress/GUISimpleProgressBar.h"
#include "ui/widgets/progress/GUISliceProgressBar.h"
#include "ui/widgets/progress/GUIUnevenProgressBar.h"
#include "ui/widgets/progress/ProgressBar.h"
#include "ui/widgets/progress/ProgressTrackMesh.h"
#include "ui/widgets/SafeAreaAdapters.h"
#include "ui/widgets/SmallAnimations.h"
#include "ui/widgets/text/FPSInfo.h"
#include "ui/widgets/text/GUINamesAdapter.h"
#include "ui/widgets/text/GUIText.h"
#include "ui/widgets/text/TextHelpers.h"
#include "ui/widgets/text/UIEffectAutoDisableOnScale.h"
#include "ui/widgets/TopDynamicCanvasListener.h"
#include "ui/widgets/UIDimGroup.h"
#include "ui/widgets/UIItemSelfInfo.h"

namespace ui {

// Constants at namespace scope can't be named from another source, so these three work through
// their constructors alone. Should this source ever move into a static library, the linker may
// drop it, as nothing refers to it, and the entries would be gone without an error. The order in
// which constants of different sources are built isn't fixed either, so none of them should count
// on another being there first.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  // Here the name differs from the class: a template that says "Button" gets a GUIButton, and
  // "Text" gives a SimpleTextMeshPro.
  components.Add<GUIButton>("Button");
  components.Add<SimpleTextMeshPro>("Text");

  // From here on the name is that of the class, in alphabetical order without regard to case,
  // which makes a missing or double entry easy to find. The compiler doesn't compare the two: when
  // a class is renamed its string stays, and templates go on finding it, but a changed string
  // leaves behind those templates that still use the old one.
  components.Add<AnyKeyTrigger>("AnyKeyTrigger");
  components.Add<BottomSafeAreaAdapter>("BottomSafeAreaAdapter");
  components.Add<ButtonScale>("ButtonScale");
  components.Add<CenteredTwoItemLayoutGroup>("CenteredTwoItemLayoutGroup");
  // Templates have to spell this name, and "ControlImageMaterail" below, letter for letter as they
  // stand here.
  components.Add<CircleProgressBarHeadFollewer>("CircleProgressBarHeadFollewer");
  components.Add<CollectEffectMono>("CollectEffectMono");
  components.Add<ColorGradient>("ColorGradient");
  components.Add<CommonBubbleTextEffect>("CommonBubbleTextEffect");
  components.Add<CommonCurveTextEffect>("CommonCurveTextEffect");
  components.Add<CommonScaleAniController>("CommonScaleAniController");
  components.Add<CommonStoryTextEffect>("CommonStoryTextEffect");
  components.Add<ControlActive>("ControlActive");
  components.Add<ControlColor>("ControlColor");
  components.Add<ControlImage>("ControlImage");
  components.Add<ControlImageMaterail>("ControlImageMaterail");
  components.Add<Controller>("Controller");
  components.Add<ControlTransform>("ControlTransform");
  components.Add<CurvedText>("CurvedText");
  components.Add<FirstAnimationCallback>("FirstAnimationCallback");
  components.Add<FitSizeImage>("FitSizeImage");
  components.Add<FPSInfo>("FPSInfo");
  components.Add<GDPRHyperlinks>("GDPRHyperlinks");
  components.Add<GradientTextShadow>("GradientTextShadow");
  components.Add<GUIArcText>("GUIArcText");
  components.Add<GUIButtonCustomScale>("GUIButtonCustomScale");
  components.Add<GUICircleImage>("GUICircleImage");
  components.Add<GUICircleProgress>("GUICircleProgress");
  components.Add<GUICircleText>("GUICircleText");
  components.Add<GUIFillProgressBar>("GUIFillProgressBar");
  components.Add<GUIInfiniteScrollMoveAniHelper>("GUIInfiniteScrollMoveAniHelper");
  components.Add<GUIInfiniteScrollView>("GUIInfiniteScrollView");
  components.Add<GUIInfiniteScrollViewExtraButton>("GUIInfiniteScrollViewExtraButton");
  components.Add<GUIInfiniteScrollViewItemAnim>("GUIInfiniteScrollViewItemAnim");
  components.Add<GUINamesAdapter>("GUINamesAdapter");
  components.Add<GUIProgress>("GUIProgress");
  components.Add<GUIRankAnimBehaviour>("GUIRankAnimBehaviour");
  components.Add<GUIScaleAdapter>("GUIScaleAdapter");
  components.Add<GUIScrollRect>("GUIScrollRect");
  components.Add<GUISimpleProgressBar>("GUISimpleProgressBar");
  components.Add<GUISliceProgressBar>("GUISliceProgressBar");
  components.Add<GUISpriteOutline>("GUISpriteOutline");
  components.Add<GUIStaggeredImage>("GUIStaggeredImage");
  // An entry apart from "Text" above, with another class behind it; a template gets the one it
  // names.
  components.Add<GUIText>("GUIText");
  components.Add<GUITextMeshProGroup>("GUITextMeshProGroup");
  components.Add<GUITextShowEffect>("GUITextShowEffect");
  components.Add<GUIUnevenProgressBar>("GUIUnevenProgressBar");
  components.Add<HighLightMask>("HighLightMask");
  components.Add<HollowBlockMask>("HollowBlockMask");
  components.Add<HotfixColor>("HotfixColor");
  // Apart from "Controller" in the same way: neither name leads to the other's class.
  components.Add<HotfixController>("HotfixController");
  components.Add<HotfixImage>("HotfixImage");
  components.Add<HotfixPrefab>("HotfixPrefab");
  components.Add<HotfixText>("HotfixText");
  components.Add<HotfixTextAdapter>("HotfixTextAdapter");
  components.Add<PageView>("PageView");
  components.Add<PopupStepAnim>("PopupStepAnim");
  components.Add<ProgressBar>("ProgressBar");
  components.Add<ProgressTrackMesh>("ProgressTrackMesh");
  components.Add<SpriteAnimation>("SpriteAnimation");
  components.Add<TabGroupController>("TabGroupController");
  components.Add<TabItemComponent>("TabItemComponent");
  // Also the part named Switch in each choice of the advert consent page, so that page depends on
  // this widget.
  components.Add<TabSliderSwitch>("TabSliderSwitch");
  components.Add<TMPWidthConstraint>("TMPWidthConstraint");
  components.Add<TopDynamicCanvasListener>("TopDynamicCanvasListener");
  components.Add<TopSafeAreaAdapter>("TopSafeAreaAdapter");
  components.Add<UICenterHelper>("UICenterHelper");
  components.Add<UICommonTick>("UICommonTick");
  components.Add<UIDimGroup>("UIDimGroup");
  components.Add<UIEffectAutoDisableOnScale>("UIEffectAutoDisableOnScale");
  components.Add<UIGrayGroup>("UIGrayGroup");
  components.Add<UIInstructionAdapter>("UIInstructionAdapter");
  components.Add<UIList>("UIList");
  components.Add<UITextColor>("UITextColor");
  // These two bring their own entries through static functions, so what they add isn't to be seen
  // in this list.
  ViewData::Register();
  PlainWindow::Register();
  // Gives the one window list to the functions registered for it, s_windows below among them. A
  // source with a new window therefore needs a Registration<WindowList> of its own and no line
  // here. Without this call, nothing in this source would fill that list.
  core::Registration<WindowList>::FillAll(WindowList::All());
});

// Windows are added by type alone, with no string to keep in step. These three are widgets too,
// but stand here and not among the components above, so a new one of their kind belongs here.
const core::Registration<WindowList> s_windows([](WindowList& windows) {
  windows.AddItem<CommonActivityClock>();
  windows.AddItem<GUICurveHeadProgress>();
  windows.AddItem<UIItemSelfInfo>();
});

// Registered for another type of list, so the FillAll above doesn't reach it: tables come in when
// the table list itself is filled. The string is the table's name and isn't drawn from the asset
// beside it: "AutoPopTable" keeps the word Table, "UICtrlConfig" goes without.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("AutoPopTable", config::GameTable::AutoPopTableAsset);
  tables.Add("UICtrlConfig", config::GameTable::UICtrlConfigTableAsset);
});

}  // namespace ui
