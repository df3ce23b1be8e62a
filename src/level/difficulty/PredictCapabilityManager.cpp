/*
 * Sorts players into strength groups at fixed points of their progress and keeps the result in
 * User. OnGameComplete adds the level's moves to a running sum and, at certain values of MaxLevel,
 * has StoreGroup turn that sum or the count of offers into a stored group.
 * GetLayerCapabilityAudience picks among the stored groups by the same bounds, so the two have to
 * be changed together.
 */
#include "level/difficulty/PredictCapabilityManager.h"

#include <algorithm>
#include <array>

#include "analytics/Report.h"
#include "config/RemoteConfig.h"
#include "config/tables/GlobalConfigTable.h"
#include "level/difficulty/DifficultyPosters.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/LevelManager.h"
#include "level/statistics/CollectBlockHandler.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"

namespace level {
namespace {

using player::User;

// Nothing, where the level's players aren't told apart.
void StoreGroup(db::Pref<std::string>& group, float value) {
  const LevelAbilityBalanceLevelRangeData* row =
      PredictCapabilityManager::BalanceOf(User::Instance().MaxLevel);
  // The group keeps what was stored before; it isn't cleared.
  if (!row || row->Tier_Boundaries.size() < 4) return;
  constexpr const char* kGroups[] = {"verystrong", "strong", "medium", "weak", "veryweak"};
  // Counts the boundaries below the value, and a higher value means a weaker player. With 10, 20,
  // 30 and 40, a value of 25 passes two and gives "medium"; exactly 20 passes one and gives
  // "strong".
  const auto above = std::count_if(row->Tier_Boundaries.begin(), row->Tier_Boundaries.begin() + 4,
                                   [&](int boundary) { return value > float(boundary); });
  group = std::string(kGroups[above]);
}

int CountOf(const char* parameter) {
  const std::string value = CollectBlockHandler::Instance().Value(parameter);
  return value.empty() ? 0 : std::atoi(value.c_str());
}

// More is weaker here, and the limits should fall from weak to strong. With 10, 5 and 1, a count
// of 11 is "weak", 10 is "medium" and 4 is "strong"; 0 gives null, on which the caller leaves the
// stored group alone.
const char* GroupByCount(int count, int weak, int medium, int strong) {
  return count > weak ? "weak" : count >= medium ? "medium" : count >= strong ? "strong" : nullptr;
}

// The very first level tells most: moves in vain, time, and special pieces that were made on purpose.
void TryCalculateFirstLevelData() {
  User& user = User::Instance();
  user.OneLevelUseStepOfEnd = LevelManager::Instance().CurUseStep();
  user.OneLevelInvalidEliminationNumber = CountOf("invalid_elimination_num");
  user.OneLevelTimeuseNumber = int(user.LevelTimesUse);
  user.OneLevelInitiativePropNumber = CountOf("initiative_colorbomb_num") + CountOf("initiative_bomb_num") +
                                      CountOf("initiative_firecracker_num") +
                                      CountOf("initiative_rocket_num");
  // The figures above are stored even without remote settings; only the groups need them.
  const auto* limits = config::RemoteConfig::Instance().Data();
  if (!limits) return;
  if (const char* group = GroupByCount(
          user.OneLevelInvalidEliminationNumber, limits->configinvalideliminationnumweak(),
          limits->configinvalideliminationnummedium(), limits->configinvalideliminationnumstrong()))
    user.OneLevelInvalidEliminationGroup = std::string(group);
  const float seconds = user.LevelTimesUse;
  const std::pair<int, const char*> ends[] = {{limits->configtimesuseverystrong(), "verystrong"},
                                              {limits->configtimesusestrong(), "strong"},
                                              {limits->configtimesusemedium(), "medium"},
                                              {limits->configtimesuseweak(), "weak"},
                                              {limits->configtimesuseveryweak(), "veryweak"}};
  // The first end above the time decides, so the ends have to rise. If they begin with 30 and 60
  // and the minimum is lower, 29.5 seconds is "verystrong" and 30 is "strong". A time below the
  // minimum, or past all the ends, changes nothing.
  for (const auto& [end, group] : ends) {
    if (seconds < float(limits->configtimesuseminvalue()) || seconds >= float(end)) continue;
    user.OneLevelTimeuseGroup = std::string(group);
    break;
  }
  const int props = user.OneLevelInitiativePropNumber;
  // More is better here, the other way round from GroupByCount, and the limit for "strong" must be
  // passed, not just reached.
  if (const char* group = props > limits->configtotalinitiativestrong()    ? "strong"
                          : props >= limits->configtotalinitiativemedium() ? "medium"
                          : props >= limits->configtotalinitiativeweak()   ? "weak"
                                                                           : nullptr)
    user.OneLevelInitiativePropNumGroup = std::string(group);
}

// The running figures as they stand now, for who judges players from outside. Buyers are judged otherwise.
void KeepFigures(std::array<db::Pref<float>*, 11> kept) {
  User& user = User::Instance();
  if (user.IsPurchaseGood) return;
  // Values are matched by place alone, so the order has to be that of the callers' lists. A list
  // that is too short would still compile, but end in null pointers that the loop follows.
  const db::Pref<float>* running[] = {
      &user.PredictTimeSum,          &user.PredictMoves,        &user.PredictFailNum,
      &user.PredictFrontBoosterNum,  &user.PredictBoosterNum,   &user.PredictAdd5stepsleftNum,
      &user.PredictAdd5stepsShowNum, &user.PredictAdd5stepsNum, &user.PredictGainBoosterSum,
      &user.PredictPerDessertCount,  &user.PredictPerEffectNum};
  for (size_t i = 0; i < kept.size(); ++i) *kept[i] = running[i]->Get();
}

}  // namespace

const LevelAbilityBalanceLevelRangeData* PredictCapabilityManager::BalanceOf(int maxLevel) {
  // Static, so that the returned row outlives the call. The next call overwrites it, so the
  // pointer is for use at once and not for keeping.
  static LevelAbilityBalanceData data;
  data = Poster_LevelDifficulty::Instance().GetLvDifficultyAdj();
  if (!data.Switch) return nullptr;
  const auto row = std::find_if(data.Ability_Balance.begin(), data.Ability_Balance.end(),
                                [&](const auto& each) { return Holds(each.Level_Range, maxLevel); });
  return row == data.Ability_Balance.end() ? nullptr : &*row;
}

void PredictCapabilityManager::AddPredictMoves() {
  if (!InfiniteLevelsManager::IsInfiniteLevel())
    User::Instance().PredictMoves += float(LevelManager::Instance().CurUseStep());
}

void PredictCapabilityManager::OnGameComplete() {
  // Comes before the sum is read below, or the moves of this level would be missing from the
  // group.
  AddPredictMoves();
  User& user = User::Instance();
  if (user.IsForecastUser) {
    user.PassTotalTime += int(user.LevelTimesUse);
    user.PassTotalSteps += LevelManager::Instance().CurUseStep();
  }
  const float moves = user.PredictMoves, offers = user.PredictAdd5stepsShowNum;
  // MaxLevel is the next level already, so 4 means that three are done. Only these exact values do
  // anything more.
  switch (user.MaxLevel) {
    case 2: {
      const int most = config::GameTable::GlobalConfigAsset.Param(config::GlobalTableID::LevelUseMoves1, 4);
      // Two groups only, by a single limit from the global table and not by the balance rows;
      // reaching the limit exactly is still "strong".
      user.LevelMovesUseGroup1 = std::string(moves > float(most) ? "weak" : "strong");
      return TryCalculateFirstLevelData();
    }
    case 4:
      return StoreGroup(user.LevelMovesUseGroup3, moves);
    case 6:
      user.FiveLevelPredictMoves = int(moves);
      analytics::ReportToTests("ability_level_fast_5level_moves_use", moves);
      return StoreGroup(user.LevelMovesUseGroup5, moves);
    case 21:
      return StoreGroup(user.LevelMovesUseGroup20, moves);
    case 51:
      return StoreGroup(user.LevelMovesUseGroup50, moves);
    case 101:
      // Written here for buyers too, as KeepFigures returns early for them.
      user.Predict100Add5stepsShowNum = offers;
      KeepFigures({&user.Predict100TimeSum, &user.Predict100Moves, &user.Predict100FailNum,
                   &user.Predict100FrontBoosterNum, &user.Predict100BoosterNum,
                   &user.Predict100Add5stepsleftNum, &user.Predict100Add5stepsShowNum,
                   &user.Predict100Add5stepsNum, &user.Predict100GainBoosterSum,
                   &user.Predict100PerDessertCount, &user.Predict100PerEffectNum});
      analytics::ReportToTests("ability_level_accurate_100level_addsteps", offers);
      return StoreGroup(user.Add5StepsShowGroup100, offers);
    case 201:
      user.Predict200Add5stepsShowNum = offers;
      KeepFigures({&user.Predict200TimeSum, &user.Predict200Moves, &user.Predict200FailNum,
                   &user.Predict200FrontBoosterNum, &user.Predict200BoosterNum,
                   &user.Predict200Add5stepsleftNum, &user.Predict200Add5stepsShowNum,
                   &user.Predict200Add5stepsNum, &user.Predict200GainBoosterSum,
                   &user.Predict200PerDessertCount, &user.Predict200PerEffectNum});
      analytics::ReportToTests("ability_level_accurate_200level_addsteps", offers);
      return StoreGroup(user.Add5StepsShowGroup200, offers);
    case 501:
      // Stores no group: the one from 201 goes on counting.
      user.Predict500Add5stepsShowNum = int(offers);
      analytics::ReportToTests("ability_level_senior_500level_addsteps", offers);
      return;
    default:
      return;
  }
}

std::string PredictCapabilityManager::GetLayerCapabilityAudience() {
  const User& user = User::Instance();
  const int level = user.MaxLevel;
  // A group counts from the level at which it is stored until the next one takes over: that of 21
  // serves MaxLevel 21 to 50.
  return level < 2     ? ""
         : level < 4   ? user.LevelMovesUseGroup1.Get()
         : level < 6   ? user.LevelMovesUseGroup3.Get()
         : level < 21  ? user.LevelMovesUseGroup5.Get()
         : level < 51  ? user.LevelMovesUseGroup20.Get()
         : level < 101 ? user.LevelMovesUseGroup50.Get()
         : level < 201 ? user.Add5StepsShowGroup100.Get()
                       : user.Add5StepsShowGroup200.Get();
}

}  // namespace level
