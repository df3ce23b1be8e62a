#pragma once
// The last move of a level that is nearly won may bring something strong. What this move will leave of the board
// is worked out beforehand: special pieces go off, matches go, the rest falls. Into the cells that are empty then
// come a column of one colour, or a lollipop, alone or beside another special piece.
#include "level/difficulty/DifficultyStrategy.h"
#include "level/difficulty/SettledBoard.h"

namespace board {
class Tiled;
class TiledMap;
}  // namespace board

namespace level {

enum class NearDefeatStrategyType {
  None = 0,
  SingleSameColorBlock = 1,
  SameColorWithEffect = 2,
  OnlySameColorRate = 3,  // only more of the same colour
};

// Whether the window opens, and for what; `completion` from 0 to 1.
NearDefeatStrategyType OpenNearDefeatWindow(const NearDefeatWindowConfigData& config, float completion);

// What comes in next, by the column of each guid.
DropMap PlanLastDrops(board::TiledMap& map, const board::Tiled& dest, const board::Tiled* origin,
                      NearDefeatStrategyType strategy);

// Special pieces on the board, and lollipops that have one beside them.
struct SpecialCounts {
  int effects = 0, combos = 0;
  bool hasColorBomb = false;
  static SpecialCounts Of(const board::TiledMap& map);
};

}  // namespace level
