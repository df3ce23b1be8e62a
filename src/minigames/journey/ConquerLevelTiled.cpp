/*
 * Finds which pieces go after a swap and which swaps are worth making. CheckMatch gathers like
 * pieces outward from one cell, lets each drop out again if too few like it lie beside it, picks
 * the rows and columns that count, and marks the result. The marks stay on the board until Clear,
 * and a marked piece can no longer start or extend a search. FindMoves therefore tries its swaps
 * on copies. Cells are numbered row by row, nine to a row.
 */
#include "minigames/journey/ConquerLevelTiled.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

namespace minigames {
namespace {

constexpr int COLS = ConquerLevelTileds::COLS;

int RowOf(int guid) { return guid / COLS; }
int ColOf(int guid) { return guid % COLS; }
bool Has(const std::vector<int>& list, int guid) { return std::ranges::find(list, guid) != list.end(); }

// Those that lie in the same row, or column, as most others do.
template <class Place>
size_t MostInOne(const std::vector<int>& list, Place placeOf) {
  size_t most = 0;
  for (int guid : list) {
    const auto isThere = [&](int other) { return placeOf(other) == placeOf(guid); };
    most = std::max(most, size_t(std::ranges::count_if(list, isThere)));
  }
  return most;
}

template <class Place>
std::vector<int> InLineWithFirst(const std::vector<int>& list, Place placeOf) {
  std::vector<int> line;
  for (int guid : list) {
    if (placeOf(guid) == placeOf(list.front())) line.push_back(guid);
  }
  return line;
}

void AddNew(const std::vector<int>& list, std::vector<int>& to) {
  for (int guid : list) {
    if (!Has(to, guid)) to.push_back(guid);
  }
}

}  // namespace

ConquerLevelTileds::ConquerLevelTileds(const std::vector<int>& ids) {
  // Cells that fill no whole row are dropped: 20 ids give 18 cells.
  m_tileds.resize(ids.size() / COLS * COLS);
  for (size_t i = 0; i < m_tileds.size(); ++i) {
    if (ids[i] >= 1 && ids[i] <= Kinds) m_tileds[i].Id = ids[i];
  }
}

int ConquerLevelTileds::GuidAt(int row, int col) const {
  // Row and column are checked apart, so a step right from cell 8 gives -1 and not cell 9.
  return row >= 0 && row < Rows() && col >= 0 && col < COLS ? row * COLS + col : -1;
}

int ConquerLevelTileds::Next(int guid, Step step) const {
  return GuidAt(RowOf(guid) + step.row, ColOf(guid) + step.col);
}

bool ConquerLevelTileds::AreNeighbors(int guid, int other) const {
  return std::abs(RowOf(guid) - RowOf(other)) + std::abs(ColOf(guid) - ColOf(other)) == 1;
}

void ConquerLevelTileds::FindMatchesAround(int guid, std::vector<int>& found) const {
  if (!(*this)[guid].CanMove()) return;
  // A cell stays in the list while its own call runs, so the recursion cannot come back to it. It
  // is judged only at the end, when its neighbors have been judged.
  found.push_back(guid);
  for (Step step : {Step{0, -1}, {0, 1}, {-1, 0}, {1, 0}}) {
    for (int next = Next(guid, step); IsSame(next, (*this)[guid].Id) && !Has(found, next);
         next = Next(next, step))
      FindMatchesAround(next, found);
  }
  FilterInvalidNeighbors(guid, found);
}

// Keeps what lies in a line of three, or at the corner of a square. Pieces that are going still count here.
void ConquerLevelTileds::FilterInvalidNeighbors(int guid, std::vector<int>& found) const {
  std::vector<int> neighbors;
  for (Step step : {Step{0, -1}, {0, 1}, {-1, 0}, {1, 0}}) {
    int count = 0;
    for (int next = Next(guid, step); next >= 0 && (*this)[next].Id == (*this)[guid].Id;
         next = Next(next, step)) {
      neighbors.push_back(next);
      ++count;
    }
    // Two alike in one direction already make three with this cell, whatever lies elsewhere.
    if (count > 1) return;
  }
  // With at most one alike on each side, three neighbors must include two opposite ones, hence a
  // line. Two may only form a corner, so both must still be in the list.
  const bool stays =
      neighbors.size() > 2 ||
      (neighbors.size() == 2 && std::ranges::all_of(neighbors, [&](int each) { return Has(found, each); }));
  if (!stays) std::erase(found, guid);
}

std::vector<int> ConquerLevelTileds::CheckSquare(int orign) const {
  const int id = (*this)[orign].Id;
  for (int col : {-1, 1}) {
    for (int row : {1, -1}) {
      const int side = Next(orign, {0, col}), upright = Next(orign, {row, 0}),
                slant = Next(orign, {row, col});
      if (IsSame(side, id) && IsSame(upright, id) && IsSame(slant, id)) return {orign, side, upright, slant};
    }
  }
  return {};
}

std::vector<int> ConquerLevelTileds::CheckMatch(int orign) {
  std::vector<int> candidates, matched;
  FindMatchesAround(orign, candidates);
  if (candidates.size() < 3) return {};
  const size_t inRow = MostInOne(candidates, RowOf), inCol = MostInOne(candidates, ColOf);
  const std::vector<int> row = InLineWithFirst(candidates, RowOf), col = InLineWithFirst(candidates, ColOf);
  // A bare square has two in a row and two in a column. The row through the first candidate then
  // has two cells, and all candidates are taken.
  if (inRow == inCol) {
    if (row.size() >= 3) AddNew(row, matched);
    if (row.size() == 2) AddNew(candidates, matched);
    if (col.size() >= 3) AddNew(col, matched);
  } else {
    const auto& [along, across] = inRow > inCol ? std::tie(row, col) : std::tie(col, row);
    if (along.size() < 3) return {};
    AddNew(along, matched);
    if (std::max(inRow, inCol) >= 4 && std::min(inRow, inCol) >= 3) AddNew(across, matched);
  }
  if (matched.size() < 3) return {};
  // Must come before the marking, because CheckSquare passes over marked pieces. It adds the
  // square's cells that the line has left out.
  AddNew(CheckSquare(orign), matched);
  for (int guid : matched) m_tileds[size_t(guid)].IsDestroy = true;
  return matched;
}

std::vector<std::pair<int, int>> ConquerLevelTileds::FindMoves() const {
  std::vector<std::pair<int, int>> moves;
  for (int guid = 0; guid < Count(); ++guid) {
    // Looking only right and down meets each pair of neighbors once.
    for (Step step : {Step{0, 1}, {1, 0}}) {
      const int other = Next(guid, step);
      if (other < 0 || !(*this)[guid].CanMove() || !(*this)[other].CanMove()) continue;
      ConquerLevelTileds after = *this;
      after.Switch(guid, other);
      const bool first = !after.CheckMatch(guid).empty(), second = !after.CheckMatch(other).empty();
      if (first || second) moves.emplace_back(guid, other);
    }
  }
  return moves;
}

}  // namespace minigames
