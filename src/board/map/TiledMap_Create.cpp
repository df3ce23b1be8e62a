// How a level's board comes to stand.
#include <algorithm>
#include <stdexcept>

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/single/GrapeJuiceBlocker.h"
#include "board/conveyors/ConveyerManager.h"
#include "board/map/BoardRecord.h"
#include "board/map/LevelContext.h"
#include "board/map/StartingBoard.h"
#include "board/map/TiledMap.h"
#include "board/multiboard/BoardHandover.h"
#include "board/progress/LevelTargetCountHelper.h"
#include "board/view/TiledMapMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

using D = Direction;

// Throws before Build has touched anything, so a level that fails here leaves the board that
// stands as it is. Columns must equal MAX_COL because cell indices are split into row and column
// by that constant; cells beyond maxCols * maxRows are tolerated. At least one valid cell is
// needed, or InitBounds would keep its reversed starting limits.
void CheckPlayable(const config::LevelScriptableData& data) {
  const auto& cells = data.tiledData;
  if (data.maxCols != TiledMap::MAX_COL || data.maxRows < 1 ||
      cells.size() < size_t(data.maxCols * data.maxRows)) {
    throw std::invalid_argument("the board's size doesn't fit its cells");
  }
  if (std::none_of(cells.begin(), cells.end(), [](const auto& cell) { return cell.IsValidTiled(); })) {
    throw std::invalid_argument("the board has no cells");
  }
}

// What such a source brings is less work for the player.
void NoteSources(const TiledMap& map) {
  // The flags are only ever raised here, so one that is already set stays set even if no such
  // blocker stands on the board.
  for (const Blocker* blocker : map.AllBlockers()) {
    Obstacles().IsHaveGrapeJuiceMachine |= HoldsTarget(blocker->Id(), BlockerID::grape_juice_id);
    Obstacles().IsHavePenguinSnowHouse |= IsPenguinSnowHouse(blocker->Id());
  }
}

}  // namespace

void TiledMap::Create(const BoardRecord* saved) {
  // The targets are counted after Build, when the pieces and blockers are in place.
  Build(saved, nullptr);
  TargetCount().ComputeTotalTargetOnCreateMap();
}
void TiledMap::CreateFrom(BoardHandover& before) {
  Build(nullptr, &before);
  TargetCount().ComputeTotalTargetOnCreateMap();
}

// What the level has to give out, and where it is thrown first.
void TiledMap::TakeStocks(const BoardRecord* saved) {
  const config::LevelScriptableData& data = *Level().CurrentLevelScriptableData;
  if (!saved) {
    FillStocks();
    SquareTargetTiledLst = data.squareTargetList;
    Level().CoffeeMakerFirstTargetList = data.CoffeeMakerFirstTargetList;
    return;
  }
  Obstacles() = *saved;
  // Has to follow the assignment above, which would otherwise bring the recorded count back.
  Obstacles().DragonFlyingCount = 0;
  SquareTargetTiledLst = saved->SquareTargetList;
  Level().CoffeeMakerFirstTargetList = saved->CoffeeMakerFirstTargetList;
  m_preSpawnQueues = saved->PreSpawnQueues;
}

