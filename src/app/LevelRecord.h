#pragma once
// What is kept of the level in play, so that the player goes on with it when the program was ended in its
// midst. By itself nothing is kept: the application hands in StoredLevelRecord.
#include "core/ServiceBase.h"

namespace level {
struct RecordLevelData;
}

namespace app {

class LevelRecord : public core::ServiceBase<LevelRecord> {
 public:
  // The level that was cut off, from the start of the program until it is played on or has ended. Null: there
  // is none.
  virtual const level::RecordLevelData* Interrupted() { return nullptr; }

  static void ReadRecordData();  // once the player is there
  // The board rests. With moves that the player has and that are still to be counted up.
  static void SaveRecordData(int movesToCome = 0);
  static void DeleteRecordData();  // the level has ended, or can't be built
  // Moves for the level that is kept, whatever its board does just now. False: there is none.
  static bool AddMoves(int count);
  // A booster has hit, and the board is still on the move: should it never come to rest, the level goes on as
  // it was before, and so does the player's stock.
  static void OnBoosterSpent(int productId);

  static inline int RecordLevelRestoreTimes = 0;  // of the level in play; told with its end

 protected:
  virtual void Read() {}
  virtual void Save(int /*movesToCome*/) {}
  virtual void Delete() {}
  virtual bool AddMovesToKept(int /*count*/) { return false; }
  virtual void AddSpent(int /*productId*/) {}
};

}  // namespace app
