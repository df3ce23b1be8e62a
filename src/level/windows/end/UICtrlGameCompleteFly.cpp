/*
 * Flies the coins and diamonds of a won level to their counters, or lands them at once when the
 * window is not to be shown or does not open. Either way the rewards are fetched with a single
 * TakeGiven. Each kind makes one flight; m_flying counts those under way, and the last to land
 * closes the window.
 */
#include "level/windows/end/UICtrlGameCompleteFly.h"

#include "level/GameCompleteManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/flight/RewardMoveManager.h"

namespace level {

namespace BoostProductId = rewards::BoostProductId;

void UICtrlGameCompleteFly::ShowFlyWindow(std::function<void()> then) {
  GameCompleteManager& reward = GameCompleteManager::Instance();
  // Asked before OnFlightsShown, which is called whether or not the window opens.
  const bool isShown = reward.CheckFlyWindow();
  reward.OnFlightsShown();
  // If opening fails, the code below lands the rewards and calls then itself, which is still
  // intact as it was not moved from.
  if (isShown && OpenUI({}, then)) return;
  rewards::DelayRewardManager::Instance().Land(reward.TakeGiven());
  then();
}

void UICtrlGameCompleteFly::RegisterEvent() {
  AddUIClickEvent(uiview->SkipBtn, [] { rewards::RewardMoveManager::Instance().OnStopAllMove(); });
}

void UICtrlGameCompleteFly::OnShow() {
  GameCompleteManager& reward = GameCompleteManager::Instance();
  const rewards::RewardList given = reward.TakeGiven();
  ShowCoinAdd(reward.TotalRewardCoinCount(), reward.IsCoinBuffAppliedThisLevel());
  Fly(BoostProductId::Coin, given, uiview->CoinOriPos_trans, 0);
  Fly(BoostProductId::Diamond, given, uiview->DiamondOriPos_trans, DIAMOND_FLY_DELAY);
  // With nothing to fly no landing would ever close the window. The timer puts that off until
  // OnShow is over.
  if (m_flying == 0) RegisterTimer(0, [this] { Destroy(); });
}

void UICtrlGameCompleteFly::ShowCoinAdd(int coins, bool isBuffed) {
  if (coins < 1 || !uiview->CoinAddContent) return;
  uiview->CoinAddContent.SetActive(true);
  uiview->CoinAddContent->SetContent("+" + std::to_string(coins), isBuffed ? 2 : 1);
}

void UICtrlGameCompleteFly::Fly(int rewardId, rewards::RewardList given, engine::Ref<engine::Node> start,
                                float delay) {
  const auto landed = [self = engine::Ref<UICtrlGameCompleteFly>(this)] {
    if (self && --self->m_flying == 0) self->Destroy();
  };
  // Works on its own copy, so the call for coins leaves the diamonds in the caller's list.
  std::erase_if(given, [&](const rewards::RewardData& each) { return each.rewardId != rewardId; });
  if (given.empty()) return;
  // Counted before the start, so that a landing finds its own flight in the count.
  ++m_flying;
  rewards::RewardMoveManager::Instance().StartMove({.ItemId = rewardId,
                                                    .OriPos = start ? start->Position() : engine::Vec3(),
                                                    .Delay = delay,
                                                    .parked = std::move(given),
                                                    .EndAction = landed});
}

}  // namespace level
