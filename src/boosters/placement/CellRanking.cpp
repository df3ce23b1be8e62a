/*
 * Ranks plain pieces by trying the swaps around them on the real board and taking each one back.
 * SortTiledByPriviority fills m_ranks from scratch: TrySwap asks MatchOf what a swap would give,
 * and AddMatch and AddEnds spread the ranks over the pieces of that match through Check and
 * Record. Take then goes from no match to the dearest one and draws among the cells of lowest
 * priority. Cells in m_taken are neither offered nor ranked, so each Take ranks the board anew for
 * the next.
 */
#include "boosters/placement/CellRanking.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/MatchHelper.h"

namespace boosters {

using board::Blocker;
using board::ComposeMode;
using board::Direction;
using board::Tiled;

namespace {

// The higher the number, the more the match rests on the piece; Take prefers the lowest.
constexpr int FIRST_PRIORITY = 5, SECOND_PRIORITY = 4, THIRD_PRIORITY = 3;

bool IsBase(const Blocker& piece) { return piece.GetBlockType() == board::BlockType::BaseBlock; }

bool Contains(const std::vector<Blocker*>& matches, const Tiled* tiled) {
  return tiled && std::find(matches.begin(), matches.end(), tiled->CanMoveBlocker) != matches.end();
}

Tiled* Next(const Tiled* tiled, Direction way) { return tiled ? tiled->Neighbor(way) : nullptr; }

bool IsUpright(Direction way) { return way == Direction::Up || way == Direction::Down; }

ComposeMode ModeOf(int specialId, size_t count) {
  switch (specialId) {
    case board::BlockerID::squareid:
      return ComposeMode::Comp_Square;
    case board::BlockerID::horizontal:
    case board::BlockerID::vertical:
      return ComposeMode::Comp_Line;
    case board::BlockerID::package:
      return ComposeMode::Comp_Area;
    case board::BlockerID::multicolor:
      return ComposeMode::Comp_SameColor;
    default:
      // Without a special piece to be made, only a match of exactly three counts.
      return count == 3 ? ComposeMode::NormalThreeMatch : ComposeMode::none;
  }
}

}  // namespace

// ---------------------------------------------------------------- the choice

Tiled* CellRanking::Take() {
  SortTiledByPriviority();
  const std::vector<Tiled*> cells = FreeCells();
  for (Mode mode : {Mode::none, Mode::NormalThreeMatch, Mode::Comp_Square, Mode::Comp_Line, Mode::Comp_Area,
                    Mode::Comp_SameColor}) {
    std::vector<Tiled*> best;
    // Above each priority in use, so the first cell of the mode is accepted. With priorities 5, 3,
    // 3, 4 the first 3 drives out the 5, the second joins it and the 4 is passed over.
    int lowest = FIRST_PRIORITY + 1;
    for (Tiled* tiled : cells) {
      const auto rank = m_ranks.find(tiled);
      if (rank == m_ranks.end() || rank->second.mode != mode || rank->second.priority > lowest) continue;
      if (rank->second.priority < lowest) best.clear();
      lowest = rank->second.priority;
      best.push_back(tiled);
    }
    if (best.empty()) continue;
    Tiled* tiled = best[size_t(board::Level().RandomRange(0, int(best.size())))];
    Take(*tiled);
    return tiled;
  }
  return nullptr;
}

std::vector<Tiled*> CellRanking::FreeCells() const {
  return board::Level().Map().GetAllBlockByType(board::BlockType::BaseBlock, m_taken);
}

std::vector<Tiled*> CellRanking::CellsWithoutMatch() {
  SortTiledByPriviority();
  std::vector<Tiled*> cells = FreeCells();
  std::erase_if(cells, [this](const Tiled* tiled) { return m_ranks[tiled].mode != Mode::none; });
  return cells;
}

// ---------------------------------------------------------------- the ranks

void CellRanking::SortTiledByPriviority() {
  m_ranks.clear();
  for (Tiled* tiled : FreeCells()) {
    bool canSwap = false;
    for (Direction way : {Direction::Up, Direction::Down, Direction::Left, Direction::Right}) {
      // All four ways are tried even after one has worked, because each call also notes the match
      // it finds.
      canSwap |= TrySwap(*tiled, way);
    }
    // Does not overwrite: a neighbour's swap may already have ranked this cell as part of its
    // match.
    if (!canSwap) m_ranks.try_emplace(tiled);
  }
}

// Whether the swap is allowed; what it would match is noted.
bool CellRanking::TrySwap(Tiled& tiled, Direction way) {
  Tiled* to = tiled.Neighbor(way);
  if (!to || !tiled.CanSwitchInDirection(way) || !to->CanSwitchInDirection(Opposite(way))) return false;
  Matches matches;
  // A neighbour that allows the swap but holds nothing movable counts as a swap without a match.
  const Mode mode = to->CanMove() ? MatchOf(tiled, *to, matches) : Mode::none;
  if (mode == Mode::none || (m_onlySameColor && mode != Mode::Comp_SameColor)) {
    m_ranks.try_emplace(&tiled);
  } else {
    AddMatch(mode, matches, *to, way, tiled);
  }
  return true;
}

CellRanking::Mode CellRanking::MatchOf(Tiled& from, Tiled& to, Matches& matches) const {
  // Both swaps belong together: the second restores the board, which must look untouched to the
  // caller. The matches are pieces and not cells, so the ranks noted afterwards go to the cells
  // where the pieces really stand.
  from.SwitchCanMoveBlocker(to, false);
  const int special = board::MatchHelper::CheckMatch(to, matches, false);
  from.SwitchCanMoveBlocker(to, false);
  return ModeOf(special, matches.size());
}

// A cell keeps the rank of the best match that it could be part of.
void CellRanking::Record(const Tiled& tiled, Rank rank) {
  if (std::find(m_taken.begin(), m_taken.end(), &tiled) != m_taken.end()) return;
  const auto [known, isNew] = m_ranks.try_emplace(&tiled, rank);
  // The lower ComposeMode value wins, except that none gives way to any other, so the order of
  // that enum matters here. On a tie the rank noted first stays, whatever its priority.
  if (!isNew && (known->second.mode == Mode::none || known->second.mode > rank.mode)) known->second = rank;
}

void CellRanking::Check(Tiled* tiled, int priority, Mode mode, Matches& matches) {
  if (!Contains(matches, tiled)) return;
  // Taken out of the list at once, so a piece gets only the first priority it is checked with and
  // the order of the calls decides. A special piece is taken out too, but gets no rank.
  std::erase(matches, tiled->CanMoveBlocker);
  if (tiled->CanMove() && IsBase(*tiled->CanMoveBlocker)) Record(*tiled, {mode, priority});
}

void CellRanking::AddMatch(Mode mode, Matches& matches, Tiled& to, Direction way, Tiled& from) {
  const auto isNoted = [&](const Blocker* piece) {
    const auto rank = m_ranks.find(piece->SelfTiled);
    return piece != from.CanMoveBlocker && rank != m_ranks.end() && rank->second.mode == mode;
  };
  // True when all but the moving piece already carry this mode. In a match of three with the two
  // others noted, 2 + 1 equals 3, and only the moving piece is recorded.
  if (size_t(std::count_if(matches.begin(), matches.end(), isNoted)) + 1 == matches.size()) {
    return Record(from, {mode, THIRD_PRIORITY});  // the same match, by another swap
  }
  if (mode != Mode::NormalThreeMatch) {
    Check(&from, FIRST_PRIORITY, mode, matches);
    AddEnds(mode, matches, to, way);
  }
  // Walks over a copy, because Check erases from the list itself. What is left here are the pieces
  // that nothing above has claimed.
  for (const Blocker* piece : Matches(matches)) Check(piece->SelfTiled, THIRD_PRIORITY, mode, matches);
}

// The pieces beside the one that moves in carry the match; those at its ends matter less.
void CellRanking::AddEnds(Mode mode, Matches& matches, Tiled& to, Direction way) {
  // The two sides lie across the way of the swap. The first is left or up, but for an area match
  // right when moving up, left when moving down, and down when moving sideways. It matters where
  // both sides would do, as the first is asked first.
  Direction one = IsUpright(way) ? Direction::Left : Direction::Up;
  if (mode == Mode::Comp_Area && way != Direction::Down)
    one = IsUpright(way) ? Direction::Right : Direction::Down;
  const Direction other = Opposite(one);
  Tiled *ahead = Next(&to, way), *oneSide = Next(&to, one), *otherSide = Next(&to, other);
  const auto check = [&](Tiled* tiled, int priority) { Check(tiled, priority, mode, matches); };

  if (mode == Mode::Comp_Square) {
    // The square lies ahead and to one side, told by the cell diagonally ahead. Moving up with a
    // match at the upper left, the cells above and to the left get 5 and the corner gets 4.
    const Direction side = Contains(matches, Next(ahead, one)) ? one : other;
    Tiled* corner = Next(ahead, side);
    const bool isThere = Contains(matches, corner);
    check(ahead, FIRST_PRIORITY);
    if (isThere) check(Next(&to, side), FIRST_PRIORITY);
    return check(corner, SECOND_PRIORITY);
  }
  if (mode == Mode::Comp_Area) {
    check(ahead, FIRST_PRIORITY);
    check(Next(ahead, way), FIRST_PRIORITY);
    Tiled *oneEnd = Next(oneSide, one), *otherEnd = Next(otherSide, other);
    const bool isOne = Contains(matches, oneEnd), isOther = !isOne && Contains(matches, otherEnd);
    check(isOne ? oneSide : otherSide, FIRST_PRIORITY);
    // The side whose end is matched too gets 5 and its end 4. If neither end is, the second side
    // gets 5 and the first one 4.
    return check(isOne ? oneEnd : isOther ? otherEnd : oneSide, SECOND_PRIORITY);
  }
  check(oneSide, FIRST_PRIORITY);
  check(otherSide, FIRST_PRIORITY);
  // Asked before the checks, since the first of them removes that piece and a later question would
  // say no. In a line of four at -2, -1, 0 and 1 around the target, -1 and 1 get 5 and -2 gets 4;
  // a line of five has both its ends at 4.
  const bool hasOneEnd = Contains(matches, Next(oneSide, one));
  if (mode == Mode::Comp_SameColor || hasOneEnd) check(Next(oneSide, one), SECOND_PRIORITY);
  if (mode == Mode::Comp_SameColor || !hasOneEnd) check(Next(otherSide, other), SECOND_PRIORITY);
}

}  // namespace boosters
