/*
 * Keeps the links between cells right when rows of a board move, and finds the neighbour of a
 * cell. A guid counts cells row by row, row * cols + col, so moving whole rows only adds a
 * multiple of cols. MoveRows makes the map, and RemapTiledGuids applies it to a cell's links and
 * then to its blocks.
 */
#include "config/level/TiledGuids.h"

namespace config {
namespace {

void Remap(int& guid, const GuidMap& map) {
  // -1 must not reach the map: -1 / cols is 0, so it would pass for a cell of row 0.
  if (guid >= 0) guid = map(guid);
}

}  // namespace

GuidMap MoveRows(int firstRow, int rowCount, int toRow, int cols) {
  return [=](int guid) {
    const int row = guid / cols - firstRow;
    // With firstRow 2, rowCount 3, toRow 0 and cols 9, guid 20 becomes 2, while guid 50 lies in
    // row 5 and gives -1.
    return row < 0 || row >= rowCount ? -1 : guid + (toRow - firstRow) * cols;
  };
}

void RemapTiledGuids(LevelTiledData& cell, const GuidMap& map) {
  if (cell.conveyerData) Remap(cell.conveyerData->nextTiledGUID, map);
  if (auto& way = cell.moveDirectionData) {
    Remap(way->preTiledGUID, map);
    Remap(way->nextTiledGUID, map);
  }
  if (cell.iceCreamPathData) Remap(cell.iceCreamPathData->nextGuid, map);
  if (cell.mintData) {
    Remap(cell.mintData->prevGuid, map);
    Remap(cell.mintData->nextGuid, map);
  }
  for (auto* path : {&cell.ivyPathData, &cell.candiesPathData, &cell.ufoPathData, &cell.cowMachinePathData}) {
    if (!*path) continue;
    Remap((*path)->preGuid, map);
    Remap((*path)->nextGuid, map);
  }
  for (LevelBlockData& block : cell.blockDataList) RemapTiledGuids(block, map);
}

void RemapTiledGuids(LevelBlockData& block, const GuidMap& map) {
  for (auto& [name, value] : block.more) {
    if (name.ends_with("TiledGuid")) Remap(value, map);
  }
}

int CellBeside(const LevelScriptableData& level, int guid, int way) {
  constexpr int kRows[] = {0, 1, -1, 0, 0}, kCols[] = {0, 0, 0, -1, 1};
  // Row and column are checked apart, since guid + 1 at the right edge would be the first cell of
  // the next row.
  const int row = guid / level.maxCols + kRows[way], col = guid % level.maxCols + kCols[way];
  return row < 0 || col < 0 || row >= level.maxRows || col >= level.maxCols ? -1 : row * level.maxCols + col;
}

}  // namespace config
