#include "level/windows/LevelKind.h"

#include "config/level/LevelScriptableData.h"
#include "level/LevelManager.h"
#include "level/windows/LevelServices.h"

namespace level {

LevelKind KindOfLevel() {
  if (LevelServices::Current().IsOneHitWinLevel()) return LevelKind::OneHitWin;
  switch (LevelManager::Instance().CurrentLevelScriptable().data.difficulty) {
    case config::LevelDifficulty::Hard:
      return LevelKind::Hard;
    case config::LevelDifficulty::SuperHard:
      return LevelKind::SuperHard;
    default:
      return LevelKind::Normal;
  }
}

}  // namespace level
