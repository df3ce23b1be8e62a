/*
 * CheckMatch takes the pieces that FindMatchesAround finds near a cell, sorts them into groups by
 * run lengths and squares, and picks the first fitting group in the order of the id table.
 * Classify builds those groups from the column and row runs and from CheckSquare. Before that,
 * IsExistFalling can put the whole check off. The working lists are static and filled again by the
 * next check, so checks must not nest or run on two threads.
 */
#include "board/moves/MatchHelper.h"

#include <algorithm>
#include <array>

#include "board/blockers/core/BlockerManager.h"
#include "board/cells/Contains.h"
#include "board/cells/Tiled.h"

namespace board {
namespace {

using Pieces = std::vector<Blocker*>;
using D = Direction;

constexpr int kMatchGuidOffset = 1000000;
int s_matchGuid = 0;
int s_fallingWaitCount = 0;

// The groups of one check, by what they would make. Lists are kept and filled again.
struct Groups {
  // The order is the choice: CheckMatch walks this table from the front and stops at the first
  // kind that fits. The -1, a match without a special piece, therefore has to stay last.
  static constexpr std::array<int, 7> ids{233, 26, 25, 24, 23, 19, -1};  // the rarer first
  std::array<std::vector<Pieces>, 7> lists;
  std::array<size_t, 7> used{};

