/*
 * Fills the event's windows and its icon at home and turns their buttons into calls on the
 * activity manager, which holds all the state. The ways to the land end in GoThere, which notes
 * how the player came. The ways out settle the event, and closing the finish window first passes
 * through LeaveForGood, which may ask the player.
 */
#include "exploration/windows/FogExplorationWindows.h"

#include "activities/IconGuide.h"
#include "core/utils/Numbers.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "exploration/land/LandEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonQuit.h"

namespace exploration {

namespace {

constexpr int kAllDoneText = 919209, kTimeIsOverText = 919221;

FogExplorationActivityManager& Land() { return FogExplorationActivityManager::Instance(); }

// Whoever was led there has tapped no icon, or only as he was told to.
void GoThere(bool isAskedFor) {
  Land().PageFrom = isAskedFor ? "icon" : "guide";
  Land().GoOnFogExploration();
}

// With no coin item left, the camera stays where it is.
void LookForCoins() {
  if (const auto* coins = Land().NextCoinItem()) {
    core::EventDispatcher::Notify(event::SetCameraMoveToTargetPos, coins->Position, {});
  }
}

}  // namespace

// ---------------------------------------------------------------- it begins

void UICtrlFogExplorationStart::RegisterEvent() {
  // If the event is settled while this page is still open, the page closes itself.
  AddEvent(event::OnFogExplorationActivitySettled, ui::On<&UICtrlFogExplorationStart::OnClickClose>(this));
  AddUIClickEvent(uiview->JumpToMapBtn_btn, [this] { LeaveFor([] { GoThere(false); }); });
}
void UICtrlFogExplorationStart::OnShow() {
  ShowClock(Land().RemainTime());
  Land().OnStartPageShown();
  Land().LogStartPopupShowEvent();
}

// ---------------------------------------------------------------- it ends

void UICtrlFogExplorationFinish::RegisterEvent() {
  AddUIClickEvent(uiview->JumpToMapBtn_btn, [this] {
    // How the page was opened is read now and carried along by value, so the answer doesn't need
    // the page when it runs.
    Answer([isAskedFor = IsOpenedByTap()] {
      Land().OnLastVisit();
      GoThere(isAskedFor);
    });
  });
}
void UICtrlFogExplorationFinish::OnShow() {
  const int coins = Land().GetTotalClaimableCoinAmount();
  uiview->CoinsLeft.SetActive(coins > 0);
  uiview->CoinsLeftText->SetString(core::Utility::Number2Thousand(coins));
}
void UICtrlFogExplorationFinish::OnClickClose() {
  // The question may outlast this page, so the callback holds a Ref and checks it. If the page has
  // gone by then, nothing is settled here.
  LeaveForGood([page = engine::Ref(this)] {
    if (page) page->Answer([] { Land().SettleLeaveAndClose(); });
  });
}

// Runs leave at once when the energy can't open anything more. Otherwise it becomes the yes of a
// question, and a player who doesn't say yes stays with nothing changed.
void LeaveForGood(std::function<void()> leave) {
  constexpr int kLeaveText = 960731;
  if (!Land().CanSpendEnergy()) return leave();
  ui::UICtrlCommonQuit::OpenUI({.DescStrId = kLeaveText,
                                .CostImgStr = Land().BuffIcon(),
                                .RemainNum = core::Utility::Number2Thousand(Land().GetCurEnergyCount()),
                                .YesAction = std::move(leave)});
}

void UICtrlFogExplorationExitRetention::RegisterEvent() {
  AddUIClickEvent(uiview->FindBtn, [this] { Answer(LookForCoins); });
  AddUIClickEvent(uiview->LeaveBtn, [this] {
    Answer([] {
      Land().SettleLeaveAndClose();
      Land().GoOutFogExploration();
    });
  });
}
void UICtrlFogExplorationExitRetention::OnShow() {
  const float share = Land().GetCoinItemClaimedRatio();
  // The page opens for two reasons: while the event is still on, everything is done; in any other
  // state the time is over.
  uiview->Says->SetString(Land().State() == ActivityState::ON ? kAllDoneText : kTimeIsOverText);
  uiview->TaskProgressBar->SetValue(share, true);
  // The share runs from 0 to 1, and the text rounds it: 0.456 shows as 46%.
  uiview->TaskProgressText->SetString(engine::Format("{}%", core::Utils::RoundToInt(share * 100)));
  Land().LogRetentionShowEvent();
}

// ---------------------------------------------------------------- its icon

void UICtrlIconFogExploration::OnInit() {
  // A change of the red dot runs the icon's regular tick at once, instead of waiting for the next
  // one.
  AddEvent(event::OnFogExplorationIconRedDotChanged, ui::On<&UICtrlIconFogExploration::SpanTick>(this));
  PointAtIcon(IconView().GetNode(), {.event = &Land(),
                                     .type = ui::EnGuideType::enFogExplorationIcon,
                                     .popId = ui::UIPopDefinitionEnum::GUIDE_FOG_EXPLORATION_ICON,
                                     .isDue = [] { return Land().NeedsIconGuide(); },
                                     .onEnd = [] { Land().OnIconGuideEnds(); }});
}
// It says so when the time is over, and the player may still go there.
void UICtrlIconFogExploration::Refresh() {
  // The countdown text may be missing from the view.
  if (uiview->CountDownTime_txt) uiview->CountDownTime_txt->SetString(Land().RemainTimeString());
}
void UICtrlIconFogExploration::OnClickBtn() {
  Land().MarkRedDotClicked();
  // While the icon's guide is up, the tap was prompted: it leads to the start window and isn't
  // marked as the player's own. Without the guide it is marked, and the land opens only if
  // TryShowEndFirst has nothing to show before it.
  if (ui::CommonGuideHelper::IsType(ui::EnGuideType::enFogExplorationIcon)) return Land().TryShowStartPopup();
  Land().MarkIconManualClicked();
  if (!Land().TryShowEndFirst()) GoThere(true);
}

}  // namespace exploration
