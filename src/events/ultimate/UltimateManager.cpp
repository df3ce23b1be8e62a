/*
 * Keeps the player's ultimate level from one game level to the next, and picks the table row that
 * a run is played by. The remote row first goes into UltimatePosterNextIndex and becomes
 * UltimatePosterIndex as a run opens, so a new remote value leaves the run in play alone. Results
 * of levels then move CurrentUltimateLevel, while m_lastUltimateLevel lags behind until it is
 * refreshed; that gap tells the banner what to animate.
 */
#include "events/ultimate/UltimateManager.h"

#include <algorithm>

#include "activities/families/ActivityOpenManager.h"
#include "config/RemoteConfig.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "events/ultimate/UltimateInLevel.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"

namespace events {

using config::GameTable::PosterUltimateTableAsset;
using player::User;

void Poster_Ultimate::RemoteValueGet() {
  PosterBaseForTimeSyntaxActivity::RemoteValueGet();
  ActivityOpenManager::Announce(std::to_string(GetEventTimeId()));
  UltimateManager::Instance().PreLoadAfterLoopData();
}

UltimateManager::UltimateManager()
    : TimeSyntaxActivityManagerBase({.ActivityID = 3,
                                     .ActivityName = "Ultimate",
                                     .IconType = home::enIconType::enUltimate,
                                     .LevelOrder = 50}) {}

// ---------------------------------------------------------------- its run

void UltimateManager::PreLoadAfterLoopData() {
  // A row that the table lacks is passed over, and the next index keeps its former value.
  const int row = Poster_Ultimate::Instance().GetEventId();
  if (PosterUltimateTableAsset.Lookup(row)) User::Instance().UltimatePosterNextIndex = row;
}

bool UltimateManager::ExtraOpenCondition() {
  return User::Instance().Day_n >= config::RemoteConfig::Instance().OrNothing().ultimateopenday();
}

void UltimateManager::OnOpen() {
  User& user = User::Instance();
  // The next index has to be set by now. The refresh at the end keeps the banner from showing the
  // return to level 1 as a change.
  user.UltimatePosterIndex = user.UltimatePosterNextIndex;
  user.CurrentUltimateLevel = 1;
  user.UltimateContinuousLevel = 0;
  RefreshLastUltimateLevel();
}

void UltimateManager::OnReady() {
  PreLoadAfterLoopData();
  // The seen level lives in memory and starts as 0; without this, a stored level 2 would look like
  // a rise.
  RefreshLastUltimateLevel();
}

const PosterUltimateTableData* UltimateManager::PosterCfg() const {
  const int index = User::Instance().UltimatePosterIndex;
  // A missing row trips the assert and row 1 stands in. If that is missing too the result is null,
  // so callers check for it.
  if (const auto* row = PosterUltimateTableAsset.Lookup(index)) return row;
  core::DebugView::Assert(engine::Format("PosterCfg is null index = {}", index));
  return PosterUltimateTableAsset.Lookup(1);
}

int UltimateManager::GetUltimateCount(int level) const {
  const PosterUltimateTableData* row = PosterCfg();
  const int group = GroupId();
  if (!row || group < 0 || group >= int(row->RewardGroups.size())) return 0;
  const auto& entries = row->RewardGroups[size_t(group)].UltimageRewardDataList;
  // Levels count from 1, so level 0 has no strikes. An entry of 2 and 1 gives 3.
  if (level < 1 || level > int(entries.size())) return 0;
  const UltimateRewardData& entry = entries[size_t(level - 1)];
  return entry.TargetBaseCount + entry.TargetPriorityCount;
}

// ---------------------------------------------------------------- levels

void UltimateManager::OnLevelBegins() { UltimateInLevel::Instance(); }  // it listens from here on

void UltimateManager::OnLevelEnds(LevelEnd end) {
  // A Stuck end moves nothing; an end that is neither that nor Won counts as a loss.
  if (end == LevelEnd::Stuck || !IsRunning()) return;
  end == LevelEnd::Won ? RaiseLevel() : LowerLevel();
  // The fall is taken as seen, so the banner doesn't play it later.
  if (end == LevelEnd::GameClosed) RefreshLastUltimateLevel();
}

void UltimateManager::RaiseLevel() {
  User& user = User::Instance();
  // The count of wins goes on past the cap: from level 1, three wins give level 3 and a count of
  // 3.
  ++user.UltimateContinuousLevel;
  user.CurrentUltimateLevel = std::min(user.CurrentUltimateLevel + 1, ULTIMATEMAXRANK);
}

void UltimateManager::LowerLevel() const {
  User& user = User::Instance();
  const PosterUltimateTableData* row = PosterCfg();
  user.UltimateContinuousLevel = 0;
  // Such a run drops level 3 to 0. In others 3 becomes 2, and 1 stays 1.
  if (row && row->Stage == PosterUltimateTableData::kDropsToNothing) {
    user.CurrentUltimateLevel = 0;
  } else if (user.CurrentUltimateLevel > 1) {
    --user.CurrentUltimateLevel;
  }
}

// ---------------------------------------------------------------- how it shows

bool UltimateManager::CurrentStageIsMaxStage() {
  return IsRunning() && User::Instance().CurrentUltimateLevel >= ULTIMATEMAXRANK;
}

std::string UltimateManager::IconName(int level) {
  return engine::Format("ui_ultimate_plane_whole_{}", std::max(level, 1));
}

bool UltimateManager::IsRankChanged() const {
  return m_lastUltimateLevel != User::Instance().CurrentUltimateLevel;
}
void UltimateManager::RefreshLastUltimateLevel() {
  m_lastUltimateLevel = User::Instance().CurrentUltimateLevel;
}

}  // namespace events
