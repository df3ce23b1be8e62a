#pragma once
// The groups of levels. Each has files and some tables of its own.

namespace config {

enum class LevelGroupType {
  enDefaultLevel = 0,
  enInfiniteLevel = 1,
  enBossLevel = 2,
  enChallengeLevel = 3,
  enEscapePlotLevel = 4,
  enEscapeHorLevel = 5,
  enTopNTestLevel = 6,
  enCMSTestLevel = 7,
  enPityGameLevel = 8,
  enLevelMax = 9,
  enMiniGames = 10,
  enNone = 100,
};

// Those of the player's way from level to level.
constexpr bool IsDefaultLevelType(LevelGroupType type) {
  using enum LevelGroupType;
  return type == enDefaultLevel || type == enTopNTestLevel || type == enCMSTestLevel;
}

}  // namespace config
