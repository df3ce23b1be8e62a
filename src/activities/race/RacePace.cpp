/*
 * Times the player's levels and derives the waits and scores of his rivals from them. Tries add
 * their seconds to CurStageUseTime, and a win moves that sum into PassLevelTimes. NextGain works
 * from the median time and the average score, or from plain bounds when a rival goes its own way.
 */
#include "activities/race/RacePace.h"

#include <algorithm>
#include <numeric>

#include "config/tables/GlobalConfigTable.h"
#include "core/utils/Random.h"

namespace activities {

using core::Utils::RandomRange;

// ---------------------------------------------------------------- the player

// One that goes on after a pause keeps its start.
void RaceSelfData::OnLevelBegins(int64_t now) {
  if (IsStartCurLevel) return;
  StartLevelTime = int(now);
  IsStartCurLevel = true;
}

void RaceSelfData::OnLevelLeft(int64_t now) {
  if (!IsStartCurLevel) return;
  IsStartCurLevel = false;
  // A clock that was set back counts as 0 seconds. Tries from 100 to 130 and from 200 to 220 add
  // up to 50.
  CurStageUseTime += std::max(0, int(now) - StartLevelTime);
}

void RaceSelfData::OnLevelWon(int score, int64_t now) {
  constexpr int kScores = 5;
  // Closes the running try first, else its seconds would be missing from the sum stored below.
  OnLevelLeft(now);
  ++PassLevelCount;
  PassLevelTimes.Add(CurStageUseTime);
  CurStageUseTime = 0;
  while (PassLevelScores.Count() >= kScores) PassLevelScores.RemoveAt(0);
  PassLevelScores.Add(score);
}

int RaceSelfData::AverageScore() const {
  const std::vector<int>& scores = PassLevelScores.List();
  return scores.empty() ? 0 : std::accumulate(scores.begin(), scores.end(), 0) / int(scores.size());
}

int RaceSelfData::MedianTime() const {
  std::vector<int> times = PassLevelTimes.List();
  if (times.empty()) return 0;
  std::ranges::sort(times);
  const size_t middle = times.size() / 2;
  // Times of 10, 20, 40 and 90 give (20 + 40) / 2 = 30.
  return times.size() % 2 ? times[middle] : (times[middle - 1] + times[middle]) / 2;
}

void RaceSelfData::Clear() {
  LastUpdateTime = StartLevelTime = CurStageUseTime = PassLevelCount = 0;
  IsStartCurLevel = false;
  PassLevelTimes.Clear();
  PassLevelScores.Clear();
}

// ---------------------------------------------------------------- its rivals

RivalGain RivalPace::NextGain(const RaceSelfData& player, float share, bool isOwnWay) const {
  const int time = player.MedianTime();
  if (isOwnWay) {
    const int wait = time > 0 ? RandomRange(seconds.lowest, seconds.highest) : RandomRange(60, 180);
    return {wait, RandomRange(score.lowest, score.highest)};
  }
  const float factor = RandomRange(ratio.lowest, ratio.highest);
  // Before the first won level the time of 0 is raised to the lowest bound and the score is 0. A
  // factor of 1.5, a share of 0.5 and an average of 20 give 15.
  return {std::clamp(time, seconds.lowest, seconds.highest),
          int(factor * (share * float(player.AverageScore())))};
}

int CollectFactorOfLevel(int level) {
  using config::GlobalTableID;
  const auto param = [](GlobalTableID id, int usual) {
    const int factor = config::GameTable::GlobalConfigAsset.Param(id, 0);
    // A table value of 0 or less gives way to the usual factor. With the usual ones level 25 gives
    // 3, level 39 gives 5 and level 40 gives 1.
    return factor > 0 ? factor : usual;
  };
  const int digit = level % 10;
  return digit == 9   ? param(GlobalTableID::SuperHardLevelCollectMagnification, 5)
         : digit == 5 ? param(GlobalTableID::HardLevelCollectMagnification, 3)
                      : param(GlobalTableID::NormalLevelCollectMagnification, 1);
}

}  // namespace activities
