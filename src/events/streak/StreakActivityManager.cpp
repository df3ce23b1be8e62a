/*
 * Keeps the rank of the streak and says which pieces it brings. The rank itself lives in
 * User.StreakRewardCurState, while m_lastRank holds in memory what the player was last shown; the
 * banner and the panels compare the two. The opening of a run or a change of its type sets a
 * starting rank, and each level's end moves it. GetCurStageReward turns the current rank into a
 * list of pieces.
 */
#include "events/streak/StreakActivityManager.h"

#include <algorithm>

#include "app/AppStateManager.h"
#include "config/RemoteConfig.h"
#include "home/GameEntryManager.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"

namespace events {

using boosters::ItemType;
using home::GameEntryManager;
using player::User;

StreakActivityManager::StreakActivityManager()
    : TimeSyntaxActivityManagerBase({.ActivityID = 5,
                                     .ActivityName = "Streak",
                                     .IconType = home::enIconType::enStreak,
                                     .LevelOrder = 20}) {
  core::EventDispatcher::AddListener(event::OnTimeSyntaxActivityInitData,
                                     engine::On<&StreakActivityManager::OnRowChosen>(this));
}

// ---------------------------------------------------------------- when it runs

// A small game knows nothing of it; home does, even after one.
bool StreakActivityManager::IsOpen() {
  const bool isOnWay =
      app::AppStateManager::Instance().IsMainState() || GameEntryManager::Instance().IsOnWay();
  return isOnWay && State() == ActivityState::ON && TimeSyntaxActivityManagerBase::IsOpen();
}

bool StreakActivityManager::ExtraOpenCondition() {
  return User::Instance().Day_n >= config::RemoteConfig::Instance().OrNothing().streakopenday();
}

// Without a row for the group the event counts as one that ends.
bool StreakActivityManager::ActIsAlwaysOpen() const { return Row() && Row()->IsAlways; }

// The first win is given.
void StreakActivityManager::OnOpen() {
  User& user = User::Instance();
  // A run with an end starts at rank 1, whatever the rank was before.
  if (!ActIsAlwaysOpen()) {
    SetRank(1);
  } else if (user.StreakRewardShowSignal == 0) {
    // In an event without an end the signal makes this a gift for one time only. A higher rank is
    // kept, and later openings leave even rank 0 as it is.
    user.StreakRewardShowSignal = 1;
    SetRank(std::max(StreakRank(), 1));
  }
  user.StreakRewardLastActiveId = RowId();
}

// From a run with five ranks to one with three the player begins anew.
void StreakActivityManager::OnRowChosen(int rowId) {
  User& user = User::Instance();
  // Rows of other activities don't matter here, nor does the run that is already noted.
  if (GetDefaultActivityId(rowId) != Def.ActivityID || rowId == user.StreakRewardLastActiveId) return;
  // A missing row or group counts as Three, so an unknown earlier run never causes a reset.
  const auto typeOf = [](int id) {
    const auto* row = config::GameTable::TimeSyntaxActivityConfigTableAsset.Lookup(id);
    const auto* group = row ? config::GameTable::StreakTableAsset.Lookup(row->GroupId) : nullptr;
    return group ? StreakType(group->Type) : StreakType::Three;
  };
  if (typeOf(user.StreakRewardLastActiveId) != StreakType::Five || typeOf(rowId) != StreakType::Three) return;
  SetRank(1);
  // The banner is to start from the new rank, not to play a move towards it.
  RefreshLastRank();
  user.StreakRewardLastActiveId = rowId;
}

// ---------------------------------------------------------------- the rank

int StreakActivityManager::StreakRank() const {
  // The stored number may be higher than three, for instance 5, which is read as 3.
  return std::min(User::Instance().StreakRewardCurState.Get(), kMaxRank);
}

void StreakActivityManager::SetRank(int rank) { User::Instance().StreakRewardCurState = rank; }

void StreakActivityManager::OnLevelEnds(LevelEnd end) {
  const bool isWon = end == LevelEnd::Won;
  // Stuck leaves the rank alone, and so does a win at the highest rank.
  if (end == LevelEnd::Stuck || !IsOpen() || (isWon && StreakRank() == kMaxRank)) return;
  // From rank 2 a win leads to 3; an end that gets here without a win leads to 0.
  SetRank(isWon ? StreakRank() + 1 : 0);
  // The rank is 0 by now. Taking it as seen at once means that this loss isn't shown as a change
  // later.
  if (end == LevelEnd::GameClosed) RefreshLastRank();
}

const std::vector<ItemType>& StreakActivityManager::RewardOfRank(int rank) {
  using enum ItemType;
  static const std::vector<ItemType> rewards[kMaxRank] = {
      {SingleLineCrush, SingleRocket},
      {SingleLineCrush, SingleBomb, SingleRocket},
      {SameColor, SingleLineCrush, SingleBomb, SingleRocket},
  };
  // Ranks count from 1 and the array from 0. Rank 0 would give the first list, so
  // GetCurStageReward asks for a rank above 0 first.
  return rewards[std::clamp(rank, 1, kMaxRank) - 1];
}

std::vector<ItemType> StreakActivityManager::GetCurStageReward() {
  const bool isDue = IsOpen() && StreakRank() > 0;
  return isDue ? RewardOfRank(StreakRank()) : std::vector<ItemType>();
}

}  // namespace events