  // Only the counts go back to zero; the lists keep their memory. Entries from used[kind] on are
  // stale until Add clears them and hands them out again.
  void Clear() { used.fill(0); }
  // The id must be in the table, or `kind` would point past the arrays. The reference holds until
  // the next Add of the same kind, which may move the lists.
  Pieces& Add(int id) {
    size_t kind = size_t(std::find(ids.begin(), ids.end(), id) - ids.begin());
    if (used[kind] == lists[kind].size()) lists[kind].emplace_back();
    Pieces& group = lists[kind][used[kind]++];
    group.clear();
    return group;
  }
};

// Keeps the order and drops repeats, so the piece where a column and a row cross counts once: 3
// and 3 give 5. Pieces with MarkMatch set are left out.
void Distinct(const Pieces& from, Pieces& to) {
  for (Blocker* piece : from) {
    if (!piece->MarkMatch() && !Contains(to, piece)) to.push_back(piece);
  }
}

void AddRun(const Blocker& piece, D way, Pieces& run) {
  for (Tiled* cell = piece.SelfTiled->Neighbor(way); cell; cell = cell->Neighbor(way)) {
    // The colour is read last, so that the piece is touched only in cells that passed the first
    // two tests. The first cell that fails ends the run; nothing behind it counts.
    if (!cell->IsValidTiled() || !cell->CanMatchCrush() || cell->CanMoveBlocker->Color() != piece.Color())
      return;
    run.push_back(cell->CanMoveBlocker);
  }
}

bool IsSameColorNeighbor(const Tiled& orign, const Tiled* neighbor) {
  if (!neighbor || !neighbor->IsValidTiled() || !neighbor->CanMatchCrush()) return false;
  const Blocker* top = orign.TopBlocker();
  if (orign.TopTopBlocker() || (top && top->SubType() == BlockSubType::HideMiddle)) return false;
  return orign.CanMoveBlocker->Color() == neighbor->CanMoveBlocker->Color();
}

// The square through a cell and what extends it outward; the cell's piece alone when there is none.
const Pieces& CheckSquare(Tiled& orign) {
  // The caller gets a reference to this list, and the next call fills it anew. More than 3 entries
  // mean that a square was found.
  static Pieces found;
  found.assign(1, orign.CanMoveBlocker);
  struct Square {
    D side, across, corner;
  };
  static constexpr Square squares[] = {{D::Left, D::Down, D::LeftDown},
                                       {D::Left, D::Up, D::LeftUp},
                                       {D::Right, D::Down, D::RightDown},
                                       {D::Right, D::Up, D::RightUp}};
  for (const Square& square : squares) {
    Tiled* side = orign.Neighbor(square.side);
    Tiled* across = orign.Neighbor(square.across);
    Tiled* corner = orign.Neighbor(square.corner);
    if (!IsSameColorNeighbor(orign, side) || !IsSameColorNeighbor(orign, across) ||
        !IsSameColorNeighbor(orign, corner)) {
      continue;
    }
    for (Tiled* cell : {side, across, corner}) found.push_back(cell->CanMoveBlocker);
    auto extend = [&](Tiled* cell, D first, D second) {
      for (D way : {first, second}) {
        Tiled* outer = cell->Neighbor(way);
        if (IsSameColorNeighbor(*cell, outer)) found.push_back(outer->CanMoveBlocker);
      }
    };
    // Names the four cells by their place. For a square to the left and down, the upper two are
    // side and orign, the lower two corner and across. Each then looks a single cell outward in
    // its two directions, so at most 8 pieces join the 4.
    bool toLeft = square.side == D::Left, down = square.across == D::Down;
    Tiled* left = toLeft ? side : &orign;
    Tiled* right = toLeft ? &orign : side;
    Tiled* leftOther = toLeft ? corner : across;
    Tiled* rightOther = toLeft ? across : corner;
    extend(down ? left : leftOther, D::Up, D::Left);
    extend(down ? right : rightOther, D::Up, D::Right);
    extend(down ? leftOther : left, D::Down, D::Left);
    extend(down ? rightOther : right, D::Down, D::Right);
    break;
  }
  return found;
}

// Measures the column through the piece and the longest row through one of that column's members.
// Take a row of 3 with a column of 3 at its end: a row piece off the column gives just the plain
// row, but the column's other pieces stay unmarked, are classified in their turn and give the
// package, which comes earlier in the id table.
void Classify(Blocker& piece, Groups& groups) {
  if (piece.IsAlreadyCheckMatch || !piece.SelfTiled->CanMatchCrush()) return;
  piece.IsAlreadyCheckMatch = true;
  static Pieces column, row, longest;
  MatchHelper::GetCurrentColumnBlockerList(piece, column);
  longest.clear();
  for (Blocker* member : column) {
    MatchHelper::GetCurrentRowBlockerList(*member, row);
    if (row.size() > longest.size()) longest = row;
  }
  const size_t c = column.size(), r = longest.size();
  Pieces* group = nullptr;
  auto make = [&](int id, const Pieces& first, const Pieces* second = nullptr) {
    group = &groups.Add(id);
    *group = first;
    if (second) Distinct(*second, *group);
  };
  const int lollipop = BlockerManager::Instance().LollipopId();
  const Pieces* square = nullptr;
  // The square matters just for sizes that would otherwise make a plain match or none: 3 and 3 are
  // a package anyway.
  if ((c == 3 && r == 2) || (c == 2 && (r == 2 || r == 3))) square = &CheckSquare(*piece.SelfTiled);
  const bool isSquare = square && square->size() > 3;

  // The order of the tests settles overlaps. A column of 4 crossed by a row of 3 meets c >= 3 && r
  // >= 3 before c == 4, so it makes a package and not a line piece.
  if (c >= 5) {
    make(lollipop, column, r >= 3 ? &longest : nullptr);
  } else if (c >= 3 && r >= 5) {
    make(lollipop, column, &longest);
  } else if (c >= 3 && r >= 3) {
    make(BlockerID::package, column, &longest);
  } else if (c == 4) {
    make(BlockerID::horizontal, column);
  } else if (c == 3) {
    isSquare ? make(BlockerID::squareid, *square, &column) : make(-1, column);
  } else if (r >= 5) {
    make(lollipop, longest);
  } else if (r == 4) {
    make(BlockerID::vertical, longest);
  } else if (isSquare) {
    make(BlockerID::squareid, *square, r == 3 ? &longest : nullptr);
  } else if (r == 3) {
    make(-1, longest);
  }
  if (group) {
    // Spares the members from building the same group again when their own turn comes.
    for (Blocker* member : *group) member->IsAlreadyCheckMatch = true;
  }
}

// A piece of the same colour that is still coming down to where it would lengthen the match.
bool IsExistFalling(const Blocker& piece) {
  Tiled* cell = piece.SelfTiled;
  if (!cell) return false;
  auto beside = [](const Tiled* a, const Tiled* b) {
    return std::abs(a->Row() - b->Row()) + std::abs(a->Col() - b->Col()) == 1;
  };
  // A piece leaving a teleport entrance comes out elsewhere, so it counts only if its next cell is
  // the one asked about or holds a falling piece. With `to` null, having no next cell counts too.
  auto comesFrom = [](Tiled* from, const Tiled* to) {
    Tiled* next = from->GetNextTiled();
    return !from->IsTeleportIn() || next == to ||
           (next && next->CanMoveBlocker && next->CanMoveBlocker->Falling);
  };
  auto found = [] { return s_fallingWaitCount = 1, true; };

  Tiled* under = cell;
  Tiled* above = cell->GetPrevTiled();
  // Climbs the path along which pieces arrive, past resting pieces of the same colour, until one
  // falls or the path is blocked. The limit of 200 ends the walk where the cells form a ring that
  // doesn't lead back to `cell`.
  for (int i = 0; above && i < 200; ++i) {
    if (!above->IsCanSwitchNoMatchBlocker()) {
      const Blocker* other = above->CanMoveBlocker;
      const Blocker* top = above->TopBlocker();
      if (!other || other->Marked || other->Color() != piece.Color() || !beside(above, under) ||
          above->MiddleBlocker() || above->TopTopBlocker() ||
          (above->GetPrevTiled() && above->PrevTiledGuid == under->Guid()) ||
          (top && top->SubType() == BlockSubType::HideMiddle)) {
        break;
      }
      if (other->Falling) {
        if (comesFrom(above, under)) return found();
        break;
      }
    }
    // Each cell passed adds one, across the candidates of a check; a falling piece that is found
    // sets the count to 1 instead.
    ++s_fallingWaitCount;
    Tiled* previous = above->GetPrevTiled();
    if (previous == cell || !above->CheckCanArriveFromLineTiled(previous, true)) break;
    under = above;
    above = previous;
  }
  for (D way : {D::Left, D::Right}) {
    Tiled* side = cell->Neighbor(way);
    const Blocker* other = side ? side->CanMoveBlocker : nullptr;
    if (!other || other->Marked || other->Color() != piece.Color() || !other->Falling ||
        side->MiddleBlocker() || side->TopTopBlocker() || side->CheckNextArriveTiled()) {
      continue;
    }
    if (comesFrom(side, nullptr)) return found();
  }
  return false;
}

}  // namespace

void MatchHelper::GetCurrentColumnBlockerList(Blocker& piece, std::vector<Blocker*>& run) {
  run.assign(1, &piece);
  AddRun(piece, D::Up, run);
  AddRun(piece, D::Down, run);
}

void MatchHelper::GetCurrentRowBlockerList(Blocker& piece, std::vector<Blocker*>& run) {
  run.assign(1, &piece);
  AddRun(piece, D::Left, run);
  AddRun(piece, D::Right, run);
}

int MatchHelper::FallingWaitCount() { return s_fallingWaitCount; }
void MatchHelper::OnQuit() { s_matchGuid = 0; }

int MatchHelper::CheckMatch(Tiled& orign, std::vector<Blocker*>& matchItems, bool checkFalling) {
  static Pieces candidates;
  static Groups groups;
  s_fallingWaitCount = 0;
  candidates.clear();
  orign.FindMatchesAround(candidates);
  if (candidates.size() < 3) return -1;
  if (checkFalling &&
      std::any_of(candidates.begin(), candidates.end(), [](Blocker* b) { return IsExistFalling(*b); })) {
    orign.BeforeNoCheckMatch = true;
    return -1;
  }
  groups.Clear();
  for (Blocker* piece : candidates) Classify(*piece, groups);
  // Without this the next check would skip these pieces in Classify.
  for (Blocker* piece : candidates) piece->IsAlreadyCheckMatch = false;

  int result = -1;
  for (size_t kind = 0; kind < Groups::ids.size(); ++kind) {
    if (groups.used[kind] == 0) continue;
    // A row of 5 crossed by a column of 3 can be listed twice, as the 5 alone and as 7 with the
    // column; the 7 are taken.
    auto begin = groups.lists[kind].begin();
    const bool plain = Groups::ids[kind] == -1;
    // Only the largest group counts, and only when this cell is in it.
    const Pieces& group =
        plain ? *begin
              : *std::max_element(begin, begin + std::ptrdiff_t(groups.used[kind]),
                                  [](const Pieces& a, const Pieces& b) { return a.size() < b.size(); });
    if (!plain && !Contains(group, orign.CanMoveBlocker)) continue;
    Distinct(group, matchItems);
    if (plain) break;
    // When all are sticky, they are still crushed, but the result stays -1 unless the kind is
    // super_samecolor_id.
    bool allJelly =
        std::all_of(matchItems.begin(), matchItems.end(), [](const Blocker* b) { return b->IsSticky(); });
    if (!allJelly && Groups::ids[kind] != BlockerID::squareid) {
      // A row of 4 with two more of its colour below this cell and its left neighbour takes 6
      // pieces, yet still makes what the row makes.
      if (const Pieces& square = CheckSquare(orign); square.size() > 3) Distinct(square, matchItems);
    }
    if (!allJelly || Groups::ids[kind] == BlockerID::super_samecolor_id) result = Groups::ids[kind];
    break;
  }
  ++s_matchGuid;
  // The first match after OnQuit gets 1000001. The number moves on even when no group fitted.
  for (Blocker* item : matchItems) item->MatchGuid = s_matchGuid + kMatchGuidOffset;
  return result;
}

}  // namespace board
