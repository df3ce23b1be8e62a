#pragma once
// What is kept of every buff that is won by passing levels. A buff's own module adds what else it needs:
//
//   struct CoinBuffData : storage::StorageModule<CoinBuffData>, LevelBuffData {
//     CoinBuffData() : LevelBuffData(this, {.isBuffActivated = 7, .isNeedSendReward = 8}) {}
//     ...
//   };
#include "activities/ForEvents.h"
#include "storage/StorageModule.h"

namespace activities {

struct LevelBuffData {
  static constexpr int kIsOver = -2;  // of finishTime: its hours have passed
  struct Tags {                       // the fields of the record that differ between buffs
    int isBuffActivated, isNeedSendReward;
  };
  LevelBuffData(storage::MemberOwner* owner, Tags tags)
      : eventLoop(owner, "eventLoop", 1),
        personalEventLoop(owner, "personalEventLoop", 2),
        eventLevel(owner, "eventLevel", 3),
        dailyPassedLevel(owner, "dailyPassedLevel", 4),
        dailyPassedLevelWithBuff(owner, "dailyPassedLevelWithBuff", 5),
        finishTime(owner, "finishTime", 6),
        isBuffActivated(owner, "isBuffActivated", tags.isBuffActivated),
        isNeedSendReward(owner, "isNeedSendReward", tags.isNeedSendReward),
        isPageSeen(owner, "isPageSeen", 200) {}

  storage::StorageField<int> eventLoop;          // the event's run, as the calendar counts
  storage::StorageField<int> personalEventLoop;  // and as the player has seen them
  storage::StorageField<int> eventLevel;         // unused; other versions read it
  storage::StorageField<int> dailyPassedLevel;   // levels passed since this run began
  storage::StorageField<int> dailyPassedLevelWithBuff;
  storage::StorageField<int64_t> finishTime;  // of the buff, by the player's clock; 0: none yet
  storage::StorageField<bool> isBuffActivated;
  storage::StorageField<bool> isNeedSendReward;  // it is earned, and the player hasn't seen that yet
  storage::StorageField<bool> isPageSeen;        // which says what it is about
};

inline void Fill(storage::StorageList<int>& list, const std::vector<int>& items) {
  list.Clear();
  for (int item : items) list.Add(item);
}

}  // namespace activities
