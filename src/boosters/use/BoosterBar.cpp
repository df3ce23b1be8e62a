/*
 * Runs the row of booster buttons through a level. Show builds the buttons, Tick moves everything
 * that needs time, and Close clears it all for the next level. Two things wait in between: a tap
 * made while the board was busy, kept in m_tapped until the button can be taken up, and a queue of
 * buttons that still have to pulse as a reminder. OnBoardRests decides between the tip for one
 * booster and that reminder.
 */
#include "boosters/use/BoosterBar.h"

#include "boosters/BoostUseManager.h"
#include "boosters/guides/BoosterGuideManager.h"
#include "boosters/hints/BoostTipsManager.h"
#include "config/level/TargetData.h"
#include "engine/input/GameInput.h"
#include "level/LevelManager.h"
#include "level/windows/RemoteSettings.h"

namespace boosters {

using level::LevelManager;

static constexpr float kTapKept = 2;  // seconds: as long as a hammer and what falls after it

void BoosterBar::Show(const ui::Parts<level::BoostGoData>& places) {
  Close();
  BoosterGuideManager::OnLevelShown();
  for (const auto& place : places) {
    auto* button =
        place->Pos ? UICtrlBoostItem::OpenChildUI(place->Pos.Get(), ItemType(int(place->Type))) : nullptr;
    if (!button) continue;
    // There is one slot for a waiting tap, so a later tap on another button replaces it and starts
    // the time anew.
    button->WhenBusy = [this, button] {
      m_tapped = button;
      m_tapTimer = kTapKept;
    };
    m_boostCtrlList.emplace_back(button);
  }
}

void BoosterBar::Close() {
  // The list is emptied before the buttons are destroyed, so anything that this sets off finds no
  // button half gone.
  for (const auto& button : std::exchange(m_boostCtrlList, {})) {
    if (button) button->DestroyImmediately();
  }
  m_needPlayRemindAniItem.clear();
  m_tapped = nullptr;
  m_hasReminded = false;
}

UICtrlBoostItem* BoosterBar::ButtonOf(ItemType type) const {
  const auto at = std::find_if(m_boostCtrlList.begin(), m_boostCtrlList.end(),
                               [type](const auto& button) { return button && button->ItemType() == type; });
  return at == m_boostCtrlList.end() ? nullptr : at->Get();
}

void BoosterBar::Unlock(const std::function<void()>& done) {
  const BoostProductTableData* product = BoosterGuideManager::Introduced();
  BoosterGuideManager::Unlock(product ? ButtonOf(product->ItemType) : nullptr, done);
}

// ---------------------------------------------------------------- tapped too early

void BoosterBar::TickTap(float step) {
  if (!m_tapped) return;
  // Time runs out before the board is asked: a tap that has waited 2 s is dropped even if the
  // board comes to rest in that very step.
  if ((m_tapTimer -= step) <= 0 || !LevelManager::Instance().IsReady()) {
    m_tapped = nullptr;
  } else if (UICtrlBoostItem::CanTakeUp()) {
    // The slot is cleared before TakeUp, so one tap takes up one booster at most.
    std::exchange(m_tapped, {})->TakeUp();
  }
}

// ---------------------------------------------------------------- reminder

// The player looks elsewhere, or does something.
void BoosterBar::HidePrompt() {
  BoostTipsManager& tips = BoostTipsManager::Instance();
  if (!tips.BoostTipShow()) return;
  if (UICtrlBoostItem* button = ButtonOf(tips.BoostTipsItemType())) button->StopBoostAnimation();
  tips.HideBoostTips();
}

// Near the end, with much still to do, the boosters that the player has pulse once, one after the other.
void BoosterBar::OnBoardRests() {
  BoostTipsManager& tips = BoostTipsManager::Instance();
  // The tip goes first and leaves m_hasReminded untouched, so the reminder can still come at a
  // later rest.
  if (tips.CheckUseBoostPassLv()) {
    if (UICtrlBoostItem* button = ButtonOf(tips.BoostTipsItemType())) button->OnShowBoostTips();
    return;
  }
  if (m_hasReminded || !IsRemindDue()) return;
  m_hasReminded = true;
  m_remindTimer = 0;
  for (const auto& button : m_boostCtrlList) {
    if (button && !button->IsLocked() && button->Count() > 0) m_needPlayRemindAniItem.push_back(button);
  }
}

static int RemainTargetCount() {
  int count = 0;
  for (const config::TargetData& target : *LevelManager::Instance().TargetDataList)
    count += target.needCollect;
  return count;
}

// Both limits must hold. With 5 remaining steps and 10 targets set, 4 steps and 12 targets left
// are due, while 4 steps and 8 targets are not.
bool BoosterBar::IsRemindDue() const {
  const level::BoostInGameRemind remind = level::BoostInGameRemind::Get();
  const LevelManager& level = LevelManager::Instance();
  return remind.isOn && level.CurrentLevelLimit() <= remind.remainingSteps &&
         RemainTargetCount() >= remind.minRemainingTargets;
}

void BoosterBar::Tick(float step) {
  constexpr float kBetween = 0.12f;  // seconds
  const engine::PointerFrame& pointer = engine::GameInput::Frame();
  if (pointer.Down) {
    // Any new press cancels the waiting tap, and does so before TickTap, which could otherwise
    // still take it up in this step.
    m_tapped = nullptr;
    // Whoever takes the booster up still has to find the cell.
    if (!pointer.DownOnUI && !BoostUseManager::Instance().IsUseBoost()) HidePrompt();
  }
  TickTap(step);
  // The timer runs only while buttons are queued and starts at 0, so the first pulses in the next
  // Tick and the others follow about 0.12 s apart. A button that is gone still uses up its turn.
  if (m_needPlayRemindAniItem.empty() || (m_remindTimer -= step) > 0) return;
  m_remindTimer = kBetween;
  if (const auto& next = m_needPlayRemindAniItem.front()) next->PlayRemindAni();
  m_needPlayRemindAniItem.erase(m_needPlayRemindAniItem.begin());
}

}  // namespace boosters
