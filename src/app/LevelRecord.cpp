#include "app/LevelRecord.h"

#include "engine/base/Guard.h"
#include "player/User.h"

namespace app {

void LevelRecord::DeleteRecordData() {
  engine::Guarded("record of the level", [] { Current().Delete(); });
  player::User::Instance().RecordLevelRestoreTimes = 0;
}

}  // namespace app
