/*
 * Lays the obstacles of the block table out on pages and builds one page as a level. AllStages
 * gives them in order, SizeOf tells how much room one needs, and MakeObstacleSheet moves a cursor
 * over them, to the right and then down. The walk covers all pages even if a late one is wanted,
 * since only it tells where a page begins; Place writes into the level on the wanted page alone.
 */
#include "level/ObstacleSheet.h"

#include <algorithm>
#include <map>

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/ChainBlocker.h"
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/cells/Direction.h"

namespace level {
namespace {

using namespace board;
using config::LevelScriptableData;

constexpr int kLineLength = 3;  // cells of those whose length is the level's affair

struct Size {
  int rows = 1, cols = 1;
};

// The size is known to the obstacle itself, so one is made for the asking and given back once it
// has been read, not before.
Size SizeOf(const BlockScriptableData& row) {
  if (!row.isMultiTiled()) return {};
  Blocker* blocker = BlockerManager::Instance().CreateFactory(row.id(), -1);
  const auto* large = dynamic_cast<const MultiTiledBlocker*>(blocker);
  const bool isLine = dynamic_cast<const ChainBlocker*>(blocker) != nullptr;
  const Size size = isLine ? Size{1, kLineLength} : large ? Size{large->AreaRow(), large->AreaCol()} : Size();
  BlockerManager::Instance().PushBlocker(blocker);
  return size;
}

// Obstacles by the last of their stages, each from the strongest stage on.
std::vector<const BlockScriptableData*> AllStages() {
  // The map orders the kinds by root id. Stages of equal HP keep the order of the table; HP 1, 3,
  // 2 come out as 3, 2, 1.
  std::map<int, std::vector<const BlockScriptableData*>> kinds;
  for (const BlockTableData& data : config::GameTable::BlockTableAsset.Rows()) {
    const BlockScriptableData* row = GetBlockData(data.ID);
    const bool isPiece = row->type() == BlockType::BaseBlock || row->type() == BlockType::SpecialBlock;
    const bool isBorder = row->layer() == BlockLayer::LeftBorder || row->layer() == BlockLayer::TopBorder;
    if (!isPiece && !isBorder) kinds[RootBlockId(data.ID)].push_back(row);
  }
  std::vector<const BlockScriptableData*> stages;
  for (auto& [root, rows] : kinds) {
    std::stable_sort(rows.begin(), rows.end(),
                     [](const auto* a, const auto* b) { return a->data.HP > b->data.HP; });
    stages.insert(stages.end(), rows.begin(), rows.end());
  }
  return stages;
}

void Place(LevelScriptableData& level, const BlockScriptableData& row, const Size& size, int top, int left) {
  for (int i = 0; i < size.rows * size.cols; ++i)
    level.GetTiled(top + i / size.cols, left + i % size.cols).type = config::TiledType::Empty;
  // What falls as one over two cells stands in the lower one.
  const bool isTall = row.isMultiTiled() && row.type() == BlockType::DyncmicBlock;
  // With nine columns, a falling one of two rows at top 3, left 4 gets (3 + 2 - 1) * 9 + 4 = 40;
  // one that stays gets its upper left cell, 31.
  const int guid = (isTall ? top + size.rows - 1 : top) * level.maxCols + left;
  config::LevelTiledData& cell = level.GetTiled(guid);
  const bool isAroundPiece = row.layer() != BlockLayer::Middle;
  if (isAroundPiece) cell.blockDataList.push_back({int(BlockerID::baseredid)});
  cell.blockDataList.push_back({row.id()});
  // Goes into all three lists whatever the kind; to the right, as SizeOf gives a line one row.
  const config::SawmillAndRomanBlockData line{kLineLength, int(Direction::Right), guid};
  for (auto* list : {&level.SawmillList, &level.RomanColumnList, &level.BreadDogList}) list->push_back(line);
}

}  // namespace

LevelScriptableData MakeObstacleSheet(int page) {
  LevelScriptableData level;
  level.limit = 99;
  level.checkFalling = true;  // no match is arranged
  level.ColorLimitList = {8, 9, 10, 11, 12};
  level.targetList.push_back({BlockerID::baseredid, 99});
  for (config::LevelTiledData& cell : level.tiledData) cell.type = config::TiledType::None;
  int top = 0, left = 0, height = 0, current = 1;
  for (const BlockScriptableData* row : AllStages()) {
    const Size size = SizeOf(*row);
    if (left + size.cols > level.maxCols) top += std::exchange(height, 0), left = 0;
    // The last row stays free for the special piece below: with nine rows, two rows at top 6 still
    // fit (8 < 9), at top 7 they open a new page.
    if (top + size.rows >= level.maxRows) top = left = height = 0, ++current;
    if (current == page) Place(level, *row, size, top, left);
    left += size.cols;
    height = std::max(height, size.rows);
  }
  // With a special piece in the last row there is always a move: else the level would end.
  const bool isEmpty = current < page;
  if (!isEmpty) {
    config::LevelTiledData& corner = level.GetTiled(level.maxRows - 1, 0);
    corner.type = config::TiledType::Normal;
    corner.blockDataList.push_back({BlockerID::horizontal});
  }
  return level;
}

}  // namespace level
