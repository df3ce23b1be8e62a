#include "ui/Register.h"

#include "config/TableFormat.h"
#include "engine/draw/Material.h"
#include "ui/core/PlainWindow.h"
#include "ui/core/UICtrlConfigTable.h"
#include "ui/core/UIList.h"
#include "ui/core/ViewData.h"
#include "ui/core/WindowList.h"
#include "ui/popups/AutoPopTable.h"
#include "ui/popups/PopupStepAnim.h"
#include "ui/widgets/ButtonScale.h"
#include "ui/widgets/CenteredTwoItemLayoutGroup.h"
#include "ui/widgets/CollectEffectMono.h"
#include "ui/widgets/CommonActivityClock.h"
#include "ui/widgets/Controller.h"
#include "ui/widgets/GUICircleProgress.h"
#include "ui/widgets/GUICurveHeadProgress.h"
#include "ui/widgets/GUIFillProgressBar.h"
#include "ui/widgets/GUIInfiniteScrollView.h"
#include "ui/widgets/GUIInfiniteScrollViewCompanions.h"
#include "ui/widgets/GUINamesAdapter.h"
#include "ui/widgets/GUIProgress.h"
#include "ui/widgets/GUIRankAnimBehaviour.h"
#include "ui/widgets/GUIScrollRect.h"
#include "ui/widgets/GUISimpleProgressBar.h"
#include "ui/widgets/GUISliceProgressBar.h"
#include "ui/widgets/GUIUnevenProgressBar.h"
#include "ui/widgets/HotfixController.h"
#include "ui/widgets/PageView.h"
#include "ui/widgets/ProgressBar.h"
#include "ui/widgets/ProgressTrackMesh.h"
#include "ui/widgets/SafeAreaAdapters.h"
#include "ui/widgets/SmallAnimations.h"
#include "ui/widgets/TabGroupController.h"
#include "ui/widgets/TabSliderSwitch.h"
#include "ui/widgets/TextHelpers.h"
#include "ui/widgets/TopDynamicCanvasListener.h"
#include "ui/widgets/UIDimGroup.h"
#include "ui/widgets/UIEffectAutoDisableOnScale.h"
#include "ui/widgets/UIItemSelfInfo.h"

// The folders with windows. One that a partial build leaves out (-DONLY) is null here, hence weak.
namespace home {
[[gnu::weak]] void RegisterWindows(ui::WindowList& windows);
}
namespace level {
[[gnu::weak]] void RegisterWindows(ui::WindowList& windows);
}

namespace rewards {
[[gnu::weak]] void RegisterWindows(ui::WindowList& windows);
}

namespace ui {

void RegisterPopups(WindowList& windows);

void RegisterComponents() {
  using engine::RegisterComponent;
  RegisterComponent<GUIButton>("Button");
  RegisterComponent<SimpleTextMeshPro>("Text");

  RegisterComponent<ButtonScale>("ButtonScale");
  RegisterComponent<CenteredTwoItemLayoutGroup>("CenteredTwoItemLayoutGroup");
  RegisterComponent<CircleProgressBarHeadFollewer>("CircleProgressBarHeadFollewer");
  RegisterComponent<CollectEffectMono>("CollectEffectMono");
  RegisterComponent<CommonScaleAniController>("CommonScaleAniController");
  RegisterComponent<ControlActive>("ControlActive");
  RegisterComponent<ControlColor>("ControlColor");
  RegisterComponent<ControlImage>("ControlImage");
  RegisterComponent<ControlImageMaterail>("ControlImageMaterail");
  RegisterComponent<Controller>("Controller");
  RegisterComponent<ControlTransform>("ControlTransform");
  RegisterComponent<FirstAnimationCallback>("FirstAnimationCallback");
  RegisterComponent<GDPRHyperlinks>("GDPRHyperlinks");
  RegisterComponent<GUIButtonCustomScale>("GUIButtonCustomScale");
  RegisterComponent<GUICircleProgress>("GUICircleProgress");
  RegisterComponent<GUIFillProgressBar>("GUIFillProgressBar");
  RegisterComponent<GUIInfiniteScrollMoveAniHelper>("GUIInfiniteScrollMoveAniHelper");
  RegisterComponent<GUIInfiniteScrollView>("GUIInfiniteScrollView");
  RegisterComponent<GUIInfiniteScrollViewExtraButton>("GUIInfiniteScrollViewExtraButton");
  RegisterComponent<GUIInfiniteScrollViewItemAnim>("GUIInfiniteScrollViewItemAnim");
  RegisterComponent<GUINamesAdapter>("GUINamesAdapter");
  RegisterComponent<GUIProgress>("GUIProgress");
  RegisterComponent<GUIRankAnimBehaviour>("GUIRankAnimBehaviour");
  RegisterComponent<GUIScrollRect>("GUIScrollRect");
  RegisterComponent<GUISimpleProgressBar>("GUISimpleProgressBar");
  RegisterComponent<GUISliceProgressBar>("GUISliceProgressBar");
  RegisterComponent<GUITextMeshProGroup>("GUITextMeshProGroup");
  RegisterComponent<GUIUnevenProgressBar>("GUIUnevenProgressBar");
  RegisterComponent<HotfixColor>("HotfixColor");
  RegisterComponent<HotfixController>("HotfixController");
  RegisterComponent<HotfixImage>("HotfixImage");
  RegisterComponent<HotfixPrefab>("HotfixPrefab");
  RegisterComponent<HotfixText>("HotfixText");
  RegisterComponent<HotfixTextAdapter>("HotfixTextAdapter");
  RegisterComponent<PageView>("PageView");
  RegisterComponent<PopupStepAnim>("PopupStepAnim");
  RegisterComponent<ProgressBar>("ProgressBar");
  RegisterComponent<ProgressTrackMesh>("ProgressTrackMesh");
  RegisterComponent<SpriteAnimation>("SpriteAnimation");
  RegisterComponent<TabGroupController>("TabGroupController");
  RegisterComponent<TabItemComponent>("TabItemComponent");
  RegisterComponent<TabSliderSwitch>("TabSliderSwitch");
  RegisterComponent<TMPWidthConstraint>("TMPWidthConstraint");
  RegisterComponent<TopDynamicCanvasListener>("TopDynamicCanvasListener");
  RegisterComponent<TopSafeAreaAdapter>("TopSafeAreaAdapter");
  RegisterComponent<UICenterHelper>("UICenterHelper");
  RegisterComponent<UICommonTick>("UICommonTick");
  RegisterComponent<UIDimGroup>("UIDimGroup");
  RegisterComponent<UIEffectAutoDisableOnScale>("UIEffectAutoDisableOnScale");
  RegisterComponent<UIGrayGroup>("UIGrayGroup");
  RegisterComponent<UIInstructionAdapter>("UIInstructionAdapter");
  RegisterComponent<UIList>("UIList");
  RegisterComponent<UITextColor>("UITextColor");
  ViewData::Register();
  PlainWindow::Register();
  WindowList::All().AddItem<CommonActivityClock>();
  WindowList::All().AddItem<GUICurveHeadProgress>();
  WindowList::All().AddItem<UIItemSelfInfo>();
  for (auto* folder :
       {&RegisterPopups, &home::RegisterWindows, &level::RegisterWindows, &rewards::RegisterWindows}) {
    if (folder) folder(WindowList::All());
  }
}

void RegisterTables(config::TableList& tables) {
  tables.Add("AutoPopTable", config::GameTable::AutoPopTableAsset);
  tables.Add("UICtrlConfig", config::GameTable::UICtrlConfigTableAsset);
}

}  // namespace ui
