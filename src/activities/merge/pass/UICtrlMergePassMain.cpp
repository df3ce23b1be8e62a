/*
 * Shows the pass page and its task cells, and passes taps on to the manager. A cell holds no task
 * of its own: it looks one up by its Index, so it can be refreshed for another row. Cells first
 * show the progress seen last time; once the page has opened, the bars run to the present value
 * and finished prizes become ready. A purchase reaches the page as a store event, which refreshes
 * the paid side and opens the locks on the cells.
 */
#include "activities/merge/pass/UICtrlMergePassMain.h"

#include <cmath>

#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "shop/ShopEvents.h"
#include "shop/wares/ShopManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace activities {

using Side = MergePassManager::Side;
using rewards::PrizeBoxState;

constexpr int kPaidSideText = 23139, kReachedAudio = 222, kOpenedAudio = 187;
constexpr const char *kLockOpens = "ui_anim_uictrltabseasonrewardunit_unlock",
                     *kLockShakes = "ui_anim_common_lock_shake";

static MergePassManager& Pass() { return MergePassManager::Instance(); }

// ---------------------------------------------------------------- a task

void MergePassCell::RegisterEvent() {
  AddUIClickEvent(uiview->vipLock, [this] {
    const auto* list = uiview->GetNode().GetInParent<ui::GUIInfiniteScrollView>();
    ui::UICtrlCommonTips::Open(
        {{.AttachRect = engine::RectTransform::Of(uiview->vipLock->GetNode()),
          .LimitRect = list ? &list->ViewPortRect() : nullptr,  // its price stands above
          .ArrowDirection = ui::EArrowDirection::Down},
         config::GameTable::GetStr(kPaidSideText)});
    uiview->vipLockAnim->Play(kLockShakes);
  });
  AddUIClickEvent(uiview->freeClaim, [this] { Take(Side::Free); });
  AddUIClickEvent(uiview->vipClaim, [this] { Take(Side::Paid); });
  uiview->progressBar->onValueChanged.Add(engine::On<&MergePassCell::OnBarMoves>(this));
}

void MergePassCell::OnBarMoves(float value) {
  // The value is cut to a whole number, so a bar moving through 2.7 of 5 reads "2/5".
  uiview->progressText->SetString(engine::Format("{}/{}", int(value), Task()->progressTarget.Get()));
}

MergePassTaskItem* MergePassCell::Task() const {
  const auto& tasks = MergePassData::Instance().items;
  // Null for an index outside the list; callers that may run for such a cell check for it.
  return Index >= 0 && Index < tasks.Count() ? &tasks[Index] : nullptr;
}

rewards::PrizeBox& MergePassCell::PrizeOf(Side side) const {
  return *(side == Side::Free ? uiview->freePrize : uiview->vipPrize);
}

void MergePassCell::OnRefresh() {
  const MergePassTaskItem* task = Task();
  if (!task) return;
  IMergePassActivity* host = Pass().Host();
  const MergePassTableData* row = task->config();
  // Without a running event the icon can't be looked up, and the picture stays as it was.
  if (host && row) {
    uiview->taskItem->sprite = assets::AssetManager::LoadSprite(host->GetPassItemIcon(row->GetTarget().item));
  }
  // The range is at least 0 to 1, so the bar never gets one of zero length.
  uiview->progressBar->SetValueRange({0, float(std::max(task->progressTarget.Get(), 1))});
  uiview->progressBar->SetValue(float(task->progressShow), false);
  // Called directly so that the text fits this task whether or not the bar reports a change, for
  // example when its value is the same as before.
  OnBarMoves(float(task->progressShow));
  ShowPrizes();
}

void MergePassCell::ShowPrizes() {
  if (!Task()) return;
  uiview->vipLock.SetActive(!MergePassManager::IsVip());
  ShowPrize(Side::Free);
  ShowPrize(Side::Paid);
}

// A task that was done meanwhile is seen to be done first. What can be taken makes room for its button.
void MergePassCell::ShowClaim(Side side, bool isReady) {
  constexpr float kReadySize = 0.64f, kReadyRise = 42;
  (side == Side::Free ? uiview->freeClaim : uiview->vipClaim)->GetNode().SetActive(isReady);
  PrizeOf(side).GetNode().SetLocalScale(isReady ? kReadySize : 1);
  engine::RectTransform::Ensure(PrizeOf(side).GetNode()).SetAnchoredPosition({0, isReady ? kReadyRise : 0});
}

void MergePassCell::ShowPrize(Side side) {
  const MergePassTaskItem& task = *Task();
  // A task with target 3, progress 3 and 2 shown last can be claimed already, but its prize stays
  // shut until the bar has caught up and ShowPrizes runs again.
  const bool isReady = MergePassManager::CanClaim(task, side) && task.progressShow >= task.progressTarget;
  ShowClaim(side, isReady);
  PrizeOf(side).Set({.bundleId = MergePassManager::RewardIdOf(task, side),
                     .state = MergePassManager::IsClaimed(task, side) ? PrizeBoxState::Open
                              : isReady                               ? PrizeBoxState::Ready
                                                                      : PrizeBoxState::Shut,
                     .onTaken = [this, side] { Take(side); }});
}

