/*
 * Judges swaps by making them on the real cells, asking MatchHelper for the match, and taking them
 * back. KeepPlannedMatches looks for chance pieces that would join a match of placed ones and
 * trades them for free pieces elsewhere. CheckRegenCompPos instead shuffles the free pieces until
 * some swap touches an obstacle or makes a special piece that is of use. Both change the board for
 * good through ExchangeQuietly alone, which leaves neither of its two cells in a match.
 */
#include "board/map/StartingBoard.h"

#include <algorithm>
#include <cstdlib>

#include "board/blockers/core/KindTraits.h"
#include "board/cells/Contains.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/MatchHelper.h"

namespace board {
namespace {

using D = Direction;

// Neither loop is sure to succeed, so both are bounded; the board then stays as the last round
// left it.
constexpr int kShuffles = 15, kRepairs = 10;
constexpr D kWays[] = {D::Down, D::Right, D::Left, D::Up};

// A match beside it opens it. Colour boxes want their colour.
bool OpensBeside(const Tiled* tiled, int color) {
  const Blocker* first = tiled && tiled->IsValidTiled() ? tiled->MatchBlocker() : nullptr;
  if (!first) return false;
  // A colour settles the matter for a colour box here. Colour 0, which IsWorthABlast passes, skips
  // this test and leaves the box to the general one below.
  if (color > 0 && IsColorBox(first->Id())) return first->Color() == color;
  return first->PassiveMatch() || first->NearMatch() || IsChameleon(first->Id());
}

bool TouchesObstacle(const Tiled& tiled) {
  const Blocker* bottom = tiled.BottomBlocker();
  // What lies under the piece counts as reached too, except kinds that juice fills.
  if (bottom && !HasTrait(bottom->Id(), KindTrait::FilledByJuice) &&
      (bottom->PassiveMatch() || bottom->NearMatch()))
    return true;
  const Blocker* first = tiled.MatchBlocker();
  const int color = first ? first->Color() : 0;
  return std::any_of(std::begin(kWays), std::end(kWays),
                     [&](D way) { return OpensBeside(tiled.Neighbor(way), color); });
}

// What the blast of a special piece is good for: an obstacle, or another special, that a free piece touches.
bool IsWorthABlast(const Tiled* tiled) {
  const Blocker* first = tiled && tiled->IsValidTiled() ? tiled->MatchBlocker() : nullptr;
  if (!first || !(OpensBeside(tiled, 0) || (first->ActiveMatch() && !first->IsBaseBlocker()))) return false;
  return std::any_of(std::begin(kWays), std::end(kWays), [&](D way) {
    const Tiled* beside = tiled->Neighbor(way);
    return beside && beside->IsValidTiled() && beside->CanMoveBlocker &&
           beside->CanMoveBlocker->IsBaseBlocker() && !beside->MiddleBlocker() && !beside->TopBlocker() &&
           !beside->TopTopBlocker();
  });
}

}  // namespace

// --- planned matches ---

void StartingBoard::KeepPlannedMatches(const std::vector<Tiled*>& arranged) {
  // Strangers are sought anew in each round, since an exchange may bring another one beside the
  // placed pieces.
  for (int i = 0; i < kRepairs; ++i) {
    const std::vector<Tiled*> strangers = FindStrangers(arranged);
    if (strangers.empty()) return;
    // A copy, because the map answers with a list that it reuses.
    const std::vector<Tiled*> free = m_map.GetAllBlockByType(BlockType::BaseBlock, arranged);
    for (Tiled* stranger : strangers) {
      for (Tiled* other : free) {
        if (!Contains(strangers, other) && ExchangeQuietly(*stranger, *other)) break;
      }
    }
  }
}

// Cells whose pieces a swap of two placed ones would take along with at least three placed ones.
std::vector<Tiled*> StartingBoard::FindStrangers(const std::vector<Tiled*>& arranged) {
  std::vector<Tiled*> strangers;
  for (Tiled* tiled : arranged) {
    for (D way : kWays) {
      Tiled* other = tiled->Neighbor(way);
      // Both cells must be placed ones. A pair comes up from either side, as the match is sought
      // just at the cell that the piece moves to.
      if (!Contains(arranged, other) || !tiled->CanMove() || !CanSwap(*tiled, way)) continue;
      tiled->SwitchCanMoveBlocker(*other, true);
      std::vector<Blocker*> match;
      MatchHelper::CheckMatch(*other, match, false);
      std::vector<Tiled*> beside;
      for (const Blocker* piece : match) {
        if (!Contains(arranged, piece->SelfTiled)) beside.push_back(piece->SelfTiled);
      }
      tiled->SwitchCanMoveBlocker(*other, true);
      // At least three of the match must be placed: four pieces with one stranger pass (4 >= 1 +
      // 3), three with one stranger don't (3 < 4).
      if (match.size() >= beside.size() + 3) strangers.insert(strangers.end(), beside.begin(), beside.end());
    }
  }
  return strangers;
}

// Unless they are of one colour, or would stand in a match then.
bool StartingBoard::ExchangeQuietly(Tiled& one, Tiled& other) {
  auto matches = [&](const Tiled& tiled) {
    return m_map.GetMatchNumAround(tiled.Row(), tiled.Col(), tiled.CanMoveBlocker->Color(), true) > 0;
  };
  // Both cells must hold a piece. With equal colours nothing would be gained, and false lets
  // KeepPlannedMatches try the next partner.
  if (one.CanMoveBlocker->Color() == other.CanMoveBlocker->Color()) return false;
  one.SwitchCanMoveBlocker(other, true);
  // Tested after the exchange, since the colours are read from the pieces that now stand in the
  // two cells.
  if (!matches(one) && !matches(other)) return true;
  one.SwitchCanMoveBlocker(other, true);
  return false;
}

// --- a swap that reaches an obstacle ---

void StartingBoard::CheckRegenCompPos(const std::vector<Tiled*>& arranged) {
  // A board that already has such a swap isn't touched. After the fifteenth shuffle there is no
  // further look.
  for (int i = 0; i < kShuffles && !HasSwapToObstacle(); ++i) RandomShuffleTileds(arranged);
}

bool StartingBoard::HasSwapToObstacle() {
  const std::vector<Tiled*> pieces = m_map.GetAllBlockByType(BlockType::BaseBlock);
  return std::any_of(pieces.begin(), pieces.end(), [&](Tiled* tiled) {
    return std::any_of(std::begin(kWays), std::end(kWays),
                       [&](D way) { return IsSwapToObstacle(*tiled, way); });
  });
}

bool StartingBoard::CanSwap(const Tiled& tiled, D way) {
  const Tiled* other = tiled.Neighbor(way);
  // Both cells must allow the swap, each for its own side.
  return other && other->IsValidTiled() && other->CanMove() && tiled.CanSwitchInDirection(way) &&
         other->CanSwitchInDirection(Opposite(way));
}

bool StartingBoard::IsSwapToObstacle(Tiled& tiled, D way) {
  if (!CanSwap(tiled, way)) return false;
  Tiled* other = tiled.Neighbor(way);
  tiled.SwitchCanMoveBlocker(*other, true);
  std::vector<Blocker*> match;
  const int specialId = MatchHelper::CheckMatch(*other, match, false);
  // Judged before the pieces go back, since the check reads the cells where they stand during the
  // swap.
  const bool reaches = CheckIsValidMatch(match, specialId, tiled, way);
  tiled.SwitchCanMoveBlocker(*other, true);
  return reaches;
}

bool StartingBoard::CheckIsValidMatch(const std::vector<Blocker*>& match, int specialId, const Tiled& orign,
                                      D way) const {
  if (match.size() < 3) return false;
  const auto touching = std::count_if(
      match.begin(), match.end(), [](const Blocker* piece) { return TouchesObstacle(*piece->SelfTiled); });
  // A single touching piece isn't enough by itself; then it depends on the special piece that the
  // match makes.
  if (touching > 1 || IsSameColor(specialId)) return true;
  // Rows grow downwards, so the largest row is the lowest. The search starts at the cell that the
  // moved piece has left.
  const Tiled* lowest = &orign;
  for (const Blocker* piece : match) {
    if (piece->SelfTiled->Row() > lowest->Row()) lowest = piece->SelfTiled;
  }
  const bool isVertical = way == D::Up || way == D::Down;
  return std::any_of(m_map.TiledArray().begin(), m_map.TiledArray().end(), [&](const auto& tiled) {
    const int rows = std::abs(tiled->Row() - lowest->Row()), cols = std::abs(tiled->Col() - lowest->Col());
    // A line piece is taken to clear the column of the swap's first cell after a vertical swap,
    // else the row of the lowest piece. An area piece covers 5 by 5 cells without the corners: 2
    // rows and 1 column away is in (3 < 4), 2 and 2 is out (4).
    const bool isHit = IsLineBlocker(specialId)
                           ? (isVertical ? tiled->Col() == orign.Col() : rows == 0)
                           : IsAreaBlocker(specialId) && rows <= 2 && cols <= 2 && rows + cols < 4;
    return isHit && IsWorthABlast(tiled.get());
  });
}

// Pieces of the first half change places with some of the second, where that makes no match.
void StartingBoard::RandomShuffleTileds(const std::vector<Tiled*>& arranged) {
  const std::vector<Tiled*> free = m_map.GetAllBlockByType(BlockType::BaseBlock, arranged);
  const size_t half = free.size() / 2;
  for (size_t i = 0; i < half; ++i) {
    // With 7 free pieces, half is 3: pieces 0 to 2 draw partners from 3 to 6, and one may be drawn
    // repeatedly. With fewer than two pieces nothing is drawn.
    ExchangeQuietly(*free[i], *free[size_t(Level().RandomRange(int(half), int(free.size())))]);
  }
}

}  // namespace board