// Three ways lead through here: a new level (both null), a recorded board (`saved`) and a board
// taken over from an earlier one (`before`). They share the cells, blockers and gravity links and
// part at the end: only a new level has its matches and moves arranged, since the other two must
// keep the pieces they came with.
void TiledMap::Build(const BoardRecord* saved, BoardHandover* before) {
  const config::LevelScriptableData& data = *Level().CurrentLevelScriptableData;
  CheckPlayable(data);
  OnQuit();
  m_isDestroyed = false;
  TakeStocks(saved);
  // With an unchanged number of rows the cells and their neighbour links are kept, and
  // RefreshCells only gives them new contents.
  if (m_maxRow != data.maxRows) ResizeGrid(data.maxRows);
  InitBounds();
  PlaceBoard();
  RefreshCells(saved ? &saved->TiledDataList : before ? &before->RetainedTileds : nullptr);
  if (m_mono) m_mono->Show(*this);

  for (auto& tiled : m_tiledArray) {
    tiled->GenerateBorder();
    tiled->GenerateBlocker();
  }
  // Comes before LinkGravity, which fills only links that are still negative and so leaves the
  // teleport links of ordinary cells alone.
  SetupTeleports();
  // A second pass, so that every cell has its own border and blocker before those that span
  // several cells are made.
  for (auto& tiled : m_tiledArray) {
    if (tiled->IsValidTiled()) tiled->GenerateMultiTiledBlocker();
  }
  if (!saved) LayGrapeJuice(before ? before->RetainedTileds : std::vector<RecordTiledData>());
  // Cells that hold a movable piece before any is handed over or drawn. Collected later, the list
  // would also take in the drawn pieces, and StartingBoard could not tell them apart.
  std::vector<Tiled*> arranged;
  for (auto& tiled : m_tiledArray) {
    if (tiled->CanMoveBlocker) arranged.push_back(tiled.get());
  }
  if (before) before->Pieces.ApplyTo(*this);
  GenerateCanMoveBlockers();
  for (auto& tiled : m_tiledArray) LinkGravity(*tiled);
  // Each direction is a chain of its own, and both must be free of loops; cutting one doesn't
  // touch the other.
  BreakGravityLoops(&Tiled::PrevTiledGuid);
  BreakGravityLoops(&Tiled::NextTiledGuid);

  for (auto& tiled : m_tiledArray) tiled->RefreshDisplay();
  TellBlockers(&Blocker::OnBoardBuilt);
  NoteSources(*this);
  ConveyerManager::Instance().InitLevelConveyerList();
  m_spawner.Init(data.dropDataList, data.DropColorDataList);
  if (saved) {
    // What fell there decided it: it can't be seen in the board.
    for (size_t i = 0; i < std::min(m_tiledArray.size(), saved->TiledDataList.size()); ++i) {
      m_tiledArray[i]->ForbidFindEnterPoint = saved->TiledDataList[i].ForbidFindEnterPoint;
    }
    return m_spawner.Restore(saved->DropDataList);
  }
  if (before) return;  // what lies ready goes off once the player sees it
  // The valid match is set up first, and the planned matches are dealt with on the board that
  // results.
  if (!data.checkFalling) {
    CreateMapSetValidMatch();
    StartingBoard(*this).KeepPlannedMatches(arranged);
  }
  const bool isSteered = data.randomSeed == 0 && Level().LevelType() != config::MainLevelType::CoinLevel &&
                         Level().Steering().IsCheckRegenCompPos();
  if (isSteered && !GetCanMatchSpecialBlocker()) StartingBoard(*this).CheckRegenCompPos(arranged);
}

void TiledMap::ResizeGrid(int rows) {
  m_maxRow = rows;
  m_tiledArray.clear();
  m_enterTiledArray.clear();
  // The index doubles as the cell's guid and runs row by row: index MAX_COL + 2 is row 1, column
  // 2. Rows count downwards, which is why Down is +1 below.
  for (int i = 0; i < TiledCount(); ++i) {
    m_tiledArray.push_back(std::make_unique<Tiled>(*this, i / MAX_COL, i % MAX_COL, i));
  }
  m_enterTiledArray.resize(m_tiledArray.size());
  constexpr struct {
    D way;
    int row, col;
  } kWays[] = {{D::Down, 1, 0},      {D::Up, -1, 0},      {D::Left, 0, -1},     {D::Right, 0, 1},
               {D::LeftDown, 1, -1}, {D::LeftUp, -1, -1}, {D::RightDown, 1, 1}, {D::RightUp, -1, 1}};
  // Needs a loop of its own, because a cell's right and lower neighbours don't exist yet while the
  // grid is being filled.
  for (auto& tiled : m_tiledArray) {
    for (const auto& to : kWays) {
      tiled->m_neighbors[size_t(to.way)] = GetTiled(tiled->Row() + to.row, tiled->Col() + to.col);
    }
  }
}

void TiledMap::InitBounds() {
  const auto& cells = Level().CurrentLevelScriptableData->tiledData;
  // The limits start reversed, so the first valid cell sets all four. With valid cells in rows 2
  // to 7, m_topRow ends as 2 and m_bottomRow as 7.
  m_topRow = m_maxRow;
  m_leftCol = MAX_COL;
  m_bottomRow = m_rightCol = 0;
  for (int i = 0; i < TiledCount(); ++i) {
    if (!cells[size_t(i)].IsValidTiled()) continue;
    m_topRow = std::min(m_topRow, i / MAX_COL);
    m_bottomRow = std::max(m_bottomRow, i / MAX_COL);
    m_leftCol = std::min(m_leftCol, i % MAX_COL);
    m_rightCol = std::max(m_rightCol, i % MAX_COL);
  }
}

