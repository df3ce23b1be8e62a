#pragma once
// How the player has played of late, for reports and for the difficulty of the levels to come.
#include "storage/StorageModule.h"

namespace level {

struct LevelPassedData : storage::StorageModule<LevelPassedData> {
  static constexpr auto ModuleKey = "LevelPassedData";
  static constexpr int SCORE_OF_MOVE = 5;  // that is left at a win
  // By days since 1970: levels won, and hours played.
  storage::StorageDictionary<int, int> last7dayPassedLevel{this, "last7dayPassedLevel", 1};
  storage::StorageDictionary<int, float> last7dailyPlayTime{this, "last7dailyPlayTime", 2};
  // The oldest first.
  storage::StorageList<bool> last20CostWill{this, "last20CostWill", 3};  // a near win: more moves were taken
  storage::StorageList<float> last50LevelSquareScore{this, "last50LevelSquareScore", 4};
  storage::StorageList<float> last50LevelSamecolorScore{this, "last50LevelSamecolorScore", 5};
  storage::StorageField<int> curLevelSquareScore{this, "curLevelSquareScore", 6};
  storage::StorageField<int> curLevelSameColorScore{this, "curLevelSameColorScore", 7};
  storage::StorageList<int> last50LevelTimesUse{this, "last50LevelTimesUse", 8};  // seconds from win to win
  storage::StorageField<int64_t> levelPassedTimestamp{this, "levelPassedTimestamp", 9};

  void OnLevelEntered();  // a new try
  void OnLevelPassed();   // its moves are still there
  // Of the days with a win among the seven before that one; -1 without any.
  float GetAvg7PassedLevelWithAnchorDay(int anchorDay) const;
  // The first offer of a level counts.
  void OnMovesOffered(int completionRate, int addMovesTimes, bool isTaken);

  static int Today();  // in days since 1970, by the player's clock
  // Days of more than a week ago go.
  template <class T>
  void AddToToday(storage::StorageDictionary<int, T> LevelPassedData::*days, T value) {
    auto& list = this->*days;
    const int today = Today();
    if (!list.Find(today)) {
      for (const auto& [day, old] : std::vector(list.Dict())) {
        if (day < today - 7 || day > today + 1) list.Remove(day);
      }
    }
    list.Set(today, list.Get(today) + value);
  }

 private:
  bool m_isLevelRecordCostWill = false;
};

}  // namespace level
