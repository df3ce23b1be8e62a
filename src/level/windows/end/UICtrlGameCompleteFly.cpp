#include "level/windows/end/UICtrlGameCompleteFly.h"

#include "level/windows/end/GameCompleteManager.h"
#include "rewards/flight/RewardMoveManager.h"

namespace level {

namespace BoostProductId = rewards::BoostProductId;

void UICtrlGameCompleteFly::ShowFlyWindow(std::function<void()> then) {
  GameCompleteManager& reward = GameCompleteManager::Instance();
  const bool isShown = reward.CheckFlyWindow();
  reward.OnFlightsShown();
  if (isShown && OpenUI({}, then)) return;
  reward.OnLanded(BoostProductId::Coin);
  reward.OnLanded(BoostProductId::Diamond);
  then();
}

void UICtrlGameCompleteFly::RegisterEvent() {
  AddUIClickEvent(uiview->SkipBtn, [] { rewards::RewardMoveManager::Instance().OnStopAllMove(); });
}

void UICtrlGameCompleteFly::OnShow() {
  const GameCompleteManager& reward = GameCompleteManager::Instance();
  ShowCoinAdd(reward.TotalRewardCoinCount(), reward.IsCoinBuffAppliedThisLevel());
  Fly(BoostProductId::Coin, reward.TotalRewardCoinCount(), uiview->CoinOriPos_trans, 0);
  Fly(BoostProductId::Diamond, reward.TotalDiamondCount(), uiview->DiamondOriPos_trans, DIAMOND_FLY_DELAY);
  if (m_flying == 0) RegisterTimer(0, [this] { Destroy(); });
}

void UICtrlGameCompleteFly::ShowCoinAdd(int coins, bool isBuffed) {
  if (coins < 1 || !uiview->CoinAddContent) return;
  uiview->CoinAddContent.SetActive(true);
  uiview->CoinAddContent->SetContent("+" + std::to_string(coins), isBuffed ? 2 : 1);
}

void UICtrlGameCompleteFly::Fly(int rewardId, int count, engine::Ref<engine::Node> start, float delay) {
  const auto landed = [rewardId, self = engine::Ref<UICtrlGameCompleteFly>(this)] {
    GameCompleteManager::Instance().OnLanded(rewardId);
    if (self && --self->m_flying == 0) self->Destroy();
  };
  if (count < 1) return;
  ++m_flying;
  rewards::RewardMoveManager::Instance().StartMove({.ItemId = rewardId,
                                                    .OriPos = start ? start->Position() : engine::Vec3(),
                                                    .Delay = delay,
                                                    .DelayRender = {.Count = count},
                                                    .EndAction = landed});
}

}  // namespace level