// In the middle of the screen, a little lower where the last row is free. The level may adapt the height.
void TiledMap::PlaceBoard() {
  const float raise = m_bottomRow == m_maxRow - 1 ? 0 : 0.2f;
  // The first term shifts by half a cell for each row by which the used area is off centre: with 9
  // rows and cells in rows 2 to 8 it is (2 + 8 - 9 + 1) / 2 = 1 cell height. The second divides as
  // integers, so 10 rows give 4, not 4.5.
  const float middle = float(m_topRow + m_bottomRow - m_maxRow + 1) * Tiled::HEIGHT / 2 +
                       float((m_maxRow - 1) / 2) * Tiled::HEIGHT;
  m_position = {float(MAX_COL - 1 - m_leftCol - m_rightCol) * Tiled::WIDTH / 2 -
                    float((MAX_COL - 1) / 2) * Tiled::WIDTH,
                middle - Tiled::HEIGHT / 2 - 0.15f + raise};
}

void TiledMap::RefreshCells(const std::vector<RecordTiledData>* saved) {
  const auto& records = Level().CurrentLevelScriptableData->tiledData;
  // A copy, because the records of restored cells are altered below and the level's own data must
  // stay as it is. Without a record the copy is emptied.
  m_savedCells = saved ? records : std::vector<config::LevelTiledData>();
  for (auto& tiled : m_tiledArray) {
    const size_t guid = size_t(tiled->Guid());
    const RecordTiledData* left = saved && guid < saved->size() ? &(*saved)[guid] : nullptr;
    // A cell that the record doesn't reach, or holds as None, is set up from the level's data
    // instead.
    if (!left || left->TiledType == config::TiledType::None) {
      tiled->Refresh(records[guid]);
      continue;
    }
    config::LevelTiledData& cell = m_savedCells[guid];
    if (cell.IsValidTiled()) cell.type = config::TiledType::Empty;  // nothing is drawn by lot
    cell.blockDataList = left->RecordBlockerDataList;
    cell.borderDataList = left->RecordBorderDataList;
    tiled->Refresh(cell);
    tiled->m_isSaved = true;
  }
  // Entry points come from the level's records, not from the altered copies. m_enterTiledArray
  // owns the entries and reuses them until the grid is resized; the cell and m_entryTiledList only
  // point to them.
  for (auto& tiled : m_tiledArray) {
    const auto& record = records[size_t(tiled->Guid())];
    if (!record.IsValidTiled() || !record.IsEnterPoint) continue;
    auto& entry = m_enterTiledArray[size_t(tiled->Guid())];
    if (!entry) entry = std::make_unique<EntryTiled>(*this, *tiled);
    entry->Refresh(record);
    tiled->EnterPoint = entry.get();
    m_entryTiledList.push_back(entry.get());
  }
}

void TiledMap::SetupTeleports() {
  for (auto& in : m_tiledArray) {
    if (!in->IsTeleportIn()) continue;
    // The first exit in grid order with the same number wins. An entrance without one gets no link
    // here.
    auto out = std::find_if(m_tiledArray.begin(), m_tiledArray.end(), [&](const auto& tiled) {
      return tiled->IsTeleportOut() && tiled->TiledTableData().teleportOut == in->TiledTableData().teleportIn;
    });
    if (out == m_tiledArray.end()) continue;
    in->NextTiledGuid = (*out)->Guid();
    (*out)->PrevTiledGuid = in->Guid();
  }
}

// Two cells in a row, a gap, and the piece that fills it from below.
bool TiledMap::GetIsCanMove3X2Square(int row, int col) const {
  // `canSwitch` is asked only of the gap and the piece below it, the two that change places. For
  // row 3, column 2 these are (3, 3) and (4, 3), while (3, 2) and (3, 4) need only be cells still
  // to be filled.
  auto needs = [&](int r, int c, bool canSwitch) {
    const Tiled* tiled = GetTiled(r, c);
    return tiled && tiled->IsValidTiled() &&
           (canSwitch ? tiled->IsTiledNeedGenAndCanSwitch() : tiled->IsNeedGen());
  };
  return needs(row, col, false) && needs(row, col + 2, false) && needs(row + 1, col + 1, true) &&
         needs(row, col + 1, true);
}

