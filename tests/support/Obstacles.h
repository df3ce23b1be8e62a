#pragma once
// For tests of obstacles: hits without a match, given as the board and its effects give them.
//
//   Hit(game.At(2, 3));                                an effect reaches this cell
//   CrushBeside(game.At(2, 3), BlockerID::baseredid);  a red piece is crushed beside it
#include "board/blockers/core/Blocker.h"
#include "board/cells/Tiled.h"
#include "config/ContentSource.h"
#include "config/TableFormat.h"
#include "support/BoardGame.h"

namespace tests {

// What a hit on the cell reaches first takes one.
inline void Hit(board::Tiled& tiled) {
  static int guid = 0;
  board::Blocker* first = tiled.MatchBlocker();
  ASSERT_NE(first, nullptr);
  if (first->IsMultiTiledCom() && (!first->CanMatch() || !first->CheckCanAddDestroy(++guid))) return;
  first->DecrHP();
  tiled.DestroyBlocker(first->Id(), false, false);
}

// A piece of this colour is crushed beside the cell.
inline void CrushBeside(board::Tiled& tiled, int color) {
  static int match = 0;
  board::Tiled* beside = nullptr;
  for (auto way :
       {board::Direction::Left, board::Direction::Right, board::Direction::Up, board::Direction::Down}) {
    board::Tiled* neighbour = tiled.Neighbor(way);
    if (neighbour && neighbour->CanMoveBlocker && neighbour->CanMoveBlocker->IsBaseBlocker())
      beside = neighbour;
  }
  ASSERT_NE(beside, nullptr);
  board::Blocker* piece = beside->UpdateToSpecial(
      color, {.playRebound = false, .needTarget = false, .isShowDes = false, .needFalling = false});
  piece->MatchGuid = ++match;
  tiled.TriggerAroundDestroyBlocker(piece, board::EffectType::BaseCrush);
  level::LevelManager::Instance().Map().ResetDestroyedTiledList();
}

// For kinds that have no row of their own yet.
inline void AddBlockRow(int id, const std::string& row) {
  if (board::GetBlockData(id)) return;
  config::TableList tables;
  tables.Add("BlockTable", config::GameTable::BlockTableAsset);
  std::string rows = ReadContent("tables/BlockTable.json");
  rows.insert(rows.rfind(']'), ", " + row);
  tables.Main()[0].load(tables.Main()[0].table, config::EncodeContent("tables/BlockTable.json", rows).bytes);
}

}  // namespace tests
