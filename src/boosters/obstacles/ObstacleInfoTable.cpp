/*
 * Finds the explaining row by the block's own ObstacleInfoID if that is above zero, and else by
 * its root block id, which also serves a block without data.
 */
#include "boosters/obstacles/ObstacleInfoTable.h"

#include "board/blockers/core/BlockTable.h"

namespace boosters {

const ObstacleInfoTableData* FindObstacleInfo(int blockId) {
  const board::BlockScriptableData* block = board::GetBlockData(blockId);
  const int info = block ? block->data.ObstacleInfoID : 0;
  return config::GameTable::ObstacleInfoTableAsset.Lookup(info > 0 ? info : board::RootBlockId(blockId));
}

}  // namespace boosters