// Pieces drawn by lot make no match, and at the first place that allows it one possible move.
void TiledMap::GenerateCanMoveBlockers() {
  bool hasMove = false;
  for (auto& tiled : m_tiledArray) {
    if (!tiled->IsValidTiled()) continue;
    const int row = tiled->Row(), col = tiled->Col();
    // Asked before this cell gets its piece, since the test wants it still to be filled.
    const bool canPlace = !hasMove && GetIsCanMove3X2Square(row, col);
    tiled->GenerateCanMoveBlocker();
    if (!canPlace) continue;
    const int color = tiled->CanMoveBlocker->Color();
    // The colour drawn here must not complete a match at either of the other two places. If it
    // would, the search goes on with the next cell.
    if (GetMatchNumAround(row, col + 2, color, true) > 1 ||
        GetMatchNumAround(row + 1, col + 1, color, true) > 1)
      continue;
    GetTiled(row, col + 2)->GenerateCanMoveBlocker(color);
    GetTiled(row + 1, col + 1)->GenerateCanMoveBlocker(color);
    hasMove = true;
  }
}

void TiledMap::LinkGravity(Tiled& tiled) {
  if (!tiled.IsValidTiled()) return;
  auto valid = [&](int guid) {
    const Tiled* other = GetTiledByGUID(guid);
    return other && other->IsValidTiled() ? guid : -1;
  };
  // A cell with directions of its own takes both links from its record, replacing any set before;
  // guids that lead to no valid cell become -1. Only a missing next cell is made up for, by the
  // neighbour below as the cell itself is turned.
  if (const auto& turned = tiled.TiledTableData().moveDirectionData) {
    tiled.NextTiledGuid = valid(turned->nextTiledGUID);
    const Tiled* below = tiled.LocalNeighbor(D::Down);
    if (tiled.NextTiledGuid < 0 && below) tiled.NextTiledGuid = below->Guid();
    tiled.PrevTiledGuid = valid(turned->preTiledGUID);
    return;
  }
  Tiled* below = tiled.GetNeighborBottom();
  // Nothing falls straight down out of a teleport entrance or into an exit, as their links lead to
  // each other.
  if (tiled.IsTeleportIn() || tiled.FallingDir() != D::Down || !below || !below->IsValidTiled() ||
      below->IsTeleportOut()) {
    return;
  }
  // Only open links are filled, each side on its own, so a link from a teleport or a turned cell
  // stays.
  if (tiled.NextTiledGuid < 0) tiled.NextTiledGuid = below->Guid();
  if (below->PrevTiledGuid < 0) below->PrevTiledGuid = tiled.Guid();
}

// Pieces that fall in a circle would never come to rest. Two cells that feed each other are parted for good;
// a longer circle is cut open.
void TiledMap::BreakGravityLoops(int Tiled::*link) {
  // Also catches a cell linked to itself.
  for (auto& tiled : m_tiledArray) {
    Tiled* other = GetTiledByGUID((*tiled).*link);
    if (other && other->*link == tiled->Guid()) (*tiled).*link = other->*link = -1;
  }
  for (auto& tiled : m_tiledArray) {
    const Tiled* cell = tiled.get();
    // The bound ends a walk that runs into a circle the starting cell isn't part of. For 5 → 6 → 7
    // → 5 the walk from 5 returns to 5 and clears its link; those from 6 and 7 then run out at 5,
    // so only one link is lost.
    for (int i = 0; i < TiledCount() && cell; ++i) {
      cell = GetTiledByGUID(cell->*link);
      if (cell == tiled.get()) (*tiled).*link = -1;
    }
  }
}

void TiledMap::CreateMapSetValidMatch() {
  // A board that has a possible move and no ready match is left as drawn.
  if (IfHasPossibleSwitches() && !IfHasThreeMatches(false)) return;
  // ArrangeShuffleTileds works with positions in this list, so it must be complete before the call
  // and keep its order. Special blocks are left out and so are never moved by it.
  m_canSwitchTiledList.clear();
  for (auto& tiled : m_tiledArray) {
    if (CheckIsValidShuffleTiled(*tiled) &&
        tiled->CanMoveBlocker->GetBlockType() != BlockType::SpecialBlock) {
      m_canSwitchTiledList.push_back(tiled.get());
    }
  }
  // `true` lets it first look for a move around a piece that matches but can't be switched, before
  // it tries plain lines.
  ArrangeShuffleTileds(true);
}

}  // namespace board
