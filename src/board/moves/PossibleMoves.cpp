/*
 * FindPossibleMoves tries each swap on the real board: FindMatchesAt exchanges two pieces, asks
 * MatchHelper::CheckMatch, records the result and exchanges them back. Special pieces are gathered
 * in the same pass and handled afterwards, strongest first, by FindSpecialMoves, which needs no
 * trial swap because PairMode decides from the ids. The list can hold one swap twice, once for
 * each of its cells.
 */
#include "board/moves/PossibleMoves.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/MatchHelper.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/TargetData.h"

namespace board {
namespace {

using D = Direction;

constexpr D kWays[] = {D::Up, D::Down, D::Left, D::Right};

bool CanBeSwapped(const Tiled* tiled) {
  return tiled && tiled->CanMove() &&
         (tiled->CanMoveBlocker->SubType() == BlockSubType::none || tiled->CanMoveBlocker->IsNoColor());
}

// Both sides must agree: the one cell lets its piece go one way, and the other lets its own come
// back the opposite way.
bool CanSwap(const Tiled& tiled, D way, const Tiled& other) {
  return tiled.CanSwitchInDirection(way) && other.CanSwitchInDirection(Opposite(way));
}

// A target lies under or beside one of these cells, or is one of the pieces.
bool ReachesTarget(const std::vector<Blocker*>& pieces) {
  const std::vector<config::TargetData>* targets = Level().TargetDataList;
  if (!targets) return false;
  for (const config::TargetData& target : *targets) {
    // A target that is already collected no longer makes a match worth more.
    if (target.needCollect < 1) continue;
    auto holds = [&](const Tiled* tiled, bool isBeside) {
      const Blocker* blocker = tiled ? tiled->FindBlockerByTargetDataId(target.lvldata->type) : nullptr;
      // In the piece's own cell the target is enough. From beside, it must react to a match next
      // to it, or be a passive one that can't move.
      return blocker &&
             (!isBeside || blocker->NearMatch() || (blocker->PassiveMatch() && !blocker->CanMove()));
    };
    for (const Blocker* piece : pieces) {
      if (holds(piece->SelfTiled, false)) return true;
      for (D way : kWays) {
        if (holds(piece->SelfTiled->Neighbor(way), true)) return true;
      }
    }
  }
  return false;
}

ComposeMode ModeOf(int specialId, const std::vector<Blocker*>& pieces) {
  if (IsSquareBlocker(specialId)) return ComposeMode::Comp_Square;
  if (IsLineBlocker(specialId)) return ComposeMode::Comp_Line;
  if (IsAreaBlocker(specialId)) return ComposeMode::Comp_Area;
  if (IsSameColor(specialId)) return ComposeMode::Comp_SameColor;
  // Without a special piece only exactly 3 count. A row of 4 sticky pieces comes back as -1 with 4
  // pieces and so is no move here.
  if (pieces.size() != 3) return ComposeMode::none;
  return ReachesTarget(pieces) ? ComposeMode::NormalThreeMatchTarget : ComposeMode::NormalThreeMatch;
}

// The clean shape that makes the special piece: a player reads it better than all that the match would take.
std::vector<Blocker*> ShapeAt(Tiled& anchor, ComposeMode mode, const std::vector<Blocker*>& matched) {
  Blocker& piece = *anchor.CanMoveBlocker;
  if (mode == ComposeMode::Comp_Square) {
    // Tries right and down, right and up, left and down, left and up, and returns the first full
    // square. Should none be there, the piece stands alone.
    for (D side : {D::Right, D::Left}) {
      for (D other : {D::Down, D::Up}) {
        const Tiled* a = anchor.Neighbor(side);
        const Tiled* b = anchor.Neighbor(other);
        const Tiled* c = a ? a->Neighbor(other) : nullptr;
        auto same = [&](const Tiled* cell) {
          return cell && cell->IsValidTiled() && cell->CanMoveBlocker &&
                 cell->CanMoveBlocker->Color() == piece.Color();
        };
        if (same(a) && same(b) && same(c))
          return {&piece, a->CanMoveBlocker, b->CanMoveBlocker, c->CanMoveBlocker};
      }
    }
    return {&piece};
  }
  // Depends on the order of ComposeMode: the plain matches come after those that make a special
  // piece.
  if (mode >= ComposeMode::NormalThreeMatchTarget) return matched;
  std::vector<Blocker*> row, column;
  MatchHelper::GetCurrentRowBlockerList(piece, row);
  MatchHelper::GetCurrentColumnBlockerList(piece, column);
  // Both runs go through the anchor, and a tie goes to the row. For an area piece they are joined,
  // with the anchor counted once: 3 and 3 give 5.
  if (mode != ComposeMode::Comp_Area) return column.size() > row.size() ? column : row;
  for (Blocker* other : column) {
    if (other != &piece) row.push_back(other);
  }
  return row;
}

// The lower number is handled first. The sort is stable, so equals stay in board order.
int SpecialPriority(const Tiled* tiled) {
  const int id = tiled->CanMoveBlocker->Id();
  return IsSameColor(id)       ? 1
         : IsAreaBlocker(id)   ? 10
         : IsLineBlocker(id)   ? 20
         : IsSquareBlocker(id) ? 30
                               : 100;
}

// A lollipop refuses some pieces, even where they would match in its cell.
bool IsRefused(const Blocker& a, const Blocker& b) {
  // Asked both ways round, since either of the two can be the lollipop.
  return (IsSameColor(a.Id()) && !CanSwapWithLollipop(b)) || (IsSameColor(b.Id()) && !CanSwapWithLollipop(a));
}

// Moves of the neighbours' pieces into this cell.
void FindMatchesAt(Tiled& tiled, std::vector<MatchTipsData>& moves) {
  for (D way : kWays) {
    Tiled* other = tiled.Neighbor(way);
    if (!CanBeSwapped(other) || !CanSwap(tiled, way, *other)) continue;
    if (IsRefused(*tiled.CanMoveBlocker, *other->CanMoveBlocker)) continue;
    // From here to the swap back there must be no early exit, or the board would stay changed.
    tiled.SwitchCanMoveBlocker(*other, false);
    std::vector<Blocker*> matched;
    const int special = MatchHelper::CheckMatch(tiled, matched, false);
    const ComposeMode mode = matched.size() < 3 ? ComposeMode::none : ModeOf(special, matched);
    if (mode != ComposeMode::none) {
      const std::vector<Blocker*> shape = ShapeAt(tiled, mode, matched);
      // The neighbour's piece is the one that moves, so the direction is turned round: with the
      // neighbour on the left, the move goes right.
      MatchTipsData move{mode, other, Opposite(way), {shape.begin(), shape.end()}, {}};
      // Done before the swap back, while the moved piece is in its new cell: these are the cells
      // where the match would form, not the ones where its pieces lie now.
      for (const Blocker* piece : shape) move.ShapeTileds.push_back(piece->SelfTiled);
      moves.push_back(std::move(move));
    }
    tiled.SwitchCanMoveBlocker(*other, false);
  }
}

void FindSpecialMoves(Tiled& tiled, std::vector<MatchTipsData>& moves) {
  Blocker* piece = tiled.CanMoveBlocker;
  // A special piece can be tapped, so it gets an entry even when it has no partner. IsNearSpecial
  // looks for these entries.
  moves.push_back({ComposeMode::SingleSpecial, &tiled, D::None, {piece}, {}});
  for (D way : kWays) {
    const Tiled* other = tiled.Neighbor(way);
    Blocker* neighbor = other ? other->CanMoveBlocker : nullptr;
    if (!neighbor || !CanSwap(tiled, way, *other)) continue;
    ComposeMode mode = ComposeMode::none;
    if (neighbor->IsNoColor()) {
      // Area onto line gives LineAndArea, while the line piece's own turn gives none, so a mixed
      // pair is listed once. Two line pieces are listed from both sides, and WorthHinting drops
      // the second.
      mode = PairMode(piece->Id(), neighbor->Id());
    } else if (neighbor->SubType() == BlockSubType::none && neighbor->Color() > 0 &&
               !neighbor->IsHasAttribute(BlockerAttribute::canMoveObstacle) &&
               (!IsSameColor(piece->Id()) || CanSwapWithLollipop(*neighbor))) {
      mode = ComposeMode::SpecialAndNormal;
    }
    if (mode != ComposeMode::none) moves.push_back({mode, &tiled, way, {piece, neighbor}, {}});
  }
}

}  // namespace

ComposeMode PairMode(int moved, int other) {
  // Whatever the other is, a lollipop makes a pair with it, so the caller must first make sure
  // that it is a special piece.
  if (IsSameColor(moved))
    return IsSameColor(other) ? ComposeMode::SameColorAndSameColor : ComposeMode::SameColorAndOther;
  if (IsAreaBlocker(moved)) {
    return IsLineBlocker(other)     ? ComposeMode::LineAndArea
           : IsAreaBlocker(other)   ? ComposeMode::DoubleLineOrArea
           : IsSquareBlocker(other) ? ComposeMode::SquareAndOther
                                    : ComposeMode::none;
  }
  if (IsLineBlocker(moved)) {
    return IsLineBlocker(other)     ? ComposeMode::DoubleLineOrArea
           : IsSquareBlocker(other) ? ComposeMode::SquareAndOther
                                    : ComposeMode::none;
  }
  return IsSquareBlocker(moved) && IsSquareBlocker(other) ? ComposeMode::DoubleSquare : ComposeMode::none;
}

bool CanSwapWithLollipop(const Blocker& piece) {
  const BlockType type = piece.GetBlockType();
  return type == BlockType::BaseBlock || type == BlockType::SpecialBlock ||
         piece.IsHasAttribute(BlockerAttribute::canSwitchWithSameColor);
}

std::vector<MatchTipsData> FindPossibleMoves(TiledMap& map) {
  std::vector<MatchTipsData> moves;
  std::vector<Tiled*> specials;
  for (const auto& tiled : map.TiledArray()) {
    // The functions below read the cell's piece without asking again.
    if (!tiled->IsValidTiled() || !tiled->CanMoveBlocker) continue;
    FindMatchesAt(*tiled, moves);
    if (tiled->CanMove() && tiled->CanMoveBlocker->IsNoColor()) specials.push_back(tiled.get());
  }
  std::stable_sort(specials.begin(), specials.end(),
                   [](const Tiled* a, const Tiled* b) { return SpecialPriority(a) < SpecialPriority(b); });
  for (Tiled* tiled : specials) FindSpecialMoves(*tiled, moves);
  return moves;
}

}  // namespace board
