#pragma once
// A whole board at rest, as it is kept between two starts of the game and handed on to a level's next board:
//
//   const BoardRecord record = RecordBoard(Level().Map());    FIELDS: to and from JSON
//   Level().Map().Create(&record);                            the same board again
//
// What each obstacle adds to its own entry stands in its Remember. Targets, moves and draws are the level's.
#include <vector>

#include "board/blockers/core/ObstacleCounters.h"
#include "config/level/LevelTiledData.h"

namespace board {

class TiledMap;

struct RecordTiledData {
  // None: nothing is known; the level's own cell counts.
  config::TiledType TiledType = config::TiledType::None;
  std::vector<config::LevelBlockData> RecordBlockerDataList, RecordBorderDataList;
  bool ForbidFindEnterPoint = false;
  FIELDS(TiledType, RecordBlockerDataList, RecordBorderDataList, ForbidFindEnterPoint)
};

struct LevelRecordDropData {
  int Id = 0, GenedCount = 0;          // what drops in, and how often it has
  int WaitingCount = 0, LastWave = 0;  // of the last wave, and the move that brought it
  bool HasEnded = false;
  std::vector<int> CountByEntry;
  FIELDS(Id, GenedCount, WaitingCount, LastWave, HasEnded, CountByEntry)
};

struct BoardRecord : ObstacleCounters {
  std::vector<RecordTiledData> TiledDataList;  // by the guids of the cells
  std::vector<LevelRecordDropData> DropDataList;
  std::vector<int> SquareTargetList, CoffeeMakerFirstTargetList;
  std::vector<std::vector<config::LevelBlockData>> PreSpawnQueues;  // that come in next, by column
  FIELDS_AND(ObstacleCounters, TiledDataList, DropDataList, SquareTargetList, CoffeeMakerFirstTargetList,
             PreSpawnQueues)
};

BoardRecord RecordBoard(TiledMap& map);

}  // namespace board
