/*
 * Offers a gift to a player who has no lives and hasn't taken it today, in two steps.
 * IsShowFreeLife sends the reward with delay set, and ShowFreeLive then opens a window on what
 * DelayRewardManager has waiting from FreeLife.
 */
#include "rewards/lives/FreeLiveManager.h"

#include "core/names/CommonSourceAlias.h"
#include "level/windows/LevelReport.h"
#include "player/DailyGift.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"

namespace rewards {

using core::CommonSourceAlias::FreeLife;

static const FreeLiveTableData* Gift() {
  constexpr int FREE_LIVE_ID = 1;
  return config::GameTable::FreeLiveTableAsset.Lookup(FREE_LIVE_ID);
}

bool FreeLiveManager::IsShowFreeLife() {
  auto& claimed = player::User::Instance().ClaimFreeLiveTime;
  if (!Gift() || !LifeManager::Instance().CheckIsNoLife() || player::IsTakenToday(claimed)) return false;
  // claimed is a reference into User, so mark writes there; calling it is left to SendReward.
  const auto mark = [&] { claimed = player::Today(); };
  const SendOptions once{.delay = true, .mark = mark};
  // Nothing sent means nothing to show, so the try is neither noted nor reported.
  if (RewardManager::Instance().SendReward(Gift()->RewardID, FreeLife, once).empty()) return false;
  LifeManager::Instance().NoteTry(false);
  level::ReportLevel("FreeLifeReward_Show", {"game_current_level", "level_difficulty"});
  return true;
}

void FreeLiveManager::ShowFreeLive(std::function<void()> then) {
  // Without a table row there is no window and the player goes straight on. then has to hold a
  // function, as it is called unchecked.
  if (!Gift()) return then();
  UICtrlCommonReward::OpenUI({.RewardDataList = DelayRewardManager::Instance().WaitingFrom(FreeLife),
                              .RewardId = Gift()->RewardID,
                              .TitleStrId = Gift()->TitleStringID,
                              .ContentStrId = Gift()->ContentStringID},
                             std::move(then));
}

}  // namespace rewards
