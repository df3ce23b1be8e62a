#pragma once
// How fast and how well the player plays in a race, and how his rivals keep up with it, within the bounds of
// their difficulty:
//
//   const RivalPace pace = RivalPace::Of(config, usual);
//   const RivalGain next = pace.NextGain(player, share, isAway);    // in so many seconds, so much
#include "storage/StorageModule.h"

namespace activities {

// What both of a race's sides are measured by: the levels that the player has won in it.
struct RaceSelfData : storage::Record {
  storage::StorageField<int> LastUpdateTime{this, "LastUpdateTime", 2};  // of the player's last gain
  storage::StorageField<int> StartLevelTime{this, "StartLevelTime", 3};
  storage::StorageField<bool> IsStartCurLevel{this, "IsStartCurLevel", 4};  // a try is being timed
  // In tries since the last won level.
  storage::StorageField<int> CurStageUseTime{this, "CurStageUseTime", 5};
  storage::StorageField<int> PassLevelCount{this, "PassLevelCount", 6};
  storage::StorageList<int> PassLevelTimes{this, "PassLevelTimes", 7};
  storage::StorageList<int> PassLevelScores{this, "PassLevelScores", 8};  // the last ones

  void OnLevelBegins(int64_t now);
  void OnLevelLeft(int64_t now);
  void OnLevelWon(int score, int64_t now);
  int AverageScore() const;  // 0: none is won yet
  int MedianTime() const;
  void Clear();
};

// From outside: two numbers above 0, the lower one first. Anything else counts as missing.
template <class T>
struct Bounds {
  T lowest, highest;
  static Bounds Of(const storage::StorageList<T>& pair, Bounds missing) {
    const bool isPair = pair.Count() == 2 && pair[0] > 0 && pair[0] <= pair[1];
    return isPair ? Bounds{pair[0], pair[1]} : missing;
  }
};

struct RivalGain {
  int seconds = 0, score = 0;
};

struct RivalPace {
  Bounds<int> score, seconds;  // of a gain, and between two of them
  Bounds<float> ratio;         // of what the player gains by a level

  template <class TConfig>
  static RivalPace Of(const TConfig& config, const RivalPace& missing) {
    return {Bounds<int>::Of(config.robot_score_range, missing.score),
            Bounds<int>::Of(config.robot_speed, missing.seconds),
            Bounds<float>::Of(config.robot_score_ratio, missing.ratio)};
  }
  // A rival follows the player, or goes its own way: while nothing is known of him, or he is away.
  RivalGain NextGain(const RaceSelfData& player, float share, bool isOwnWay) const;
};

// What hard levels count for; rivals meet them, too: each tenth of them ends in 5, and in 9.
int CollectFactorOfLevel(int level);

}  // namespace activities
