/*
 * Copies a resting board into a plain record: the board-wide counters and lists first, then one
 * entry per cell, then the obstacles, each filed under its home cell.
 */
#include "board/map/BoardRecord.h"

#include "board/map/TiledMap.h"

namespace board {
namespace {

bool IsBorder(const Blocker& blocker) {
  return blocker.Layer() == BlockLayer::LeftBorder || blocker.Layer() == BlockLayer::TopBorder;
}

}  // namespace

BoardRecord RecordBoard(TiledMap& map) {
  BoardRecord record;
  // Assigns only the counters part of the record; the lists below are its own.
  static_cast<ObstacleCounters&>(record) = Obstacles();
  record.SquareTargetList = map.SquareTargetTiledLst;
  record.CoffeeMakerFirstTargetList = Level().CoffeeMakerFirstTargetList;
  record.DropDataList = map.Spawner().Record();
  record.PreSpawnQueues = map.PreSpawnQueues();
  for (const auto& tiled : map.TiledArray()) {
    RecordTiledData& cell = record.TiledDataList.emplace_back();
    cell.TiledType = tiled->TiledTableData().type;
    cell.ForbidFindEnterPoint = tiled->ForbidFindEnterPoint;
    // Walls that nothing breaks are no blockers.
    for (const config::LevelBlockData& border : tiled->TiledTableData().borderDataList) {
      if (border.id == BlockerID::left_rope || border.id == BlockerID::top_rope)
        cell.RecordBorderDataList.push_back(border);
    }
  }
  // One over several cells is kept in its own cell, whichever of them it still covers.
  for (Blocker* blocker : map.AllBlockers()) {
    // Obstacles without a cell or already gone are left out. The guid serves as an index, so the
    // loop above must have added the entries in guid order.
    if (!blocker->SelfTiled || blocker->IsGone()) continue;
    RecordTiledData& cell = record.TiledDataList[size_t(blocker->SelfTiled->Guid())];
    (IsBorder(*blocker) ? cell.RecordBorderDataList : cell.RecordBlockerDataList)
        .push_back(blocker->GetRecordBlockerData());
  }
  return record;
}

}  // namespace board
