/*
 * Works out which cells go when a special piece is set off, and whether that is enough for the
 * level's targets. ChainFrom starts at one piece, takes its cells from RangeOf and goes on with
 * each listed special piece among them until no new one turns up. IsFinishedBy then holds the
 * gathered cells against the needs of the target groups. Add keeps a cell from entering a list
 * twice, and the chain comes to an end because of that.
 */
#include "boosters/hints/SpecialRange.h"

#include "board/map/LevelContext.h"

namespace boosters {
namespace {

using board::Direction;
using board::Tiled;

// As far as the line flies: some things stop it.
void AddLine(Cells& range, const Tiled& from, Direction way) {
  for (Tiled* at = from.Neighbor(way); at; at = at->Neighbor(way)) {
    // Added before the test, so the cell that stops the line is hit as well. Add leaves out a cell
    // that is not valid, but the line flies on past it.
    Add(range, at);
    if (at->CanMoveBlocker && at->CanMoveBlocker->CanBlock()) return;
  }
}

Cells RangeOf(Tiled& special) {
  Cells range{&special};
  // The cell must hold a movable piece. An id of none of the kinds below leaves just the piece's
  // own cell as range.
  const int id = special.CanMoveBlocker->Id();
  if (board::IsHLineBlocker(id)) {
    AddLine(range, special, Direction::Left);
    AddLine(range, special, Direction::Right);
  } else if (board::IsVLineBlocker(id)) {
    AddLine(range, special, Direction::Up);
    AddLine(range, special, Direction::Down);
  } else if (board::IsSquareBlocker(id)) {
    for (Direction way : {Direction::Up, Direction::Down, Direction::Left, Direction::Right}) {
      Add(range, special.Neighbor(way));
    }
  } else if (board::IsAreaBlocker(id)) {
    AddArea(range, special);
  }
  return range;
}

}  // namespace

void Add(Cells& cells, Tiled* tiled) {
  if (tiled && tiled->IsValidTiled() && !Contains(cells, tiled)) cells.push_back(tiled);
}
bool Contains(const Cells& cells, const Tiled* tiled) {
  return std::find(cells.begin(), cells.end(), tiled) != cells.end();
}

void AddArea(Cells& cells, const Tiled& center) {
  const board::TiledMap& map = board::Level().Map();
  for (int row = -2; row <= 2; ++row) {
    for (int col = -2; col <= 2; ++col) {
      // Only the four corners have a sum of 4, so 21 of the 25 cells remain.
      if (std::abs(row) + std::abs(col) < 4) Add(cells, map.GetTiled(center.Row() + row, center.Col() + col));
    }
  }
}
void AddRow(Cells& cells, const Tiled& in) {
  for (const auto& tiled : board::Level().Map().TiledArray()) {
    if (tiled->Row() == in.Row()) Add(cells, tiled.get());
  }
}
void AddColumn(Cells& cells, const Tiled& in) {
  for (const auto& tiled : board::Level().Map().TiledArray()) {
    if (tiled->Col() == in.Col()) Add(cells, tiled.get());
  }
}

Cells SpecialsOf(const board::TiledMap& map) {
  Cells specials;
  for (const auto& tiled : map.TiledArray()) {
    if (tiled->IsValidTiled() && !tiled->TopBlocker() && !tiled->TopTopBlocker() && tiled->CanMoveBlocker &&
        tiled->CanMoveBlocker->IsNoColor()) {
      specials.push_back(tiled.get());
    }
  }
  return specials;
}

int SpecialChain::Planes() const {
  return int(std::count_if(specials.begin(), specials.end(), [](const Tiled* special) {
    return board::IsSquareBlocker(special->CanMoveBlocker->Id());
  }));
}

SpecialChain ChainFrom(Tiled& start, const Cells& specials) {
  SpecialChain chain{{}, {&start}};
  // By index, with the size read anew each time: the body appends to this very list, which would
  // invalidate an iterator.
  for (size_t i = 0; i < chain.specials.size(); ++i) {
    for (Tiled* tiled : RangeOf(*chain.specials[i])) {
      Add(chain.range, tiled);
      if (Contains(specials, tiled)) Add(chain.specials, tiled);
    }
  }
  return chain;
}

// A surplus in one group does not help another. With needs of 5 and 2 and hits of 3 and 4, the
// missing are 2 + 0, so two planes are enough and one is not.
bool IsFinishedBy(const BoostTipTargets& targets, const Cells& range, int planes) {
  int missing = 0;
  for (const BoostTipTargetGroup& group : targets) {
    missing += std::max(0, group.Need - group.CountHit([&](Tiled* tiled) { return Contains(range, tiled); }));
  }
  return planes >= missing;
}

}  // namespace boosters
