// The player's way through the levels, and what is counted on it.
#include <cmath>

#include "analytics/Report.h"
#include "config/tables/GlobalConfigTable.h"
#include "events/season/SeasonTables.h"
#include "home/whatsnew/UpgradeVersionRewardManager.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/statistics/WayMilestones.h"
#include "player/User.h"

namespace player {
namespace {
constexpr int kInfiniteKeys = 400000;  // rows of infinite levels stand apart from those of levels
constexpr size_t kFirstTries = 50, kRuns = 5, kFiveLevelTimes = 7;
}  // namespace

using core::DateTime;
using level::InfiniteLevelsManager;
using level::LevelManager;

int User::OpenLevel() const { return LevelManager::Instance().OpenLevel; }
int User::RealLevel() const { return LevelManager::Instance().CurrentLevelScriptable().RealLevelId; }

// A top-N level counts from kFirstTopNLevel, so the first of them gives 0. For the others the open
// level is used, not the real one.
int User::GuideLevel() const {
  return level::IsTopNLevelNumber(RealLevel()) ? RealLevel() - level::kFirstTopNLevel : OpenLevel();
}

int User::SeasonActivityCurTheme() const {
  // With fewer than two rows there is nothing to choose between, so the stored theme is passed
  // over for 1.
  return config::GameTable::SeasonThemeTableAsset.Rows().size() < 2 ? 1 : m_seasonTheme.Get();
}

int User::GetCurLevelMapID() const {
  constexpr int kLevelsOfMap = 90;
  // Division that rounds up: levels 1 to 90 are on map 1, and level 91 begins map 2.
  return (MaxLevel + kLevelsOfMap - 1) / kLevelsOfMap;
}

void User::UpdateLevelData(int lvl) {
  // A replay of an older level, or a second call for the same one, changes nothing.
  if (lvl != MaxLevel) return;
  LastMaxLevel = MaxLevel;
  // Must come before the calls below, which work with the raised value. Passing level 9 leaves
  // LastMaxLevel at 9 and MaxLevel at 10, and 10 is what the test for every fifth level sees.
  MaxLevel = lvl + 1;
  MaxLevelChange();
  level::WayMilestones::OnNextLevelOpen();
  core::EventDispatcher::Notify(event::MaxLevelAddSuccess);
  analytics::ReportToTests("game_level", MaxLevel);
}

void User::MaxLevelChange() {
  ++LastSessionPassTimes;
  RefreshLastFivePassTimeData();
}

void User::InitSessionPassLevelTimes() {
  // The -1 stands for no earlier session to record. A session without a passed level has 0 and
  // does go into the list.
  if (LastSessionPassTimes != -1) LastFiveSessionPassTimesList.Add(LastSessionPassTimes, kRuns);
  LastSessionPassTimes = 0;
}

// At every fifth level, the hours since the first.
void User::RefreshLastFivePassTimeData() {
  if (MaxLevel % 5 != 0) return;
  // The first fifth level starts the clock and records nothing. The start isn't moved here
  // afterwards, so later entries are totals and not the time for five levels.
  if (!LastFivePassTime.IsSet()) {
    LastFivePassTime = DateTime::Now();
    return;
  }
  auto hours = float((DateTime::Now() - LastFivePassTime.Get()).TotalHours());
  // Rounds to tenths of an hour: 3.26 becomes 32.6, then 33, then 3.3.
  LastFivePassTotalTime.Add(std::nearbyint(hours * 10) / 10, kFiveLevelTimes);
}

// Attempts, fails and the step offset belong to one open level. They are kept while it stays the
// same and dropped as soon as another is open.
void User::CheckLastPlayingLevel() {
  if (LastPlayingLevel == OpenLevel()) return;
  LastPlayingLevel = OpenLevel();
  LevelAttemptTime = 0;
  FailedTimes = 0;
  IngameBaseStepOffset = 0;
}

void User::AddLastLevelPassState(bool isSuccess) {
  // Counts a result as a first try at 0 or 1 attempts. Later attempts leave the list alone.
  if (LevelAttemptTime <= 1) LastFirstTryLevelPassState.Add(isSuccess, kFirstTries);
}
void User::AddRealLastLevelPassState(bool isSuccess) {
  if (LevelAttemptTime <= 1) LastRealFirstTryLevelPassState.Add(isSuccess, kFirstTries);
}

void User::UpdateFirstTryStepAdjustmentLevelSuccess(bool success) {
  // The flag is used up by the first result, so a second call can't overwrite it until the flag is
  // set again.
  if (!m_isUpdateFirstTryStepAdjustment) return;
  m_isUpdateFirstTryStepAdjustment = false;
  // In state 2 the result is stored reversed: a success becomes false, a failure true.
  IsFirstTryStepAdjustmentLevelSuccess = FirstTryStepAdjustmentState == 2 ? !success : success;
}

void User::SendVersionUpgradeReward() {
  using config::GlobalTableID;
  auto& constants = config::GameTable::GlobalConfigAsset;
  int reward = constants.Param(GlobalTableID::VersionUpgrade_RewardId, 817);
  // Each reward id is dealt with once. A player below the minimum level now won't get this one
  // after climbing higher, because the id is stored before the level is looked at.
  if (VersionUpgradeRewardId == reward) return;
  VersionUpgradeRewardId = reward;  // decided once, whether the player gets it or not
  if (!IsNewVersion || MaxLevel < constants.Param(GlobalTableID::VersionUpgrade_MinLevel, 10000)) return;
  home::UpgradeVersionRewardManager::Instance().ShowVersionUpgradeReward(
      reward, constants.Param(GlobalTableID::VersionUpgrade_TxtId, 21231));
}

// Gives a reference, so callers can write through it to the counter of the current kind of level.
// Ask again after switching between infinite and main levels.
Pref<int>& User::MaxLevelFailCount() {
  return InfiniteLevelsManager::IsInfiniteLevel() ? InfiniteLevelFailCount : MainLevelFailCount;
}
Pref<int>& User::MaxLevelAdd5stepsCoinNum() {
  return InfiniteLevelsManager::IsInfiniteLevel() ? InfiniteLevelAdd5stepsCoinNum : MainLevelAdd5stepsCoinNum;
}
Pref<bool>& User::IsMaxLevelSuccessInterrupt() {
  return InfiniteLevelsManager::IsInfiniteLevel() ? IsInfiniteLevelSuccessInterrupt
                                                  : IsMainLevelSuccessInterrupt;
}
// In an infinite level key 12 becomes 400012. The two kinds stay apart as long as plain keys are
// below 400000.
int User::FailKey(int key) { return InfiniteLevelsManager::IsInfiniteLevel() ? key + kInfiniteKeys : key; }

}  // namespace player
