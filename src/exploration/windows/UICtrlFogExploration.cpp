/*
 * Keeps the counters, task button, banners and back button over the land up to date. RegisterEvent
 * ties clicks and game events to small refresh methods, while Tick handles what changes with time:
 * the countdowns, the energy board and the gift pack button. Figures come from the event's
 * arguments or from the shared Event() manager. A new region restarts the banner sequence, which
 * walks through the region's open tasks. The counters' canvas is shared with the buy-energy
 * window: either side may lift it above other windows, so each lift needs a matching
 * PutBackCounters.
 */
#include "exploration/windows/UICtrlFogExploration.h"

#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/FogExplorationEnergyGiftBag.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/RoleManager.h"
#include "exploration/things/TaskPicture.h"
#include "exploration/windows/FogExplorationWindows.h"
#include "exploration/windows/UICtrlFogExplorationBuyEnergy.h"
#include "exploration/windows/UICtrlFogExplorationTaskMain.h"
#include "player/User.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/ui/RewardTarget.h"
#include "shop/Shop.h"
#include "ui/core/UIEvents.h"

namespace exploration {

using core::EventDispatcher;
using engine::On;
using engine::Vec3;

namespace {

FogExplorationEnergyGiftBagManager& Pack() { return FogExplorationEnergyGiftBagManager::Instance(); }

// Both are added to the length of the clip that is playing: with an opening clip of 0.5 s, the
// banner starts to close after 2.5 s.
constexpr float kTaskShown = 2, kBetweenTasks = 0.3f;  // seconds
constexpr const char *kBannerOpenClip = "ui_anim_UICtrlFogExploration_Task_open",
                     *kBannerCloseClip = "ui_anim_UICtrlFogExploration_Task_close";

}  // namespace

void UICtrlFogExploration::RegisterEvent() {
  AddUIClickEvent(uiview->BackBtn, [this] { OnClickBackBtn(); });
  AddUIClickEvent(uiview->InfoBtn, [] { UICtrlFogExplorationInstruction::OpenUI(); });
  AddUIClickEvent(uiview->TaskMenuBtn, [this] { OpenTaskMenu(); });
  AddUIClickEvent(uiview->AddEnergyBtn, [] {
    // Set before the window opens, because its OnShow logs the show event; set afterwards, the
    // source could come too late for that entry.
    Event().BuyEnergyPageFrom = "icon";
    UICtrlFogExplorationBuyEnergy::OpenUI();
  });
  AddUIClickEvent(uiview->AddCoinBtn, [this] { OnClickCoins(); });
  AddUIClickEvent(uiview->EnergyPackBtn, [] { UICtrlFogExplorationEnergyGiftBag::OpenUI(); });
  AddUIClickEvent(uiview->AutoChaseBtn, [] {
    const RoleManager* roles = RoleManager::Instance();
    // Without a role manager or a current role, the tap does nothing.
    const IRoleBase* role = roles ? roles->CurrentRole() : nullptr;
    if (role) EventDispatcher::Notify(event::SetCameraMoveToTargetPos, role->GetFeetPosition(), {});
  });

  using Self = UICtrlFogExploration;
  AddEvent(event::FogExplorationEnergyCountChanged, On<&Self::RefreshEnergyCount>(this));
  AddEvent(event::FogExplorationCoinCountChanged, On<&Self::RefreshCoinCount>(this));
  // A change of gems carries no figure here: OnCoinsChange reads the display count anew, whereas
  // the two count events above pass their number on.
  AddEvent(player::event::GemChange, On<&Self::OnCoinsChange>(this));
  AddEvent(rewards::event::OnRefreshCoinCount, On<&Self::OnCoinsLand>(this));
  AddEvent(rewards::event::OnRewardItemStartMove, On<&Self::OnRewardFlies>(this));
  AddEvent(rewards::event::AllRewardArrive, On<&Self::OnAllArrived>(this));
  AddEvent(event::OnUnlockFogExplorationTaskSuccess, On<&Self::OnTaskCounted>(this));
  AddEvent(event::OnRefreshFogExplorationTaskRegion, On<&Self::OnRegion>(this));
  AddEvent(event::OnCollectTaskItemPopWindowClickToOpenTaskMenu, On<&Self::OpenTaskMenu>(this));
  AddEvent(event::OnCurrentRoleInViewChanged, On<&Self::OnRoleInView>(this));
  AddEvent(event::OnCurrentRoleOutOfViewTimeout, On<&Self::OnRoleOutOfView>(this));
  // The task sheet consumes the last completed task while it is open, and no event of its own
  // reports that here. Checking at each window's coming or going puts the dot out.
  AddEvent(ui::event::AnyUIShowHide, On<&Self::ShowDots>(this));
}

// The pointer serves as a flag: the dot is lit while a completed task still waits to be ticked off
// in the task sheet.
void UICtrlFogExploration::ShowDots() { uiview->TaskDot.SetActive(Event().LastCompletedTask()); }

// Starts from a known state: the chase button stays hidden until the role has been out of view,
// and the banner until a region is announced. Tick is called directly so that the countdowns are
// right from the first moment.
void UICtrlFogExploration::OnShow() {
  Event().ResetInFlight();
  uiview->AutoChaseBtn->GetNode().SetActive(false);
  uiview->TaskBanner->Root()->SetActive(false);
  RefreshTasks();
  Tick();
  Event().LogShowEvent();
}

// ---------------------------------------------------------------- what there is

void UICtrlFogExploration::RefreshEnergyCount(int count) {
  uiview->CurrentEnergyText->SetString(core::Utility::Number2Thousand(count));
}
void UICtrlFogExploration::RefreshCoinCount(int count) {
  uiview->CurrentCoinText->SetString(core::Utility::Number2Thousand(count));
}
void UICtrlFogExploration::OnCoinsLand(int count) {
  // Shifts the incoming count from the user's gems to the display count, keeping the distance
  // between them. With a count of 120, 150 gems and a display count of 140, the text shows 110.
  RefreshCoinCount(count - player::User::Instance().Gems + Event().GetDisplayCoinCount());
}

void UICtrlFogExploration::Tick() {
  // The countdown board makes sense only while energy still grows: it goes at the natural cap and
  // during SETTLE.
  const bool isGrowing = !Event().IsEnergyAtNaturalCap() && Event().State() != ActivityState::SETTLE;
  uiview->EnergyRecoverCountDownBoardRoot.SetActive(isGrowing);
  uiview->EnergyRecoverCountDownText->SetString(
      core::TimeUtils::GetFormatCountDownStr(Event().EnergyRegenTimer()));
  uiview->TaskBtnCountdownText->SetString(Event().RemainTimeString());
  uiview->EnergyPackBtn->GetNode().SetActive(Pack().IsOpen());
  uiview->EnergyPackTimeText->SetString(Pack().RemainTimeUIString());
}

void UICtrlFogExploration::RefreshTasks() {
  const ChapterProgress chapter = Event().GetChapterProgress(Event().GetCurrentChapter());
  uiview->TaskMenuBtn->GetNode().SetActive(!Event().IsAllMapTasksCompleted());
  uiview->TaskCountText->SetString(engine::Format("{}/{}", chapter.done, chapter.total));
  ShowDots();
}

void UICtrlFogExploration::OnRegion() {
  RefreshTasks();
  if (Event().ChapterToShow() > 0) return;  // then it comes after the box
  // Cancel comes before the new token is taken, so that it ends the sequence already running and
  // not the one about to start. Two at once would fight over the same banner.
  m_banner.Cancel();
  ShowBanner(m_banner.Token()).Start();
}

// The new tasks, one after the other. The film of their chapter comes first.
engine::Task<> UICtrlFogExploration::ShowBanner(engine::CancelToken shown) {
  FogExplorationTaskBanner& banner = *uiview->TaskBanner;
  co_await engine::NextFrame(shown);
  co_await engine::Until([] { return !FogStorySessionManager::IsOneBusy(); }, shown);
  for (const TaskRow* task : Event().CurMapRegionTaskDatas()) {
    // Checked when its turn comes, not up front, so a task completed while an earlier banner was
    // showing is skipped.
    if (Event().IsTaskCompleted(task->TaskId)) continue;
    ShowTaskPicture(*banner.BannerIcon, *task);
    banner.BannerText->SetString(config::GameTable::GetStr(task->TaskDescId));
    banner.Root()->SetActive(true);
    app::AudiosManager::Instance().PlayAudioByName("Audio_UI_Fogexploration_Banner", 1);
    co_await engine::Seconds(banner.BannerMotion->Play(kBannerOpenClip) + kTaskShown, shown);
    co_await engine::Seconds(banner.BannerMotion->Play(kBannerCloseClip) + kBetweenTasks, shown);
  }
  banner.Root()->SetActive(false);
}

bool UICtrlFogExploration::LeavesFree(engine::Vec2 screen) const {
  const auto& room = engine::RectTransform::Ensure(*uiview->AutoChaseTransRootTrans);
  const auto at = room.ToLocal(uiview->GetNode().GetInParent<engine::Canvas>()->ScreenToWorld(screen));
  // A point that can't be converted to local coordinates counts as not free. The same rectangle
  // bounds the chase button in OnRoleOutOfView.
  return at && room.LocalRect().Contains(*at);
}

// To these counters, not to those of a page above them.
void UICtrlFogExploration::OnRewardFlies(rewards::ItemType type) {
  // A reward type may have no target, or one on another page; in both cases the counters stay
  // where they are in the sorting.
  const rewards::RewardTarget* target = rewards::RewardTarget::Find(type);
  if (target && target->GetNode().IsChildOf(uiview->Counters->GetNode())) LiftCounters();
}

// While something flies there, or is sold for coins.
void UICtrlFogExploration::LiftCounters() {
  constexpr int kAboveWindows = 900;
  uiview->Counters->sortingLayer = "UITop";
  uiview->Counters->sortingOrder = kAboveWindows;
  uiview->Counters->overrideSorting = true;
}
// Layer and order keep their values; only the override is switched off, and LiftCounters sets all
// three again.
void UICtrlFogExploration::PutBackCounters() { uiview->Counters->overrideSorting = false; }
void UICtrlFogExploration::OnAllArrived() {
  // The buy-energy window lifted the counters in its own OnShow and puts them back in OnEnd, so
  // arriving rewards must not lower them under it.
  if (!UICtrlFogExplorationBuyEnergy::UICtrl()) PutBackCounters();
}

// ---------------------------------------------------------------- its buttons

void UICtrlFogExploration::OpenTaskMenu() { UICtrlFogExplorationTaskMain::OpenUI(); }

// The shop has counters of its own. Who was short of coins for energy comes back to it.
void UICtrlFogExploration::OnClickCoins() {
  auto* offer = UICtrlFogExplorationBuyEnergy::UICtrl();
  // Keeps a flag instead of the pointer, since the offer is destroyed below, before the player
  // returns from the shop.
  const auto back = [wasOffered = offer != nullptr](const std::string&) {
    if (wasOffered) UICtrlFogExplorationBuyEnergy::OpenUI();
  };
  // If the shop doesn't open, the offer and the lifted counters stay untouched.
  if (!shop::Shop::Open(shop::PurchaseFrom::NormalWayToShop, back)) return;
  if (offer) offer->Destroy();
  PutBackCounters();
}

// Tries the cases in order. A forced close leaves at once; after the event, LeaveForGood gets the
// leaving step if energy can still be spent or no coins are claimable. While the event is on and
// tasks remain, the player simply goes out. What is left opens the retention window: all tasks
// done during the event, which is marked as shown, or coins still to claim after it.
void UICtrlFogExploration::OnClickBackBtn() {
  if (Event().ChapterToShow() > 0) return Event().ShowChapterCompleteTaskPanel();  // its box comes first
  const bool isOver = Event().State() != ActivityState::ON;
  const auto leave = [] {
    Event().SettleLeaveAndClose();
    Event().GoOutFogExploration();
  };
  if (Event().CanForceClose()) return leave();
  if (isOver && (Event().CanSpendEnergy() || Event().GetTotalClaimableCoinAmount() == 0))
    return LeaveForGood(leave);
  if (!isOver && !Event().IsAllMapTasksCompleted()) return Event().GoOutFogExploration();
  if (!isOver) Event().MarkTaskCompleteRetentionShown();
  UICtrlFogExplorationExitRetention::OpenUI();
}

void UICtrlFogExploration::OnRoleInView(bool isInView) {
  // Leaving the view doesn't show the button; that waits for the timeout event.
  if (isInView) uiview->AutoChaseBtn->GetNode().SetActive(false);
}

// At the edge that lies in her direction.
void UICtrlFogExploration::OnRoleOutOfView(Vec3 role, Vec3 middle) {
  const engine::Vec2 way = (role - middle).XY();
  const engine::Vec2 half = engine::RectTransform::Ensure(*uiview->AutoChaseTransRootTrans).Size() / 2;
  // Stretches the direction until it meets the nearer pair of edges. With half = (300, 500) and
  // way = (6, 5), the factors are 50 and 100, so the button lands at (300, 250). The floor of 0.01
  // prevents a division by zero when she is straight above or beside the middle.
  const float reach =
      std::min(half.x / std::max(std::abs(way.x), 0.01f), half.y / std::max(std::abs(way.y), 0.01f));
  uiview->AutoChaseBtn->GetNode().SetLocalPosition(way * reach);
  uiview->AutoChaseBtn->GetNode().SetActive(true);
}

}  // namespace exploration
