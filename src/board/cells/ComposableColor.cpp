/*
 * Looks for a colour that would give five in a line if a piece of it came to rest at the landing
 * cell. Each layout helper walks from cell to cell and returns the shared colour, or 0 when the
 * layout doesn't fit. FindComposableColor() tries them in a fixed order, and the first colour
 * found wins. Lines that need no swap, and pieces still falling from the feed, are looked at only
 * when automatic is set.
 */
#include "board/cells/ComposableColor.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

using D = Direction;

// A missing cell stays missing along the chain, and ColorOf() gives it 0, so the layouts need no
// checks at the board's edge.
const Tiled* Next(const Tiled* tiled, D d) { return tiled ? tiled->Neighbor(d) : nullptr; }
const Tiled* Next(const Tiled* tiled, D first, D second) { return Next(Next(tiled, first), second); }

// Of a piece that could match; 0 for anything else.
int ColorOf(const Tiled* tiled) {
  if (!tiled || !tiled->ActiveMatch() || tiled->TopTopBlocker()) return 0;
  const Blocker& piece = *tiled->CanMoveBlocker;
  const Blocker* top = tiled->TopBlocker();
  if (piece.IsNoColor() || (top && top->SubType() == BlockSubType::HideMiddle)) return 0;
  // Values below 0 become 0, so the callers can test a colour as true or false.
  return std::max(piece.Color(), 0);
}

// The start cell counts too: colours 2, 2, 3 give 2, and a start without a colour gives 0.
int RunLength(const Tiled* tiled, D way) {
  const int color = ColorOf(tiled);
  int length = 0;
  for (; color && ColorOf(tiled) == color; tiled = Next(tiled, way)) ++length;
  return length;
}

bool CanSwitch(const Tiled* tiled) { return tiled && tiled->CanSwitch(); }

// A piece of this colour above or below can be swapped in.
bool CanSwapIn(const Tiled* tiled, int color) {
  for (D way : {D::Up, D::Down}) {
    const Tiled* near = Next(tiled, way);
    if (ColorOf(near) == color && CanSwitch(near)) return true;
  }
  return false;
}

// One piece of the colour beside the landing cell, then a gap that a swap fills, then two more.
int GapBeyond(const Tiled* landing, D way) {
  const Tiled* near = Next(landing, way);
  const int color = ColorOf(near);
  // A run of exactly 1 means that the gap holds another colour or none. For Right the row reads
  // landing, 2, gap, 2, 2, and a 2 swapped in from above or below the gap makes five.
  if (!color || RunLength(near, way) != 1 || ColorOf(Next(landing, Opposite(way))) == color) return 0;
  const Tiled* gap = Next(near, way);
  const Tiled* far = Next(gap, way);
  return CanSwitch(gap) && CanSwapIn(gap, color) && ColorOf(far) == color && RunLength(far, way) == 2 ? color
                                                                                                      : 0;
}

// One piece on one side, a gap on the other, and two more beyond that.
int GapBeside(const Tiled* landing, D way) {
  const Tiled* near = Next(landing, way);
  const int color = ColorOf(near);
  const Tiled* gap = Next(landing, Opposite(way));
  const Tiled* far = Next(gap, Opposite(way));
  // For Left the row reads 2, landing, gap, 2, 2, and the swap into the gap joins them to five.
  return color && RunLength(near, way) == 1 && CanSwitch(gap) && CanSwapIn(gap, color) &&
                 ColorOf(far) == color && ColorOf(Next(far, Opposite(way))) == color
             ? color
             : 0;
}

// Two pairs in the row above or below, with the gap right at the landing cell.
int PairsBeside(const Tiled* gap) {
  const Tiled* left = Next(gap, D::Left);
  const Tiled* right = Next(gap, D::Right);
  const int color = ColorOf(left);
  // Two on each side and the landing piece swapped up or down into the gap make five.
  return color && color == ColorOf(right) && RunLength(left, D::Left) == 2 && RunLength(right, D::Right) == 2
             ? color
             : 0;
}

