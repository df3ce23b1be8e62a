#pragma once
// What a level's next board takes over from the one before it: rows that stay in sight, with all that lies
// there, and the pieces of the others.
#include "board/map/BoardRecord.h"
#include "board/multiboard/MovableCarryPlan.h"

namespace board {

struct BoardHandover {
  BoardHandover() = default;
  BoardHandover(TiledMap& from, const config::LevelScriptableData& next);

  std::vector<RecordTiledData> RetainedTileds;  // by the guids that they have on the next board
  MovableCarryPlan Pieces;
};

}  // namespace board
