/*
 * Chooses a cell for each piece that is to be put on the board, by one of four plans. Find sets up
 * a fresh object, reserves the kept cells and returns what the plan has entered in m_found, keyed
 * by the piece's index. CellRanking knows which cells are free or matter to a match, while
 * m_penalties adds how near a cell is to other special pieces. A cell that is given out must be
 * taken in the ranking as well, or it could be given out again.
 */
#include "boosters/placement/PlacementPlans.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace boosters {

using board::Direction;
using board::Tiled;

static Tiled* Draw(const std::vector<Tiled*>& cells) {
  return cells.empty() ? nullptr : cells[size_t(board::Level().RandomRange(0, int(cells.size())))];
}

PlacementPlans::Cells PlacementPlans::Find(PlanType plan, const std::vector<PieceKind>& pieces,
                                           const std::vector<Tiled*>& kept) {
  PlacementPlans plans(pieces);
  // Must come before the plan runs. Kept cells are only barred; they do not appear in the result.
  for (Tiled* tiled : kept) plans.m_ranking.Take(*tiled);
  switch (plan) {
    case PlanType::PlanA:
      plans.PlanA();
      break;
    case PlanType::PlanB:
      plans.PlanB();
      break;
    case PlanType::PlanC:
      plans.PlanC();
      break;
    case PlanType::PlanD:
      plans.PlanD();
      break;
    case PlanType::None:
      break;
  }
  return plans.m_found;
}

void PlacementPlans::Place(size_t piece, Tiled* tiled) {
  // A piece for which no cell is left is simply missing from the result.
  if (!tiled) return;
  m_found[piece] = tiled;
  m_alreadyBoostList.push_back(tiled);
}

template <class F>
void PlacementPlans::ForEach(PieceKind kind, F place) {
  // Goes by index, so a plan can place the kinds in its own order and each cell still belongs to
  // the right piece.
  for (size_t i = 0; i < m_pieces.size(); ++i) {
    if (m_pieces[i] == kind) place(i);
  }
}

std::vector<Tiled*> PlacementPlans::SpecialCells() const {
  return board::Level().Map().GetAllBlockByType(board::BlockType::SpecialBlock);
}

// ---------------------------------------------------------------- C: where it does the least harm

void PlacementPlans::PlanC() {
  for (size_t i = 0; i < m_pieces.size(); ++i) Place(i, m_ranking.Take());
}

// ---------------------------------------------------------------- A and B: far apart

void PlacementPlans::PlanA() {
  // Only cells that a lollipop needs are spared, which leaves more of them to choose from for the
  // distance.
  m_ranking.SetOnlySameColor(true);
  ResetPenalties();
  for (const Tiled* special : SpecialCells()) SetPlanAPriority(*special);
  // Each placed piece makes the cells around it worse for the next, so the earlier kinds have the
  // freer choice.
  for (PieceKind kind : {PieceKind::SameColor, PieceKind::Line, PieceKind::Area, PieceKind::Square}) {
    PlaceApart(kind);
  }
}

// Bombs keep away from lines only, and squares lie anywhere.
void PlacementPlans::PlanB() {
  m_ranking.SetOnlySameColor(true);
  ResetPenalties();
  for (const Tiled* special : SpecialCells()) SetPlanAPriority(*special);
  PlaceApart(PieceKind::SameColor);
  PlaceApart(PieceKind::Line);

  // Starts over to drop the penalties that lollipops and other special pieces left behind. Only
  // lines count from here, those on the board and those just placed.
  ResetPenalties();
  for (const Tiled* special : SpecialCells()) {
    const int id = special->CanMoveBlocker->Id();
    if (id == board::BlockerID::horizontal || id == board::BlockerID::vertical) SetPlanAPriority(*special);
  }
  for (const auto& [piece, tiled] : m_found) {
    if (m_pieces[piece] == PieceKind::Line) SetPlanAPriority(*tiled);
  }
  PlaceApart(PieceKind::Area);
  // From here on every match counts again, so squares go first where no swap makes one.
  m_ranking.SetOnlySameColor(false);
  ForEach(PieceKind::Square, [this](size_t i) { Place(i, m_ranking.Take()); });
}

