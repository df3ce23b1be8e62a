// Who may come from where: the rules of arrival, asked of the cell that would receive the piece.
#include <algorithm>

#include "board/cells/Tiled.h"
#include "board/falling/FallingManager.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelTiledData.h"

namespace board {
namespace {

using D = Direction;

// Rows count downwards, so a smaller row is Up. Cells that share neither row nor column give None,
// which is how a diagonal pair drops out of the straight rule.
D StraightWay(const Tiled& from, const Tiled& to) {
  if (from.Row() == to.Row()) return to.Col() < from.Col() ? D::Left : D::Right;
  if (from.Col() == to.Col()) return to.Row() < from.Row() ? D::Up : D::Down;
  return D::None;
}

// Holds only for cells exactly one step apart both ways, which the caller checks first; an equal
// row or column would pass here for up or left.
D SlantWay(const Tiled& from, const Tiled& to) {
  if (to.Col() > from.Col()) return to.Row() > from.Row() ? D::RightDown : D::RightUp;
  return to.Row() > from.Row() ? D::LeftDown : D::LeftUp;
}

// The two straight ways that make up a diagonal one.
bool FallsAlong(const Tiled& cell, D slant) {
  D fall = cell.FallingDir();
  switch (slant) {
    case D::LeftDown:
      return fall == D::Left || fall == D::Down;
    case D::LeftUp:
      return fall == D::Left || fall == D::Up;
    case D::RightDown:
      return fall == D::Right || fall == D::Down;
    default:
      return fall == D::Right || fall == D::Up;
  }
}

// Whether the edge between two cells side by side is walled.
bool Wall(const Tiled* a, const Tiled* b) {
  // A cell missing at the edge of the board counts as no wall. Walls are kept by the right or the
  // lower cell of a pair: between columns 4 and 5 of a row, column 5 answers with its left side.
  if (!a || !b) return false;
  if (a->Row() == b->Row()) return (a->Col() > b->Col() ? a : b)->IsLeftWalled();
  return (a->Row() > b->Row() ? a : b)->IsTopWalled();
}

bool IsBlocked(const Tiled* cell) { return cell && cell->InValidOrOccupy(); }

// Inside a group of cells that fall another way, pieces never go to a smaller number.
bool IsAgainstGroupOrder(const Tiled& to, const Tiled& from) {
  // The order binds only cells of one group. From number 4 to 5 or to an equal number is allowed,
  // from 5 to 4 is refused, and without data on either side nothing is.
  const auto& a = to.TiledTableData().moveDirectionData;
  const auto& b = from.TiledTableData().moveDirectionData;
  return a && b && a->groupId == b->groupId && a->sortNumber < b->sortNumber;
}

}  // namespace

// A coarse test for CheckTriggerFall: it asks neither distance, walls nor falling direction.
// BlockerList is read in order, so a fitting catcher ahead of an occupying blocker lets the piece
// in, and one behind it is never reached.
bool Tiled::CanArrive(const Tiled* from) const {
  if (!m_valid || Marked() || CanMoveBlocker || IsFakePosByMovableMulti) return false;
  for (const Blocker* blocker : BlockerList) {
    if (blocker->IsCatcher() && !TopTopBlocker() && (!from || blocker->Catches(from->CanMoveBlocker)))
      return true;
    if (blocker->Occupy()) return false;
  }
  return true;
}

// `way` is the direction of travel. A cell knows its own top and left sides, so going down or
// right asks the receiver, going up or left the giver.
bool Tiled::IsWalledFrom(const Tiled& from, Direction way) const {
  switch (way) {
    case D::Down:
      return IsTopWalled();
    case D::Up:
      return from.IsTopWalled();
    case D::Left:
      return from.IsLeftWalled();
    case D::Right:
      return IsLeftWalled();
    default:
      return false;
  }
}

// The full test for one straight step or a teleport. It doesn't ask whether this cell already
// holds a piece in CanMoveBlocker, so callers that need it empty check that themselves. With
// checkMark false, marks on both cells are ignored.
bool Tiled::CheckCanArriveFromLineTiled(const Tiled* from, bool checkMark) {
  if (!m_valid || !from || (checkMark && (Marked() || from->Marked()))) return false;
  Blocker* catcher = nullptr;
  if (!BlockerList.empty()) {
    if (TopTopBlocker()) return false;
    Blocker* middle = MiddleBlocker();
    if (middle && middle->IsCatcher()) catcher = middle;
    if (!catcher && (Occupy() || HasForbidMove())) return false;
  }
  if (from->IsLocked() || from->InValidOrOccupy() || from->IsObstructionBlock) return false;
  if (IsMovableMulti(from->CanMoveBlocker) && !from->CanMoveBlocker->CheckCanFalling()) return false;
  if (IsAgainstGroupOrder(*this, *from)) return false;

  // Teleport ends needn't be neighbours, so this branch answers before the distance test. Leaving
  // Left or Up crosses a border of `from`, entering Right or Down one of this cell.
  if (from->IsTeleportIn()) {
    if (!IsTeleportOut() || from->TiledTableData().teleportIn != TiledTableData().teleportOut) return false;
    D out = from->FallingDir(), in = m_fallingDir;
    return !(out == D::Left && from->IsLeftWalled()) && !(out == D::Up && from->IsTopWalled()) &&
           !(in == D::Right && IsLeftWalled()) && !(in == D::Down && IsTopWalled());
  }
  if (std::abs(m_row - from->m_row) > 1 || std::abs(m_col - from->m_col) > 1) return false;
  D way = StraightWay(*from, *this);
  // Only the giver's falling direction has to match; the receiver may itself fall another way,
  // which is how a stream turns a corner.
  if (way != from->FallingDir() || IsWalledFrom(*from, way)) return false;
  if (!catcher) return !IsTeleportOut();
  if (!catcher->Catches(from->CanMoveBlocker)) return false;
  // Assigns and answers true at once: asking about a piece that will be caught already sets the
  // flag on this cell.
  return TempStopFalling = true;
}

// Stricter than the straight test: marks count here in every case. From row 2, column 3 to row 3,
// column 4 the way is RightDown, so both cells must fall Right or Down.
bool Tiled::CheckCanArriveFromSlantTiled(Tiled* from) {
  if (Marked() || IsLocked() || InValidOrOccupy()) return false;
  if (!from || from->Marked() || from->IsLocked() || from->InValidOrOccupy()) return false;
  if (IsAgainstGroupOrder(*this, *from)) return false;
  if (std::abs(m_row - from->m_row) != 1 || std::abs(m_col - from->m_col) != 1) return false;
  D way = SlantWay(*from, *this);
  if (!FallsAlong(*this, way) || !FallsAlong(*from, way) || IsSlantStoppedByWalls(*from, way)) return false;
  if (IsMovableMulti(from->CanMoveBlocker)) return false;
  auto stillFalls = [](const Tiled* cell) {
    return cell && IsMovableMulti(cell->CanMoveBlocker) && !cell->CanMoveBlocker->IsEndFall();
  };
  return !stillFalls(this) && !stillFalls(GetNeighborBottom());
}

// A slanting step passes two corner cells: `first` is where a straight start would lead, `second` the other.
bool Tiled::IsSlantStoppedByWalls(const Tiled& from, Direction d) const {
  // The corners are taken as neighbours of the receiver. Going RightDown from row 2, column 3 to
  // row 3, column 4, they are (2,4) above it and (3,3) to its left; a cell falling Down has (3,3)
  // as `first`, one falling Right has (2,4).
  const Tiled* vertical = d == D::RightDown || d == D::LeftDown ? GetNeighborTop() : GetNeighborBottom();
  const Tiled* horizontal = d == D::RightDown || d == D::RightUp ? GetNeighborLeft() : GetNeighborRight();
  bool sideways = m_fallingDir == (d == D::RightDown || d == D::RightUp ? D::Right : D::Left);
  const Tiled* first = sideways ? vertical : horizontal;
  const Tiled* second = sideways ? horizontal : vertical;

  if (Wall(&from, first)) return true;
  bool otherWall = Wall(second, this) || Wall(&from, second);
  // Two blocked corners alone don't stop the step; at least one wall must be involved. RightUp is
  // judged apart below, where the border between `first` and this cell is enough by itself.
  if (d != D::RightUp) {
    return ((Wall(first, this) || IsBlocked(first)) && otherWall) || (Wall(first, this) && IsBlocked(second));
  }
  if (sideways ? first && first->m_topBorder : m_leftBorder) return true;
  return (Wall(first, this) && (otherWall || IsBlocked(second))) || (Wall(second, this) && IsBlocked(first));
}

// Deals the candidates out in turn. With A, B, C and A last, A is erased and `next` points to its
// old place, now B's. After C the index runs past the end and starts again at A. Since the list
// may be shortened, callers refill it for a new round.
Tiled* Tiled::Turn::Take() {
  if (candidates.size() > 1) {
    auto at = std::find(candidates.begin(), candidates.end(), last);
    if (at != candidates.end()) {
      next = size_t(at - candidates.begin());
      candidates.erase(at);
    }
    if (next >= candidates.size()) next = 0;
    last = candidates[next++];
  } else {
    last = candidates.empty() ? nullptr : candidates.front();
  }
  return const_cast<Tiled*>(last);
}

// Refills the list but leaves `last` and `next` alone, so the turn carries over between calls. The
// neighbour on the Down side is never asked.
void Tiled::CheckLocalNeighbors() {
  m_straight.candidates.clear();
  for (D d : {D::Up, D::Right, D::Left}) {
    Tiled* from = LocalNeighbor(d);
    if (from && from->CanMoveBlocker && CheckCanArriveFromLineTiled(from, true))
      m_straight.candidates.push_back(from);
  }
}

Tiled* Tiled::OnGetPrevTiledAround() {
  CheckLocalNeighbors();
  return m_straight.Take();
}

void Tiled::OfferSlant(Tiled* from) {
  if (!from || !from->CanMoveBlocker || !from->CanMoveBlocker->IsCanSwitch()) return;
  if (!CheckCanArriveFromSlantTiled(from)) return;
  // A piece that could drop straight stays in its column. Marks are ignored in this test, so a
  // mark alone on the cell below doesn't send the piece sideways.
  Tiled* below = from->LocalNeighbor(D::Down);
  bool fallsStraight = below && !below->CanMoveBlocker && !below->InValidOrOccupy() && !below->IsLocked() &&
                       below->CheckCanArriveFromLineTiled(from, false);
  if (!fallsStraight) m_slant.candidates.push_back(from);
}

Tiled* Tiled::OnGetSlantTiled() {
  if (IsMovableMulti(CanMoveBlocker)) return nullptr;
  m_slant.candidates.clear();
  if (Tiled* previous = GetPrevTiled()) {
    OfferSlant(previous->LocalNeighbor(D::Left));
    OfferSlant(previous->LocalNeighbor(D::Right));
  }
  // The cell's own upper corners are a fallback, asked only when the cells beside the previous one
  // gave no candidate.
  if (!m_slant.Take()) {
    OfferSlant(LocalNeighbor(D::LeftUp));
    OfferSlant(LocalNeighbor(D::RightUp));
  }
  return m_slant.Take();
}

// Asked by the giver. Cells that an entry point can still fill are left to that supply, so
// slanting pieces don't take their place.
bool Tiled::IsValidSlant(Tiled* to) {
  return to && !to->CanMoveBlocker && to->CheckCanArriveFromSlantTiled(this) && !to->HasValidEnterPoint() &&
         !to->IsConnectedToEnterPoint();
}

Tiled* Tiled::CheckSlantArrvieTiled() {
  if (IsMovableMulti(CanMoveBlocker)) return nullptr;
  // Left is tried first and wins whenever both sides are open; no turn is kept here.
  for (D d : {D::LeftDown, D::RightDown}) {
    if (Tiled* to = LocalNeighbor(d); IsValidSlant(to)) return to;
  }
  return nullptr;
}

bool Tiled::HasValidEnterPoint() {
  if (!IsEnterPoint()) return false;
  Tiled* previous = GetPrevTiled();
  return !previous || !CheckCanArriveFromLineTiled(previous, true);
}

// Walks upstream until it meets an entry point or a piece whose MarkMatch() is false; pieces for
// which it is true are passed over. The count of cells bounds the walk, so previous cells that
// form a ring end in false.
bool Tiled::OnCheckConnected() {
  Tiled* cell = this;
  for (int i = 0; i < m_map.TiledCount(); ++i) {
    Tiled* previous = cell->GetPrevTiled();
    if (!previous || !cell->CheckCanArriveFromLineTiled(previous, false)) return false;
    if (previous->IsEnterPoint()) return !previous->JamJumpEntry;
    if (previous->CanMoveBlocker && !previous->CanMoveBlocker->MarkMatch()) return true;
    cell = previous;
  }
  return false;
}

bool Tiled::IsConnectedToEnterPoint() {
  if (OnCheckConnected()) return true;
  CheckLocalNeighbors();
  return std::any_of(m_straight.candidates.begin(), m_straight.candidates.end(),
                     [](Tiled* from) { return from->OnCheckConnected(); });
}

// Unlike OnCheckConnected, marks on the cells break this chain, and the first piece met decides:
// if it is marked the answer is null, without looking further up.
Tiled* Tiled::FindPrevTiled() {
  Tiled* cell = this;
  for (int i = 0; i < m_map.TiledCount(); ++i) {
    Tiled* previous = cell->GetPrevTiled();
    if (!previous || !cell->CheckCanArriveFromLineTiled(previous, true)) return nullptr;
    if (previous->CanMoveBlocker) return previous->CanMoveBlocker->IsMarked() ? nullptr : previous;
    cell = previous;
  }
  return nullptr;
}

bool Tiled::PrevTiledCanFalling() {
  Tiled* previous = GetPrevTiled();
  if (previous && (previous->CanMoveBlocker || previous->IsEnterPoint()) &&
      CheckCanArriveFromLineTiled(previous, true)) {
    return true;
  }
  CheckLocalNeighbors();
  return !m_straight.candidates.empty();
}

Tiled* Tiled::CheckNextArriveTiled() {
  Tiled* next = GetNextTiled();
  if (!next) next = LocalNeighbor(D::Down);
  if (!next || next->CanMoveBlocker || !next->CheckCanArriveFromLineTiled(this, true)) return nullptr;
  if (next->GetNeighborBottom() && IsMovableMulti(next->GetNeighborBottom()->CanMoveBlocker)) return nullptr;
  Tiled* previous = next->GetPrevTiled();
  if (!previous) return nullptr;
  // A cell that isn't the regular previous one of `next` may step in only while that one can't
  // deliver.
  return previous == this || !next->CheckCanArriveFromLineTiled(previous, true) ? next : nullptr;
}

// Wakes at most one cell besides this one: the next in line, or else a slanting target.
void Tiled::CheckTriggerFall(bool self) {
  FallingManager& falling = FallingManager::Instance();
  if (m_valid && self) falling.TriggerFalling(this);
  Tiled* next = GetNextTiled();
  if (next && next->CanArrive(this)) {
    falling.TriggerFalling(next);
  } else if (Tiled* slant = CheckSlantArrvieTiled()) {
    falling.TriggerFalling(slant);
  }
}

}  // namespace board
