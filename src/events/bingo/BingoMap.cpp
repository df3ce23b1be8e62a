/*
 * Deals the windows that a house is to light, hands them out one by one, and finds the line that a
 * window completes. LayOutBingo picks three lines that cover about as many windows as asked, then
 * adds decoys that finish no further line. A window where chosen lines cross stands in its list
 * more than once, and TakeNextTile relies on that. Nothing is kept between calls; the caller holds
 * the list and the map.
 */
#include "events/bingo/BingoMap.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>
#include <cstdlib>

#include "core/utils/Random.h"

namespace events {
namespace {

using Tiles = uint64_t;  // a bit for each window
using Three = std::vector<const BingoLine*>;
static_assert(kLargestBingoMap * kLargestBingoMap <= 64);

struct Choice {
  Three lines;
  Tiles tiles = 0;
  int weight = 0;  // a diagonal comes as often as any row
};

constexpr Tiles BitOf(int tile) { return Tiles(1) << tile; }
Tiles TilesOf(const BingoLine& line) {
  Tiles tiles = 0;
  for (int tile : line) tiles |= BitOf(tile);
  return tiles;
}

struct House {
  explicit House(int side) : side(side), lines(LinesOfBingo(side)) {
    for (const BingoLine& line : lines) masks.push_back(TilesOf(line));
  }
  auto CountLines(Tiles lit) const {
    return std::ranges::count_if(masks, [=](Tiles line) { return (line & lit) == line; });
  }
  int side;
  std::vector<BingoLine> lines;
  std::vector<Tiles> masks;
};

// All ways to have three lines, and no fourth one, that cover as many windows.
std::vector<Choice> FindLines(const House& house, int covered) {
  // A nearer triple empties the list, an equal one joins it. In a house of 5, a row, a column and
  // a diagonal with three separate crossings cover 15 - 3 = 12; asked for 14, it keeps those of 13
  // and 15.
  std::vector<Choice> nearest;
  int distance = house.side * house.side;
  const auto weightOf = [&](size_t line) { return line < size_t(house.side) * 2 ? 1 : house.side; };
  for (size_t a = 0; a < house.lines.size(); ++a) {
    for (size_t b = a + 1; b < house.lines.size(); ++b) {
      for (size_t c = b + 1; c < house.lines.size(); ++c) {
        const Tiles tiles = house.masks[a] | house.masks[b] | house.masks[c];
        const int off = std::abs(std::popcount(tiles) - covered);
        if (off > distance || house.CountLines(tiles) != kLinesOfBingoMap) continue;
        if (off < distance) nearest.clear();
        distance = off;
        nearest.push_back({.lines = {&house.lines[a], &house.lines[b], &house.lines[c]},
                           .tiles = tiles,
                           .weight = weightOf(a) * weightOf(b) * weightOf(c)});
      }
    }
  }
  return nearest;
}

// Needs at least one choice. With weights 1, 5 and 25, a draw of 6 goes to 5, to 0, then below
// zero: the third; 1 to 5 take the second.
const Choice& Draw(const std::vector<Choice>& choices) {
  int total = 0;
  for (const Choice& choice : choices) total += choice.weight;
  int drawn = core::Utils::RandomRange(0, total);
  return *std::ranges::find_if(choices, [&](const Choice& one) { return (drawn -= one.weight) < 0; });
}

// Windows by which no further line gets whole.
std::vector<int> DrawDecoys(const House& house, Tiles lit, int count) {
  // A decoy taken joins lit, so the next is tested against it, too. Fewer than count may come
  // back; LayOutBingo then draws other lines.
  std::vector<int> free, decoys;
  for (int tile = 0; tile < house.side * house.side; ++tile) {
    if (!(lit & BitOf(tile))) free.push_back(tile);
  }
  for (int tile : core::Utils::ShuffleList(free)) {
    if (int(decoys.size()) >= count) break;
    if (house.CountLines(lit | BitOf(tile)) != kLinesOfBingoMap) continue;
    lit |= BitOf(tile);
    decoys.push_back(tile);
  }
  std::ranges::sort(decoys);
  return decoys;
}

}  // namespace

std::vector<BingoLine> LinesOfBingo(int side) {
  std::vector<BingoLine> lines(size_t(side) * 2 + 2);
  for (int i = 0; i < side; ++i) {
    for (int j = 0; j < side; ++j) {
      lines[size_t(i) * 2].push_back(i * side + j);
      lines[size_t(i) * 2 + 1].push_back(j * side + i);
    }
    lines[size_t(side) * 2].push_back(i * side + i);
    lines[size_t(side) * 2 + 1].push_back((i + 1) * (side - 1));
  }
  return lines;
}

std::vector<int> LayOutBingo(int side, BingoTiledCount count) {
  const House house(std::clamp(side, kSmallestBingoMap, kLargestBingoMap));
  const std::vector<Choice> choices = FindLines(house, count.tiled - count.decoys);
  constexpr int kDraws = 100;  // an unlucky one leaves no room for all decoys
  const Choice* chosen = nullptr;
  std::vector<int> stamps;
  for (int i = 0; i < kDraws && (!chosen || int(stamps.size()) < count.decoys); ++i) {
    chosen = &Draw(choices);
    stamps = DrawDecoys(house, chosen->tiles, count.decoys);
  }
  for (const BingoLine* line : chosen->lines) stamps.insert(stamps.end(), line->begin(), line->end());
  return stamps;
}

bool CanLayOutBingo(int side, BingoTiledCount count) {
  // LayOutBingo would clamp the side and deal another house.
  if (side < kSmallestBingoMap || side > kLargestBingoMap) return false;
  Tiles lit = 0;
  for (int tile : LayOutBingo(side, count)) lit |= BitOf(tile);
  return std::popcount(lit) == count.tiled;
}

// A number met twice goes first, with all its copies: {7, 0, 1, 2, 1, 3} gives 1 and leaves {7, 0,
// 2, 3}. Each of three lines has at most two crossings, fewer than a side, so its last window lies
// on no other of them, and no window completes two.
int TakeNextTile(std::vector<int>& left) {
  if (left.empty()) return -1;
  Tiles seen = 0;
  for (const int tile : left) {
    if (seen & BitOf(tile)) return std::erase(left, int(tile)), tile;
    seen |= BitOf(tile);
  }
  const auto at = left.begin() + core::Utils::RandomRange(0, int(left.size()));
  const int tile = *at;
  left.erase(at);
  return tile;
}

BingoLine FindNewLine(const std::vector<int>& map, int tile) {
  const int side = int(std::sqrt(double(map.size())));
  if (tile < 0 || tile >= side * side) return {};
  const std::vector<BingoLine> lines = LinesOfBingo(side);
  const auto isLit = [&](int one) { return map[size_t(one)] > 0; };
  for (int index : {tile / side * 2, tile % side * 2 + 1, side * 2, side * 2 + 1}) {
    const BingoLine& line = lines[size_t(index)];
    if (std::ranges::count(line, tile) && std::ranges::all_of(line, isLit)) return line;
  }
  return {};
}

}  // namespace events