void PlacementPlans::ResetPenalties() {
  m_penalties.clear();
  for (const Tiled* tiled : m_ranking.CellsWithoutMatch()) m_penalties[tiled] = 0;
}

void PlacementPlans::PlaceApart(PieceKind kind) {
  ForEach(kind, [this](size_t i) {
    Tiled* tiled = GetNeedPosByPlanA();
    // The cell drawn by penalty still has to be marked as taken, while Take() without an argument
    // marks its own. That one steps in when no cell without a match is left.
    if (tiled) {
      m_ranking.Take(*tiled);
    } else {
      tiled = m_ranking.Take();
    }
    if (!tiled) return;
    Place(i, tiled);
    m_penalties.erase(tiled);
    // The new piece now counts like those already on the board, so the next one keeps away from it
    // too.
    SetPlanAPriority(*tiled);
  });
}

// The special piece's column and those beside it are worse, and worst the cells that touch it.
void PlacementPlans::SetPlanAPriority(const Tiled& special) {
  for (auto& [tiled, penalty] : m_penalties) {
    const int columns = std::abs(tiled->Col() - special.Col()), rows = std::abs(tiled->Row() - special.Row());
    if (columns > 1) continue;
    const bool touches = rows + columns == 1, isSlant = rows == 1 && columns == 1;
    // For a special piece at row 4, column 3, the cell at row 4, column 4 gets 3, row 5, column 4
    // gets 2 and row 8, column 3 gets 1; column 5 is untouched. With several special pieces the
    // worst value holds.
    penalty = std::max(penalty, touches ? 3 : isSlant ? 2 : 1);
  }
}

Tiled* PlacementPlans::GetNeedPosByPlanA() const {
  // One above the worst penalty. With no candidates the list below stays empty and Draw gives
  // null.
  int lowest = 4;
  for (const auto& [tiled, penalty] : m_penalties) lowest = std::min(lowest, penalty);
  std::vector<Tiled*> cells;
  for (const auto& tiled : board::Level().Map().TiledArray()) {  // in an order that every run has
    const auto penalty = m_penalties.find(tiled.get());
    if (penalty != m_penalties.end() && penalty->second == lowest) cells.push_back(tiled.get());
  }
  return Draw(cells);
}

// ---------------------------------------------------------------- D: one beside a special piece

void PlacementPlans::PlanD() {
  // Place appends to this list, so the lines and squares set first can be the neighbour as well as
  // the pieces that were there before.
  m_alreadyBoostList = SpecialCells();
  for (PieceKind kind : {PieceKind::Line, PieceKind::Square}) {
    ForEach(kind, [this](size_t i) { Place(i, m_ranking.Take()); });
  }
  bool isNearDue = true;
  for (PieceKind kind : {PieceKind::SameColor, PieceKind::Area}) {
    ForEach(kind, [&](size_t i) {
      Tiled* near = isNearDue ? GetBoostNearPosByPlanD() : nullptr;
      // Cleared only on success: if the first piece finds no free cell beside a special one, the
      // next piece tries again.
      if (near) isNearDue = false;
      Place(i, near ? near : m_ranking.Take());
    });
  }
}

Tiled* PlacementPlans::GetBoostNearPosByPlanD() {
  const std::vector<Tiled*> free = m_ranking.FreeCells();
  std::vector<Tiled*> specials = m_alreadyBoostList;
  while (Tiled* special = Draw(specials)) {
    for (Direction way : {Direction::Up, Direction::Left, Direction::Down, Direction::Right}) {
      Tiled* near = special->Neighbor(way);
      // This also passes over a side where the board has no cell.
      if (std::find(free.begin(), free.end(), near) == free.end()) continue;
      m_ranking.Take(*near);
      return near;
    }
    // All four sides were in vain, so this one is not drawn again. The list shrinks with each
    // round until Draw gives null.
    std::erase(specials, special);
  }
  return nullptr;
}

}  // namespace boosters
