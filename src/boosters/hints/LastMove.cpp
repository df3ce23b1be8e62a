/*
 * Finds out whether the targets can be finished without a booster. FindLastMove tests the possible
 * moves one by one and returns the first that is enough; CanSpecialsFinish sets off the special
 * pieces one after another within the moves left. Most tests gather the cells that would be hit
 * and compare them with the targets, without playing anything. For swaps CheckSwapped does
 * exchange the two pieces on the board and puts them back before it returns, so the map is changed
 * for a moment.
 */
#include "boosters/hints/LastMove.h"

#include "board/effects/targets/BestMatchFacade.h"
#include "board/map/LevelContext.h"
#include "boosters/hints/SpecialRange.h"

namespace boosters {
namespace {

using board::Blocker;
using board::ComposeMode;
using board::Direction;
using board::MatchTipsData;
using board::Tiled;
using board::TiledMap;

// What is to be hit once the two pieces have changed places.
BoostTipTargets AfterSwap(BoostTipTargets targets, Tiled* one, Tiled* other) {
  for (BoostTipTargetGroup& group : targets) {
    // Floors and covers stay on their cells when pieces are swapped; only units that are pieces
    // move along.
    if (!group.UnitsAreCanMove) continue;
    for (Cells& unit : group.Units) {
      // Both replacements happen in one expression. Done one after the other, the second would
      // undo the first.
      for (Tiled*& cell : unit) cell = cell == one ? other : cell == other ? one : cell;
    }
  }
  return targets;
}

// While the two pieces are in each other's place.
template <class Check>
bool CheckSwapped(const MatchTipsData& move, const BoostTipTargets& targets, Check check) {
  Tiled& other = *move.Orign->Neighbor(move.TargetDirection);
  const BoostTipTargets moved = AfterSwap(targets, move.Orign, &other);
  // The same call made twice restores the board. The check must therefore leave both pieces where
  // they are, and nothing may leave the function between the two calls.
  move.Orign->SwitchCanMoveBlocker(other, false);
  const bool answer = check(moved, other);
  move.Orign->SwitchCanMoveBlocker(other, false);
  return answer;
}

// ---------------------------------------------------------------- two special pieces

// The square's planes take the other piece along, each to where that reaches most.
Cells RangeOfPlanes(const Tiled& square, int carried) {
  Cells range;
  for (Direction way : {Direction::Up, Direction::Down, Direction::Left, Direction::Right}) {
    Add(range, square.Neighbor(way));
  }
  const int planes = board::Level().SuperCardBuff.SuperPropeller ? 2 : 1;
  // Each target cell is hit, and the carried piece adds its area, row or column there. A carried
  // piece of another kind adds nothing more.
  for (Tiled* target : board::BestMatchFacade::GetBestTiledsByComposeReadOnly(carried, planes)) {
    Add(range, target);
    if (board::IsAreaBlocker(carried)) AddArea(range, *target);
    if (board::IsHLineBlocker(carried)) AddRow(range, *target);
    if (board::IsVLineBlocker(carried)) AddColumn(range, *target);
  }
  return range;
}

Cells RangeOfLines(const TiledMap& map, const Tiled& center) {
  Cells range;
  // Three rows and three columns through the center. At the edge of the board a missing neighbour
  // is skipped, so in a corner two of each remain.
  for (int i = -1; i <= 1; ++i) {
    if (const Tiled* tiled = map.GetTiled(center.Row() + i, center.Col())) AddRow(range, *tiled);
    if (const Tiled* tiled = map.GetTiled(center.Row(), center.Col() + i)) AddColumn(range, *tiled);
  }
  return range;
}

bool DoesPairFinish(const TiledMap& map, const MatchTipsData& pair, const BoostTipTargets& targets) {
  Tiled* other = pair.Orign->Neighbor(pair.TargetDirection);
  Cells range;
  // These pairs count as enough for whatever is left, so no range is worked out.
  if (pair.Mode == ComposeMode::SameColorAndSameColor || pair.Mode == ComposeMode::SameColorAndOther)
    return true;
  if (pair.Mode == ComposeMode::LineAndArea) range = RangeOfLines(map, *other);
  if (pair.Mode == ComposeMode::SquareAndOther) {
    const bool isMoved = board::IsSquareBlocker(pair.Orign->CanMoveBlocker->Id());
    // Either of the two may be the square; the planes start from its cell and carry the other.
    const Tiled& square = isMoved ? *pair.Orign : *other;
    range = RangeOfPlanes(square, (isMoved ? other : pair.Orign)->CanMoveBlocker->Id());
  }
  // Pair modes not handled above arrive here with an empty range and count as not enough.
  if (range.empty()) return false;
  Add(range, pair.Orign);
  Add(range, other);
  return IsFinishedBy(targets, range);
}

// ---------------------------------------------------------------- one that goes off

bool DoesSpecialFinish(Tiled& from, const Cells& specials, const BoostTipTargets& targets) {
  const SpecialChain chain = ChainFrom(from, specials);
  return IsFinishedBy(targets, chain.range, chain.Planes());
}

// Where it stands or, moved, on the neighbouring cell.
bool DoesSpecialFinish(const MatchTipsData& move, const Cells& specials, const BoostTipTargets& targets) {
  if (move.Mode == ComposeMode::SingleSpecial) return DoesSpecialFinish(*move.Orign, specials, targets);
  return CheckSwapped(move, targets, [&](const BoostTipTargets& swapped, Tiled& other) {
    // The list holds cells, and the special now stands on the other one. Without the replacement
    // the chain would look for it on the cell it has left.
    Cells moved = specials;
    std::replace(moved.begin(), moved.end(), move.Orign, &other);
    return DoesSpecialFinish(other, moved, swapped);
  });
}

// ---------------------------------------------------------------- a match

// Pieces in the match, their covers and floors are hit on their cells, obstacles from beside; some of these
// only by their own colour.
bool IsHitByMatch(const Tiled& tiled, const Cells& matched, int color) {
  if (Contains(matched, &tiled)) return true;
  const Blocker* first = tiled.MatchBlocker();
  // A colour above 0 binds the obstacle to it: 3 is hit from beside only by a match of 3, while 0
  // or less takes any.
  if (!first || !first->PassiveMatch() || (first->Color() > 0 && first->Color() != color)) return false;
  const bool isCover = first != tiled.CanMoveBlocker;
  if (isCover && !first->Occupy() && !first->IsMultiTiledCom()) return false;
  return std::any_of(matched.begin(), matched.end(), [&](const Tiled* cell) {
    // A sum of 1 means the four direct neighbours; a diagonal one gives 2.
    return std::abs(cell->Row() - tiled.Row()) + std::abs(cell->Col() - tiled.Col()) == 1;
  });
}

bool DoesMatchFinish(const MatchTipsData& match, const BoostTipTargets& targets) {
  if (match.ShapeTileds.empty()) return false;
  // Whatever fills ShapeTileds must fill TipsBlockers as well, as the colour is read from its
  // first entry.
  const int color = match.TipsBlockers.front()->Color();
  return CheckSwapped(match, targets, [&](const BoostTipTargets& swapped, const Tiled&) {
    return IsAllHit(swapped,
                    [&](const Tiled* tiled) { return IsHitByMatch(*tiled, match.ShapeTileds, color); });
  });
}

// A penguin that is swapped takes another way out.
bool MovesPenguin(const MatchTipsData& move) {
  // CollectWayOut followed the way from the cell where the penguin stands now, so its units say
  // nothing about the board after such a swap.
  const Tiled* other = move.Orign->Neighbor(move.TargetDirection);
  return other && (board::IsPenguin(other->CanMoveBlocker->Id()) ||
                   board::IsPenguin(move.Orign->CanMoveBlocker->Id()));
}

}  // namespace

// The order is the preference: pairs of specials, then a special set off where it stands, then one
// that is swapped, then plain matches. Within each, the first in the list wins.
std::optional<MatchTipsData> FindLastMove(TiledMap& map, const BoostTipTargets& targets) {
  const std::vector<MatchTipsData> moves = board::FindPossibleMoves(map);
  const Cells specials = SpecialsOf(map);
  auto first = [&](auto finishes) -> std::optional<MatchTipsData> {
    const auto found = std::find_if(moves.begin(), moves.end(), [&](const MatchTipsData& move) {
      return !MovesPenguin(move) && finishes(move);
    });
    return found == moves.end() ? std::nullopt : std::optional(*found);
  };
  if (auto pair = first([&](const MatchTipsData& move) {
        // Relies on the order of the enum: the modes for pairs must start at
        // SameColorAndSameColor, with no single ones after it.
        return move.Mode >= ComposeMode::SameColorAndSameColor && DoesPairFinish(map, move, targets);
      })) {
    return pair;
  }
  for (ComposeMode mode : {ComposeMode::SingleSpecial, ComposeMode::SpecialAndNormal}) {
    if (auto special = first([&](const MatchTipsData& move) {
          return move.Mode == mode && DoesSpecialFinish(move, specials, targets);
        })) {
      return special;
    }
  }
  // No mode is asked here; moves without a matched shape drop out in DoesMatchFinish.
  return first([&](const MatchTipsData& move) { return DoesMatchFinish(move, targets); });
}

bool CanSpecialsFinish(TiledMap& map, const BoostTipTargets& targets, int moves) {
  const Cells specials = SpecialsOf(map);
  Cells left = specials;
  SpecialChain all;
  // Each round spends one move on the first special left and strikes out all that go off with it.
  // Three specials, two of them linked, take two moves.
  for (; !left.empty() && moves > 0; --moves) {
    const SpecialChain chain = ChainFrom(*left.front(), specials);
    for (Tiled* tiled : chain.range) Add(all.range, tiled);
    for (Tiled* tiled : chain.specials) Add(all.specials, tiled);
    std::erase_if(left, [&](const Tiled* special) { return Contains(chain.specials, special); });
  }
  // If the moves run out while specials are left, the answer is no, even if those already set off
  // would reach enough.
  return left.empty() && IsFinishedBy(targets, all.range, all.Planes());
}

}  // namespace boosters
