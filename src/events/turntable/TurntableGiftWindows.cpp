/*
 * Shows the wheel, turns it to a result that the manager has already drawn, and then opens the
 * reward window. While m_spin holds a result the wheel is busy: the buttons for turning, chances
 * and closing do nothing. The result leaves m_spin in one of two ways, through Turn when the
 * animation is over or through OnEnd when the window goes first, so the prize is handed on once.
 */
#include "events/turntable/TurntableGiftWindows.h"

#include "app/device/AudiosManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/ui/RewardWindows.h"

namespace events {

using rewards::PrizeBoxData;
using rewards::PrizeBoxState;

namespace {

constexpr int kButtonAudio = 715, kOpenAudio = 716, kWheelAudio = 717, kPrizeAudio = 718;

TurntableGiftManager& Wheel() { return TurntableGiftManager::Instance(); }
TurntableGiftData& Kept() { return TurntableGiftData::Instance(); }

// Slots count from 1 and the lists of widgets from 0, so callers pass the index plus one.
PrizeBoxData PrizeOfSlot(int slot) {
  return {.bundleId = Wheel().RewardOf(slot),
          .state = Kept().GetSlots.Contains(slot) ? PrizeBoxState::Open : PrizeBoxState::Shut};
}

}  // namespace

void UICtrlTurntableGift::RegisterEvent() {
  AddUIClickEvent(uiview->SpanBtn, [this] { OnSpanBtnClick(); });
  // The chances are drawn from the stored data, which already knows the outcome while the wheel
  // still turns.
  AddUIClickEvent(uiview->ChanceBtn, [this] {
    if (!m_spin) UICtrlTurntableGiftChances::OpenUI();
  });
}

void UICtrlTurntableGift::OnShow() {
  app::AudiosManager::Instance().PlayOneShot(kOpenAudio);
  ShowClock(Wheel().RemainTime());
  ShowWheel();
  Wheel().ReportShown(IsOpenedByTap() ? "icon" : "pop");
}

void UICtrlTurntableGift::ShowWheel() {
  uiview->WheelRoot->SetAngle(float(Kept().LastWheelRotation));
  for (int i = 0; i < int(uiview->RewardItemList.size()); ++i)
    uiview->RewardItemList[size_t(i)]->Set(PrizeOfSlot(i + 1));
  ShowCount();
}

void UICtrlTurntableGift::ShowCount() {
  uiview->SpanCountTxt->SetString(std::to_string(Kept().GetSpinCount()));
  uiview->FirstFreeTextObj.SetActive(Kept().FreeSpanCount > 0);
}

void UICtrlTurntableGift::OnSpanBtnClick() {
  if (m_spin) return;
  if (Kept().GetSpinCount() < 1) {
    // The page may be gone by the time the callback runs, hence the reference that is tested
    // before use.
    UICtrlTurntableGiftPurchase::OpenUI({}, [page = engine::Ref(this)] {
      if (page && page->uiview) page->ShowCount();
    });
    return;
  }
  // Kept in the member before Turn starts, since Turn reads it from there. If Spin refuses, it
  // stays empty and the button can be tapped again.
  m_spin = Wheel().Spin();
  if (m_spin) app::AudiosManager::Instance().PlayOneShot(kButtonAudio);
  if (m_spin) Turn(Alive()).Start();
}

// The count is refreshed first because Spin has already taken the turn. Needs m_spin to be set
// until the exchange below.
engine::Task<> UICtrlTurntableGift::Turn(engine::CancelToken shown) {
  constexpr float kAfter = 0.5f;
  const ui::WheelTurn turn{.to = float(m_spin->to), .rounds = 13, .seconds = 3.6f};
  ShowCount();
  app::AudiosManager::Instance().PlayOneShot(kWheelAudio);
  co_await uiview->WheelRoot->Turn(turn, shown);
  app::AudiosManager::Instance().PlayOneShot(kPrizeAudio);
  uiview->RewardItemList[size_t(m_spin->slot) - 1]->SetState(PrizeBoxState::Open);
  co_await engine::Seconds(kAfter, shown);
  // Emptied before the reward window opens: from here OnEnd has nothing left to land, and the
  // buttons work again. The local copy is needed for the check after it.
  const TurntableSpin spin = *std::exchange(m_spin, {});
  rewards::UICtrlCommonReward::OpenUI({.RewardDataList = spin.rewards});
  // Spin has already reset the data for the next wheel, so all boxes and the angle are drawn anew.
  // After other turns the one opened box is enough.
  if (spin.isLast) ShowWheel();
}

void UICtrlTurntableGift::OnClickClose() {
  if (!m_spin) EventWindow::OnClickClose();
}

// Its prize was won, seen or not.
void UICtrlTurntableGift::OnEnd() {
  // Reached with a result only if the window ends during the turn. The reward window will not show
  // these rewards then, so they are landed here.
  if (m_spin) rewards::DelayRewardManager::Instance().Land(m_spin->rewards);
  m_spin.reset();
}

void UICtrlTurntableGiftChances::OnShow() {
  for (int i = 0; i < int(uiview->ChanceSlotList.size()); ++i) {
    const UIChance& chance = *uiview->ChanceSlotList[size_t(i)];
    chance.Prize->Set(PrizeOfSlot(i + 1));
    // A slot that was already won shows no percentage.
    chance.PercentText->SetString(Kept().GetSlots.Contains(i + 1) ? "" : Wheel().Percent(i + 1));
  }
}

}  // namespace events
