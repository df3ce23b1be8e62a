/*
 * Keeps the bounded history of the player's levels, supplies the settings with their built-in
 * values, and starts or clears the stored state of robots and runs. AddLevel fills the histories,
 * and their averages are read when the next run is created. TakeSettings copies the current
 * settings into the stored data, where they stay until it is called again. Reset ends a run but
 * leaves the histories, the win rate and the last result for the next one.
 */
#include "events/championsclash/ChampionsClashData.h"

#include <numeric>

#include "core/utils/Numbers.h"

namespace events {
namespace {

void Push(storage::StorageList<int>& history, int value) {
  // The oldest value goes before the new one comes, so with 50 kept the list drops to 49 and is
  // back at 50.
  if (history.Count() >= ChampionsClashAnalysisData::MaxHistory) history.RemoveAt(0);
  history.Add(value);
}

// An empty history gives 0 instead of a division by zero. The sum is taken in 64 bits, so large
// scores can't overflow an int.
float Average(const storage::StorageList<int>& history) {
  const std::vector<int>& values = history.List();
  return values.empty()
             ? 0
             : float(std::accumulate(values.begin(), values.end(), int64_t(0))) / float(values.size());
}

// One that the settings don't name is 0: the table's own holds.
float ValueOf(const Poster_ChampionsClash::Values& values, const char* name) {
  const auto found = values.find(name);
  return found == values.end() ? 0 : found->second;
}

}  // namespace

std::map<std::string, Poster_ChampionsClash::Values>
Poster_ChampionsClash::GetChampionsClashFollowZoneConfig() const {
  // The third round has a threshold and no zone, so TakeSettings reads another name from it than
  // from the first two.
  return GetJsonValue(
      "follow_zone_level",
      std::map<std::string, Values>{{"round_1", {{"follow_zone_lo", -0.35f}, {"follow_zone_hi", -0.15f}}},
                                    {"round_2", {{"follow_zone_lo", -0.25f}, {"follow_zone_hi", -0.05f}}},
                                    {"round_3", {{"suspense_lock_threshold", 0.1f}}}});
}
Poster_ChampionsClash::Values Poster_ChampionsClash::GetChampionsClashDifficultConfig() const {
  return GetJsonValue("round_diff_coeff", Values{{"round_1", 1}, {"round_2", 1}, {"round_3", 1}});
}
Poster_ChampionsClash::Values Poster_ChampionsClash::GetChampionsClashWinRateConfig() const {
  return GetJsonValue("win_rate_level", Values{{"win_coeff_win_lo", 1.05f},
                                               {"win_coeff_win_hi", 1.5f},
                                               {"win_coeff_lose_lo", 0.6f},
                                               {"win_coeff_lose_hi", 0.95f}});
}

// Wipes the progress in a level too, so the steps and the attributes of a new level must be set
// after this call. The time given becomes lastExecuteTime, from which CatchUp later counts.
void ChampionsClashRobotExecuteData::Enter(ChampionsClashRobotStageType stage, int64_t now, float duration) {
  stageType = int(stage);
  stageStartTime = lastExecuteTime = now;
  stageDuration = duration;
  levelAttrId = totalSteps = completedSteps = levelScore = settledScore = 0;
  nextStepTime = 0;
}

// Both lists grow together, so the same index means the same level in each. The counter isn't
// bound by MaxHistory.
void ChampionsClashAnalysisData::AddLevel(int score, int seconds) {
  ++durationStageCompletedLevels;
  Push(durationLevelScores, score);
  // A level left open for 900 seconds counts as 300, so that it can't spoil the average.
  Push(durationLevelTimes, std::min(seconds, MaxLevelTime));
}
float ChampionsClashAnalysisData::GetDurationLevelScoreAverage() const {
  return Average(durationLevelScores);
}
int ChampionsClashAnalysisData::GetDurationLevelTimeAverage() const {
  return core::Utils::RoundToInt(Average(durationLevelTimes));
}

// With curStage at 0 IsValid accepts the empty lists; clearing them while a stage is set would
// make the data invalid.
void ChampionsClashData::Reset() {
  clickedIcon = false;
  winStage = curStage = 0;
  curStageEndTime = 0;
  curStageSettled = false;
  analysisData->dailyPopCount = analysisData->durationJoinedTimes = 0;
  robots.Clear();
  championDatas.Clear();
}

void ChampionsClashData::TakeSettings() {
  const Poster_ChampionsClash& settings = Poster_ChampionsClash::Instance();
  // A copy that can be changed, because [] adds an empty entry for a round that is missing.
  // ValueOf then finds nothing in it and gives 0.
  auto zones = settings.GetChampionsClashFollowZoneConfig();
  zoneConfig->round_1->follow_zone_lo = ValueOf(zones["round_1"], "follow_zone_lo");
  zoneConfig->round_1->follow_zone_hi = ValueOf(zones["round_1"], "follow_zone_hi");
  zoneConfig->round_2->follow_zone_lo = ValueOf(zones["round_2"], "follow_zone_lo");
  zoneConfig->round_2->follow_zone_hi = ValueOf(zones["round_2"], "follow_zone_hi");
  zoneConfig->round_3->suspense_lock_threshold = ValueOf(zones["round_3"], "suspense_lock_threshold");

  const auto difficulty = settings.GetChampionsClashDifficultConfig();
  difficultConfig->round_1 = ValueOf(difficulty, "round_1");
  difficultConfig->round_2 = ValueOf(difficulty, "round_2");
  difficultConfig->round_3 = ValueOf(difficulty, "round_3");

  const auto winRate = settings.GetChampionsClashWinRateConfig();
  winRateConfig->win_coeff_win_lo = ValueOf(winRate, "win_coeff_win_lo");
  winRateConfig->win_coeff_win_hi = ValueOf(winRate, "win_coeff_win_hi");
  winRateConfig->win_coeff_lose_lo = ValueOf(winRate, "win_coeff_lose_lo");
  winRateConfig->win_coeff_lose_hi = ValueOf(winRate, "win_coeff_lose_hi");
}

}  // namespace events
