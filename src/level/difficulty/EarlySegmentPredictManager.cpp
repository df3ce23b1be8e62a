/*
 * Sorts the player into one of five ability groups by how the last finished stretch of levels
 * went, and turns that group and the number of failed tries into a step offset. A win first rolls
 * the stretch forward, which stores what it added to the player's predicted totals, and then
 * judges by those stored numbers, so the two must stay in this order. The state lies in
 * DynamicUserCapabilityUserGroupData; players without a record join through the same check, either
 * at a win or when a level begins.
 */
#include "level/difficulty/EarlySegmentPredictManager.h"

#include <algorithm>
#include <cmath>

#include "analytics/Report.h"
#include "config/tables/LevelTables.h"
#include "core/time/TimeUtils.h"
#include "experiments/VXEventMgr.h"
#include "level/difficulty/DifficultyPosters.h"
#include "level/difficulty/DynamicUserCapabilityUserGroupData.h"
#include "level/difficulty/PredictCapabilityManager.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "player/User.h"

namespace level {
namespace {

using player::User;
constexpr int kFirstJudged = 21, kLastByMoves = 51;
// Sorted from strongest to weakest. The tier count and kNext below work with the index, so the
// order must stay.
constexpr const char* kGroups[] = {"verystrong", "strong", "medium", "weak", "veryweak"};

DynamicUserCapabilityUserGroupData& Data() { return DynamicUserCapabilityUserGroupData::Instance(); }

int IndexOf(const std::string& group) {
  const auto at = std::find(std::begin(kGroups), std::end(kGroups), group);
  return at == std::end(kGroups) ? -1 : int(at - kGroups);
}

bool IsAtSegmentStart(int level) { return level >= kFirstJudged && SegmentInfo::Of(level).Start == level; }

void SetGroup(const std::string& now, const std::string& before) {
  Data().current_ability_group = now;
  Data().last_ability_group = before;
  experiments::VXEventMgr::Instance().Set("dynamic_user_capability_stratification", now);
}

// The first win fixes where the stretch begins; with the next start it is closed.
void RollSegment() {
  DynamicUserCapabilityUserGroupData& data = Data();
  const User& user = User::Instance();
  const auto begin = [&](int start) {
    data.current_segment_start_level = start;
    // A stretch that starts at level 1 counts from zero. Elsewhere the present totals are the
    // baseline, so a player who joins in mid-stretch is measured only on the rest of it.
    data.predict_moves_segment_baseline = start == 1 ? 0 : user.PredictMoves.Get();
    data.predict_add5steps_show_num_segment_baseline = start == 1 ? 0 : user.PredictAdd5stepsShowNum.Get();
  };
  const int level = user.MaxLevel;
  if (data.current_segment_start_level < 1) begin(SegmentInfo::Of(level).Start);
  // Once the start equals this level there is nothing to close, so another call at the same
  // MaxLevel can't overwrite the results.
  if (!IsAtSegmentStart(level) || data.current_segment_start_level >= level) return;
  data.last_segment_start_level = data.current_segment_start_level.Get();
  data.last_segment_end_level = level - 1;
  data.predict_moves_last_segment = std::max(0.0f, user.PredictMoves - data.predict_moves_segment_baseline);
  data.predict_add5steps_show_num_last_segment =
      std::max(0.0f, user.PredictAdd5stepsShowNum - data.predict_add5steps_show_num_segment_baseline);
  data.last_segment_closed_at_level = level;
  data.last_segment_committed_at = core::TimeUtils::GetTotalSecondsSince1970UTC() * 1000;
  begin(level);
}

// Nobody rises or falls by more than a group or two. Empty: nothing is known of these levels.
std::string RefreshUserSegment() {
  const User& user = User::Instance();
  const auto& rows = config::GameTable::LevelPredictionTableAsset.Rows();
  const auto row = std::find_if(rows.begin(), rows.end(),
                                [&](const auto& each) { return Holds(each.LevelRange, user.MaxLevel); });
  if (row == rows.end()) return {};
  const std::vector<int>& ends =
      user.IsPurchaseMode() ? row->TierBoundaries_Android_Purchase : row->TierBoundaries_Android_Free;
  if (ends.size() < 4) return {};
  const float value =
      std::floor(user.MaxLevel <= kLastByMoves ? Data().predict_moves_last_segment
                                               : Data().predict_add5steps_show_num_last_segment);
  // Counts the tiers that the value lies above: with ends 10, 20, 30 and 40 a value of 25 gives 2,
  // medium, while 20 gives 1, as an end belongs to its tier. A lower value means a stronger group.
  const int measured =
      int(std::count_if(ends.begin(), ends.begin() + 4, [&](int end) { return value > float(end); }));
  const int current = IndexOf(Data().current_ability_group);
  if (current < 0 || user.MaxLevel <= kFirstJudged) return kGroups[measured];
  // Extreme results skip the table. With a first end of 10, a value up to 8 leads from medium or
  // weaker straight to verystrong; with a fourth end of 40, a value above 44 leads from strong or
  // better straight to veryweak.
  if (current > 1 && value <= float(ends[0]) - std::floor(0.2f * float(ends[0]))) return kGroups[0];
  if (current < 2 && value > std::ceil(float(ends[3]) * 0.1f + float(ends[3]))) return kGroups[4];
  // The row is the current group, the column the measured one. A strong player measured medium
  // stays strong (row 1, column 2 gives 1); measured veryweak, the player lands at weak (3).
  constexpr int kNext[5][5] = {
      {0, 0, 1, 2, 3}, {0, 1, 1, 2, 3}, {1, 2, 2, 3, 4}, {1, 2, 3, 4, 4}, {1, 2, 3, 4, 4}};
  return kGroups[kNext[current][measured]];
}

void CheckLayerCapabilityAudience() {
  DynamicUserCapabilityUserGroupData& data = Data();
  const int level = User::Instance().MaxLevel;
  const std::string early = PredictCapabilityManager::GetLayerCapabilityAudience();
  if (data.upgrade_at_level < 1 && data.current_ability_group.Get().empty()) {
    data.upgrade_at_level = level;
    data.rule_version = 1;
  }
  const int joined = data.upgrade_at_level;
  if (level < kFirstJudged) {
    if (joined > 0) SetGroup(early, "");
    return;
  }
  if (!IsAtSegmentStart(level)) {
    if (joined > 0 && data.current_ability_group.Get().empty()) SetGroup(early, early);
    return;
  }
  if (level == joined) return SetGroup(early, early);
  if (joined > 0) {
    data.upgrade_at_level = 0;
    const SegmentInfo there = SegmentInfo::Of(joined);
    // Joined at 36 in the stretch 21 to 50, the player had 15 of 30 levels, which is just enough.
    // Joined at 37 it is 14, and the early group is taken instead of a judgement.
    const bool hasSeenHalf = 2 * std::max(0, there.End - joined + 1) >= there.Length();
    if (!hasSeenHalf) {
      data.current_ability_group = early;
      return;
    }
  }
  const std::string before = data.current_ability_group, now = RefreshUserSegment();
  if (now.empty()) return;
  SetGroup(now, before.empty() ? now : before);
  analytics::Report("User_Capability_Updown_Switching", {{"up_down", data.last_ability_group.Get()}});
}

const EarlySegmentLevelAbilityBalanceData& Rules() {
  // The static outlives the call, so callers may hold references into it, but the next call
  // overwrites it.
  static EarlySegmentLevelAbilityBalanceData rules;
  return rules = Poster_LevelDifficulty::Instance().GetDynamicUserCapabilityStratificationConfig();
}

}  // namespace

SegmentInfo SegmentInfo::Of(int level) {
  // Level 130 lies 79 past 51, which holds one whole length of 50, so its stretch is 101 to 150.
  const auto cut = [&](int first, int length) {
    const int start = first + (level - first) / length * length;
    return SegmentInfo{start, start + length - 1};
  };
  return level < 21     ? SegmentInfo()
         : level < 51   ? SegmentInfo{21, 50}
         : level < 201  ? cut(51, 50)
         : level < 1001 ? cut(201, 100)
                        : cut(1001, 200);
}

void EarlySegmentPredictManager::OnGameComplete() {
  RollSegment();
  if (!InfiniteLevelsManager::IsInfiniteLevel()) CheckLayerCapabilityAudience();
}

void EarlySegmentPredictManager::TryDoUpgradeLogic() {
  if (User::Instance().MaxLevel < kFirstJudged || Data().rule_version != 0) return;
  CheckLayerCapabilityAudience();
  if (Data().current_ability_group.Get().empty())
    Data().current_ability_group = PredictCapabilityManager::GetLayerCapabilityAudience();
  if (Data().last_ability_group.Get().empty()) Data().last_ability_group = Data().current_ability_group.Get();
}

bool EarlySegmentPredictManager::IsOpen() { return Rules().Switch; }

int EarlySegmentPredictManager::GetOffsetStepByLevelAndRetriedTimes() {
  User& user = User::Instance();
  const auto& rows = Rules().Ability_Balance;
  const auto row = std::find_if(rows.begin(), rows.end(),
                                [&](const auto& each) { return Holds(each.Level_Range, user.MaxLevel); });
  if (row == rows.end()) return 0;
  const auto& steps = row->Real_Excepted_Step;
  const std::vector<int>* lists[] = {&steps.verystrong, &steps.strong, &steps.medium, &steps.weak,
                                     &steps.veryweak};
  const int group = IndexOf(Data().current_ability_group);
  const std::vector<int>& list = group < 0 ? steps.normal : *lists[group];
  // Fails beyond the list keep its last step: with three steps, five fails read index 2.
  return list.empty() ? 0 : list[size_t(std::clamp(user.MaxLevelFailCount().Get(), 0, int(list.size()) - 1))];
}

}  // namespace level