void MergePassCell::Unlock() {
  // A cell without a visible lock has nothing to open, and is left alone.
  if (!uiview->vipLock->GetNode().IsActive()) return;
  // The lock stays until its animation is over; ShowPrizes then hides it and makes the earned paid
  // prizes ready.
  RegisterTimer(uiview->vipLockAnim->Play(kLockOpens), [this] { ShowPrizes(); });
}

void MergePassCell::Take(Side side) {
  // The button and the prize box both lead here. After the first tap Claim returns an empty list,
  // so the box isn't opened twice.
  const rewards::RewardList given = Pass().Claim(*Task(), side);
  ShowClaim(side, false);
  if (!given.empty()) PrizeOf(side).OpenWith(given, {}).Start();
}

void MergePassCell::TryPlayProgressShowAnim() {
  const MergePassTaskItem* task = Task();
  // Compares with the progress shown last, so this has to run before MarkAllTaskItemShown makes
  // the two equal.
  if (!task || task->progress == task->progressShow) return;
  uiview->progressBar->SetValueByTween(float(task->progress), true, [this] {
    ShowPrizes();
    app::AudiosManager::Instance().PlayOneShot(kReachedAudio);
  });
}

// ---------------------------------------------------------------- the page

void UICtrlMergePassMain::RegisterEvent() {
  AddEvent(shop::event::OnWaresPurchaseOnStore, engine::On<&UICtrlMergePassMain::OnWaresPurchased>(this));
  AddEvent(shop::event::OnLatePurchase, engine::On<&UICtrlMergePassMain::OnWaresPurchased>(this));
  AddEvent(shop::event::RefreshStorePrices, engine::On<&UICtrlMergePassMain::ShowPaidSide>(this));
  AddUIClickEvent(uiview->vipPurchaseBtn, [this] {
    ShowPaidSide();  // it may be over by now
    // The seconds since the page was shown go with the purchase click.
    Pass().Purchase(m_data.type, m_data.popLevel, int(engine::Time::Real() - m_shownAt));
  });
}

void UICtrlMergePassMain::OnWaresPurchased(shop::Ware, int) {
  ShowPaidSide();
  // The flag changes only once the side is paid for, so a purchase of another ware doesn't use it
  // up. After that the sound and the locks don't play again for further store events.
  if (!MergePassManager::IsVip() || std::exchange(m_wasPaid, true)) return;
  app::AudiosManager::Instance().PlayOneShot(kOpenedAudio);
  for (ui::IInfiniteScrollViewItem* cell : uiview->scrollView->Items())
    static_cast<MergePassCell*>(cell)->Unlock();
}

void UICtrlMergePassMain::OnShow() {
  m_shownAt = engine::Time::Real();
  // On a page opened with the paid side already open, later purchases must not play the unlocking.
  m_wasPaid = MergePassManager::IsVip();
  Pass().Report("MergePass_Open",
                {{"page_from", MergePassManager::GetPageFromStr(m_data.type, m_data.popLevel)}});
  // At -1 there is no time to count down, and no clock is set up.
  if (const double left = Pass().LogicRemainTime(); left >= 0) {
    InitCommonClock(uiview->ClockRootTransform.Get(), left, "Clock_New_Red");
  }
  ShowPaidSide();
  uiview->scrollView->InitWithIndex(MergePassData::Instance().items.Count(),
                                    MergePassManager::GetLastFinishTaskIndex(),
                                    [](engine::Node* root) { return MergePassCell::OpenChildUI(root); });
}

void UICtrlMergePassMain::OnOpenAnimationEnd() {
  for (ui::IInfiniteScrollViewItem* cell : uiview->scrollView->Items())
    static_cast<MergePassCell*>(cell)->TryPlayProgressShowAnim();
  // The tweens have started by now, and when they end ShowPrizes finds progressShow equal to the
  // progress, which lets finished prizes turn ready.
  MergePassManager::MarkAllTaskItemShown();
}

void UICtrlMergePassMain::ShowPaidSide() {
  const shop::Ware ware = MergePassManager::GetStoreWaresInfo();
  uiview->vipBought.SetActive(MergePassManager::IsVip());
  uiview->vipPurchaseBtn.SetActive(Pass().IsSold());
  // Without a ware the price text stays as it is.
  if (ware) uiview->priceTxt->SetString(shop::ShopManager::GetGoodsCurPriceStr(*ware));
}

std::string UICtrlMergePassMain::PageFrom() const {
  // Coarser than GetPageFromStr: Guide, AutoPop and Finish all become "pop".
  return m_data.type == MergePassManager::OpenType::Click ? "icon" : "pop";
}

}  // namespace activities
