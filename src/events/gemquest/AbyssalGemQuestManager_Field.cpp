// Who else is on the way, and how many will share the prize.
#include <cmath>
#include <numeric>

#include "core/utils/Random.h"
#include "events/gemquest/AbyssalGemQuestManager.h"
#include "home/profile/HeadTables.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "social/bots/RobotTables.h"
#include "social/TeamManager.h"

namespace events {

using core::Utils::RandomRange;
using player::User;

// Their faces. Real ones are rarer from place to place.
void AbyssalGemQuestManager::InitPlayerHeads() {
  // The three lists run side by side: place i of each belongs to the same head, so they must keep
  // the same length and order. The last place takes the player's own head and frame, but its badge
  // is drawn like the others.
  User& user = User::Instance();
  const social::TeamManager& own = social::TeamManager::Instance();
  home::HeadIconTable& pictures = home::GameTable::HeadIconTableAsset;
  social::RobotHeadIconTable& looks = social::GameTable::RobotHeadIconTableAsset;
  const int countA = social::GameTable::RobotRangeRateAsset.GetRobotANum(kHeads);
  std::vector<int> heads, frames, badges;
  bool isReal = false;
  pictures.RefreshList();
  for (int i = 0; i < kHeads; ++i) {
    // The list of looks is refreshed at place 0 and again at countA, where the flag turns false.
    // With countA 0 it is refreshed just once, with false.
    if (i == 0 || i == countA) looks.RefreshList(i < countA);
    const bool isSelf = i == kHeads - 1;
    // The bound is drawn anew for each place, so the flag is often true for the first places,
    // seldom for the later ones, and never from place 13 on.
    heads.push_back(isSelf ? own.GetHeadId() : pictures.GetRandomIcon(i < RandomRange(0, 13), true, isReal));
    frames.push_back(isSelf ? own.GetFrameId() : looks.RandomFrameIcon());
    badges.push_back(looks.RandomBadgeIcon());
  }
  user.AbyssalGemQuest_RandomHeadIDList = std::move(heads);
  user.AbyssalGemQuest_RandomFrameIDList = std::move(frames);
  user.AbyssalGemQuest_RandomBadgeIDList = std::move(badges);
}

// The player is among them, whatever the settings say.
void AbyssalGemQuestManager::TryComputeFinalRemainPlayerNumber() {
  User& user = User::Instance();
  // The list is kept here because the chosen strategy is a pointer into it. Read gives at least
  // one strategy, so back() has something to take.
  const auto strategies = RewardStrategyConf::Read(user.AbyssalGemQuest_RewardStrategy).reward_strategies;
  const RewardStrategy* strategy = &strategies.back();
  for (const RewardStrategy& one : strategies) {
    // The first strategy whose limit lies above the coins spent is taken, so the limits have to
    // rise. With a limit of 1800, 1799 coins still fall under it and 1800 go on to the next; past
    // all limits the last one stays.
    if (user.AbyssalGemQuest_CoinsConsum >= one.coins_consume_max) continue;
    strategy = &one;
    break;
  }
  std::vector<int> weights = user.AbyssalGemQuest_GotRewardCount == 0 ? strategy->reward_first_round_ratio
                                                                      : strategy->reward_second_round_ratio;
  const size_t players = size_t(std::max<int>(user.AbyssalGemQuest_RemainPlayerNumber, 1));
  // Weight i stands for i + 1 winners, so the cut keeps the winners from being more than the
  // players left.
  if (weights.size() > players) weights.resize(players);
  const int total = std::accumulate(weights.begin(), weights.end(), 0);
  int draw = RandomRange(1, total);
  int winners = std::max<int>(user.AbyssalGemQuest_FinalRewardPlayerNumber, 1);
  // Takes weights off the draw until nothing is left of it. With 0, 0, 50, 200 and a draw of 60,
  // 10 are left after the third and the fourth ends it: 4 winners. If the cut leaves no weight at
  // all, the earlier number stays, but at least 1.
  for (size_t i = 0; i < weights.size() && total > 0; ++i) {
    draw -= weights[i];
    if (draw > 0) continue;
    winners = int(i) + 1;
    break;
  }
  user.AbyssalGemQuest_FinalRewardPlayerNumber = winners;
  OnFinalRewardPlayerNumberChanged();
}

// In full tens.
void AbyssalGemQuestManager::OnFinalRewardPlayerNumberChanged() const {
  User& user = User::Instance();
  const AbyssalGemQuestTableData* rules = TableData();
  const auto prize =
      rules ? rewards::RewardManager::Instance().GetRewardBundle(rules->RewardId) : rewards::RewardList();
  if (prize.empty()) return;
  const int winners = user.AbyssalGemQuest_FinalRewardPlayerNumber;
  // Rounded up twice: 1000 coins for 3 winners make 334 each, then 340.
  const int share = (prize.front().rewardNum + winners - 1) / winners;
  user.AbyssalGemQuest_CoinsClaim = (share + 9) / 10 * 10;
}

// Somebody always stays behind on the first pillar, and the winners are left with the last one.
void AbyssalGemQuestManager::TryCompleteRoundRemainPlayerNumber() const {
  constexpr int kOtherGroup = 6;  // each so many tries
  User& user = User::Instance();
  const AbyssalGemQuestTableData& rules = *TableData();
  const int before = user.AbyssalGemQuest_RemainPlayerNumber, round = user.AbyssalGemQuest_PassLevelCount;
  const int winners = user.AbyssalGemQuest_FinalRewardPlayerNumber;
  // Set before the returns below, so that the last round is also right when nobody falls.
  user.AbyssalGemQuest_RemainPlayerNumber_LastRound = before;
  if (round >= rules.LevelRound) {
    user.AbyssalGemQuest_RemainPlayerNumber = winners;
    return;
  }
  const int group = user.AbyssalGemQuest_PersonalClickStartCount % kOtherGroup == 0 ? 2 : 1;
  user.AbyssalGemQuest_Rate_Group = group;
  const auto& shares = group == 2 ? rules.SecondRoundScaleList : rules.FirstRoundScaleList;
  if (round > int(shares.size()) || shares[size_t(round) - 1].size() < 2) return;  // all of them stay
  const auto& share = shares[size_t(round) - 1];
  const float part = RandomRange(std::min(share[0], share[1]), std::max(share[0], share[1])) * 0.01f;
  // The first level takes its part of all players, and even a part of 1 leaves 99 of 100. Later
  // the part counts only those beyond the winners: of 75 players with 5 winners, a part of 0.5
  // leaves 35 + 5 = 40.
  const int left = round == 1 ? std::min(int(part * float(before)), before - 1)
                              : int(std::ceil(part * float(before - winners) + float(winners)));
  user.AbyssalGemQuest_RemainPlayerNumber = std::max(std::min(left, before), winners);
}

}  // namespace events
