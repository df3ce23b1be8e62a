/*
 * Hands each call on to the record that Current() gives. Saving, adding moves and deleting go
 * through engine::Guarded; reading and noting a spent booster don't.
 */
#include "app/LevelRecord.h"

#include "engine/base/Guard.h"
#include "player/User.h"

namespace app {

void LevelRecord::ReadRecordData() { Current().Read(); }

// Whatever becomes of the record, the level goes on.
void LevelRecord::SaveRecordData(int movesToCome) {
  engine::Guarded("record of the level", [=] { Current().Save(movesToCome); });
}

bool LevelRecord::AddMoves(int count) {
  // Stays false when the guarded call breaks off.
  bool isAdded = false;
  engine::Guarded("record of the level", [&] { isAdded = Current().AddMovesToKept(count); });
  return isAdded;
}

void LevelRecord::OnBoosterSpent(int productId) { Current().AddSpent(productId); }

void LevelRecord::DeleteRecordData() {
  engine::Guarded("record of the level", [] { Current().Delete(); });
  // Stands outside the guarded call, so it doesn't hang on the delete.
  player::User::Instance().RecordLevelRestoreTimes = 0;
}

}  // namespace app
