#pragma once
// What is kept of the level in play, so that the player can go on with it when the program was ended in its
// midst. Whoever writes that record hands in its own service; until then no level is resumed.
#include "core/ServiceBase.h"

namespace app {

struct RecordLevelData {
  int LevelId = 0;
  int CurrentLevelLimit = 0;     // moves left
  float GameCompletionRate = 0;  // of 1
};

class LevelRecord : public core::ServiceBase<LevelRecord> {
 public:
  // The level that was cut off, from the start of the program until that level has ended. Null: there is
  // none.
  virtual const RecordLevelData* Interrupted() { return nullptr; }
  static void DeleteRecordData();  // the level has ended, or can't be built
  // The offer to go on is open, and how often it was taken: a level that is cut off then goes on there.
  virtual void SetRecordAddFiveShow(bool /*isShow*/) {}
  virtual void SetRecordAddFiveTimes(int /*times*/) {}

  static inline int RecordLevelRestoreTimes = 0;  // of the level in play; told with its end

 protected:
  virtual void Delete() {}
};

}  // namespace app