// The same in the column beside the entry.
int PairsAround(const Tiled* gap) {
  const int color = ColorOf(Next(gap, D::Up));
  return color && CanSwitch(gap) && ColorOf(Next(gap, D::Up, D::Up)) == color &&
                 ColorOf(Next(gap, D::Down)) == color && ColorOf(Next(gap, D::Down, D::Down)) == color
             ? color
             : 0;
}

// A piece below, a gap that a piece beside it fills, and two more.
int GapBelow(const Tiled* below) {
  const int color = ColorOf(below);
  const Tiled* gap = Next(below, D::Down);
  // Landing, below, gap and the two under it make five in the column once a side piece fills the
  // gap.
  if (!color || !CanSwitch(gap) || ColorOf(Next(gap, D::Down)) != color ||
      ColorOf(Next(gap, D::Down, D::Down)) != color) {
    return 0;
  }
  for (D side : {D::Left, D::Right}) {
    const Tiled* near = Next(gap, side);
    if (ColorOf(near) == color && CanSwitch(near)) return color;
  }
  return 0;
}

// Pieces on their way down from an entry.
struct Falling {
  int count = 0, color = 0;
  bool isMixed = false;
  const Tiled* last = nullptr;
};
Falling FallingBelow(const Tiled& feed) {
  Falling falling;
  const Tiled* previous = &feed;
  // The count of cells bounds the walk in case the next cells form a loop that misses the feed.
  for (int i = 0; i < Level().Map().TiledCount(); ++i) {
    Tiled* cell = previous->GetNextTiled();
    if (!cell || cell == &feed || !cell->CheckCanArriveFromLineTiled(previous, false)) break;
    if (const Blocker* piece = cell->CanMoveBlocker) {
      if (!piece->Falling) break;
      falling.isMixed = falling.count > 0 && piece->Color() != falling.color;
      // The piece of another colour isn't counted, so last stays on the one before it.
      if (falling.isMixed) break;
      ++falling.count;
      falling.color = std::max(piece->Color(), 0);
      falling.last = cell;
    }
    previous = cell;
  }
  return falling;
}

}  // namespace

int FindComposableColor(const Tiled* landing, const Tiled& feed, bool automatic) {
  if (!landing || !landing->IsValidTiled()) return 0;
  const Tiled* below = landing->GetNeighborBottom();
  const Tiled* above = landing->GetNeighborTop();
  const Tiled* left = landing->GetNeighborLeft();
  const Tiled* right = landing->GetNeighborRight();
  if (automatic) {
    // A run of 4 on one side, or 1 on the left and 3 on the right of the same colour, makes five
    // with the new piece.
    const int leftRun = RunLength(left, D::Left), rightRun = RunLength(right, D::Right);
    if (leftRun > 3) return ColorOf(left);
    if (rightRun > 3) return ColorOf(right);
    if (ColorOf(left) && ColorOf(left) == ColorOf(right) && leftRun + rightRun > 3) return ColorOf(left);
  }
  if (int color = GapBeyond(landing, D::Right)) return color;
  if (int color = GapBeyond(landing, D::Left)) return color;
  if (int color = GapBeside(landing, D::Left)) return color;
  if (int color = GapBeside(landing, D::Right)) return color;
  for (const Tiled* gap : {below, above}) {
    if (!gap || !(gap->IsEmptyTiled() || (ColorOf(gap) && CanSwitch(gap)))) continue;
    if (int color = PairsBeside(gap)) return color;
  }
  const Falling falling = automatic ? FallingBelow(feed) : Falling{};
  // Four alike on their way and the new one behind them make five.
  if (falling.count == 4 && !falling.isMixed) return falling.color;
  if (int color = GapBelow(below)) return color;
  if (int color = PairsAround(feed.GetNeighborLeft())) return color;
  if (int color = PairsAround(feed.GetNeighborRight())) return color;
  if (!automatic || falling.isMixed) return 0;
  // The count starts at the last falling piece seen, or right below the landing cell if there is
  // none.
  const Tiled* first = falling.last ? falling.last : below;
  return RunLength(first, D::Down) > 3 ? ColorOf(first) : 0;
}

}  // namespace board
