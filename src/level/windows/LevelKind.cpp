/*
 * Sorts a level into one of four kinds and builds its title, for the present level as well as for
 * one given by number. The present level is read from LevelManager, while the kind of another is
 * found by loading its data. In both cases the one-hit-win check comes before the difficulty, so
 * such a level is OneHitWin even if its data says Hard.
 */
#include "level/windows/LevelKind.h"

#include "config/GameTable.h"
#include "config/level/LevelScriptableData.h"
#include "engine/base/Format.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/onehit/OneHitWinManager.h"

namespace level {

static LevelKind KindOf(config::LevelDifficulty difficulty) {
  switch (difficulty) {
    case config::LevelDifficulty::Hard:
      return LevelKind::Hard;
    case config::LevelDifficulty::SuperHard:
      return LevelKind::SuperHard;
    default:
      return LevelKind::Normal;
  }
}

LevelKind KindOfLevel() {
  if (OneHitWinManager::Instance().IsOneHitWinLevel()) return LevelKind::OneHitWin;
  return KindOf(LevelManager::Instance().CurrentLevelScriptable().data.difficulty);
}

LevelKind KindOf(int openLevel) {
  if (OneHitWinManager::IsOneHitWinLevel(openLevel)) return LevelKind::OneHitWin;
  config::LevelScriptable level;
  // A level that can't be loaded counts as Normal, so the caller gets a valid kind either way.
  return LoadLevel(openLevel, level) ? KindOf(level.data.difficulty) : LevelKind::Normal;
}

int InfiniteRankLevel() { return InfiniteLevelsManager::RankLevel(); }
bool IsInfiniteLevel() { return InfiniteLevelsManager::IsInfiniteLevel(); }

std::string TitleOfLevel() { return TitleOf(LevelManager::Instance().CurrentLevelScriptable().OpenLevel); }

std::string TitleOf(int openLevel) {
  constexpr int kLevelText = 10131, kInfiniteLevelText = 20945;
  const bool isInfinite = IsInfiniteLevelNumber(openLevel);
  // An infinite level shows the rank instead of its number. The rank comes from the manager and
  // doesn't depend on openLevel, so two such numbers asked at the same moment give the same title.
  return engine::FormatText(config::GameTable::GetStr(isInfinite ? kInfiniteLevelText : kLevelText),
                            isInfinite ? InfiniteLevelsManager::RankLevel() : openLevel);
}

}  // namespace level
