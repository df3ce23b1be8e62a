#pragma once
// Home shows it in its turn, after a level that he has begun meanwhile, too: what the player has already, and was given
// while he looked elsewhere.
//
//   ShowAtHome({.RewardDataList = std::move(given)});
#include "engine/loop/Task.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopUIManager.h"

namespace rewards {

template <class TWindow = UICtrlCommonReward>
void ShowAtHome(UICommonRewardData data) {
  using ui::AutoPopUIManager;
  using enum ui::UIPopDefinitionEnum;
  AutoPopUIManager::Instance().OpenUI(
      AutoPopUIManager::CreateAnother<TWindow>(COMMON_HARVEST_NEW, std::move(data)));
}

// What comes with a purchase: "Thank you" is on its way, and first. Whoever has forgotten it reads where it comes from.
inline void ShowAfterThanks(RewardList given, int text = 0) {
  if (given.empty()) return;
  const auto show = [](RewardList given, int text) -> engine::Task<> {
    co_await engine::NextFrame();
    ShowAtHome<UICtrlCommonRewardNew>({.RewardDataList = std::move(given), .ContentStrId = text});
  };
  show(std::move(given), text).Start();
}

}  // namespace rewards
