/*
 * Runs the moves of a merge board on a working copy of its cells. The outermost Act reads the
 * cells, the move changes them and tells its steps, outputs that wait are placed if there is room,
 * and then the cells are written back and the steps returned. Queries go through Cells(), so
 * within an act they see the changes made so far. Hooks such as OnBorn may start further acts or
 * move the rows, so code that goes on after them works with map indexes and not with references to
 * cells.
 */
#include "activities/merge/MergeBoard.h"

#include <cmath>

namespace activities {

using enum MergeBlockType;

// ---------------------------------------------------------------- acts

// What an act leads to is part of it: a thing that is made may open a region, and that move the board.
MergeSteps MergeBoard::Act(const std::function<void()>& act) {
  struct Scope {  // also when something fails: what was paid is off the board
    explicit Scope(MergeBoard& board) : m_board(board) {
      // A nested act goes on with the same cells and steps; reading again here would lose what the
      // outer one has changed.
      if (m_board.m_depth == 0) m_board.m_cells = m_board.ReadCells(), m_board.m_steps.clear();
      ++m_board.m_depth;
    }
    ~Scope() {
      if (--m_board.m_depth == 0) m_board.WriteCells(m_board.m_cells);
    }
    MergeBoard& m_board;
  };
  {
    Scope scope(*this);
    act();
    // Once for the whole act, after its last change and before the cells are written, so that all
    // room it made is used.
    if (m_depth == 1) PlaceOutputs();
  }
  // The scope has closed by now, so depth 0 means that this was the outermost act. A nested one
  // returns nothing, as its steps are in the list of the outer one.
  return m_depth == 0 ? std::exchange(m_steps, {}) : MergeSteps();
}

// The pointer goes into m_cells: it is dead once rows have moved or the map is laid out anew.
MergeCell* MergeBoard::Find(int index) {
  const auto cell = std::ranges::find(m_cells, index, &MergeCell::index);
  return cell == m_cells.end() ? nullptr : &*cell;
}

// ---------------------------------------------------------------- what lies there

std::optional<MergeCell> MergeBoard::CellAt(int index) const {
  for (const MergeCell& cell : Cells())
    if (cell.index == index) return cell;
  return {};
}
const MergeItem* MergeBoard::ItemAt(int index) const {
  const auto cell = CellAt(index);
  return cell ? ItemOf(cell->item) : nullptr;
}

// Under clouds nobody would see it.
std::vector<int> MergeBoard::GetValidTileds() const {
  std::vector<int> free;
  for (const MergeCell& cell : Cells())
    if (cell.item == 0 && cell.mask < 1 && !IsClouded(cell)) free.push_back(cell.index);
  // With row 0 at the bottom the highest row comes first. The sort is stable, so a row still reads
  // from left to right: with 7 columns and 7 rows, 42 to 48 come before 35.
  if (!Geometry().isTopFirst)
    std::ranges::stable_sort(free, std::greater(), [this](int index) { return RowOf(index); });
  return free;
}

std::vector<int> MergeBoard::GetValidTiledsByDistance(int cell) const {
  std::vector<int> free = GetValidTileds();
  // In a straight line: a cell beside it (1) comes before a diagonal one (about 1.41). Equal
  // distances keep the order of GetValidTileds.
  std::ranges::stable_sort(free, {}, [&](int index) {
    return std::hypot(RowOf(index) - RowOf(cell), ColumnOf(index) - ColumnOf(cell));
  });
  return free;
}

// ---------------------------------------------------------------- what can be done

bool MergeBoard::IsDraggable(const MergeCell& cell) const {
  const MergeItem* item = ItemOf(cell.item);
  return item && !item->IsFixed() && cell.mask < 1 && !IsClouded(cell);
}

bool MergeBoard::CheckBlockCanMerge(const MergeItem& item) const {
  // The things of a chain have ids that follow one another, so the next level is ID + 1; Merge
  // relies on that too.
  return item.Level < LastLevel(item.Kind()) && ItemOf(item.ID + 1);
}

// What is about to come free takes part.
bool MergeBoard::CanMerge(const MergeCell& from, const MergeCell& to) const {
  // IsDraggable has to come before the last test: it makes sure that ItemOf finds the thing. The
  // target may have one layer left, the source none.
  return from.index != to.index && from.item == to.item && IsDraggable(from) && to.mask <= 1 &&
         !IsClouded(to) && CheckBlockCanMerge(*ItemOf(from.item));
}

bool MergeBoard::IsTakeable(const MergeCell& cell) const {
  const MergeItem* item = ItemOf(cell.item);
  if (!item || cell.mask > 0 || IsClouded(cell)) return false;
  // A box without outputs can't be opened.
  return item->Kind() == ItemBox ? !item->Outputs.empty() : CanTake(*item);
}

std::optional<std::pair<int, int>> MergeBoard::FindPair() const {
  const std::vector<MergeCell> cells = Cells();
  std::optional<std::pair<int, int>> best;
  int bestWorth = -1;
  for (const MergeCell& from : cells) {
    for (const MergeCell& to : cells) {
      if (from.item == 0 || !CanMerge(from, to)) continue;
      const MergeItem& item = *ItemOf(from.item);
      // Setting something free outweighs the main chain, and that outweighs the level, as long as
      // levels stay below 100: a side item of level 3 onto a masked twin is 203, a main item of
      // level 5 in the open 105. Of equal pairs the first found stays.
      const int worth = (to.mask > 0 ? 200 : 0) + (item.Kind() == MainItem ? 100 : 0) + item.Level;
      if (worth > bestWorth) bestWorth = worth, best = {from.index, to.index};
    }
  }
  return best;
}

// ---------------------------------------------------------------- what the player does

MergeSteps MergeBoard::Drag(int from, int to) {
  return Act([&] {
    MergeCell *source = Find(from), *target = Find(to);
    if (!source || !target || source == target || !IsDraggable(*source) || IsClouded(*target)) return;
    // Merging is tried before the mask is looked at, since a twin under its last layer can be
    // merged with but not swapped.
    if (target->item > 0 && CanMerge(*source, *target)) return Merge(*source, *target);
    if (target->mask > 0) return;
    const MergeItem* other = ItemOf(target->item);
    if (other && other->IsFixed()) return;
    const bool isFree = target->item == 0;
    std::swap(source->item, target->item);
    // Outputs that still wait go along with the thing they came out of.
    std::swap(source->outputs, target->outputs);
    // After the swap a bubble can be in the source cell only if it was the target, so it went from
    // `to` to `from`.
    if (source->IsBubble()) OnBubbleMoved(to, from);
    Tell({.kind = isFree ? MergeStep::Moved : MergeStep::Swapped,
          .cell = to,
          .from = from,
          .item = target->item});
  });
}

MergeSteps MergeBoard::Tap(int index) {
  return Act([&] {
    MergeCell* cell = Find(index);
    if (!cell || !IsTakeable(*cell)) return;
    const MergeItem& item = *ItemOf(cell->item);
    // Emptied before anything comes out, so that what was in a box can lie in its place.
    cell->item = 0;
    const size_t at = m_steps.size();
    Tell({.kind = MergeStep::Taken, .cell = index, .item = item.ID});
    if (item.Kind() == ItemBox) return PlaceOrKeep(item.Outputs, index, false);
    rewards::RewardList given = Take(item, index);
    // Take may tell steps of its own and make the list grow, so the step is found again by its
    // position.
    m_steps[at].rewards = std::move(given);
  });
}

MergeSteps MergeBoard::Delete(int index) {
  return Act([&] {
    MergeCell* cell = Find(index);
    if (!cell || !IsDraggable(*cell)) return;
    // Told first, while the cell still knows what lay there.
    Tell({.kind = MergeStep::Deleted, .cell = index, .item = cell->item});
    cell->item = 0;
    cell->outputs.clear();
  });
}

// What a merge releases lies there before its clip has ended, and behind the button when there is no room.
void MergeBoard::Merge(MergeCell& from, MergeCell& to) {
  const MergeItem& made = *ItemOf(from.item + 1);
  // Kept as a number, because the hooks at the end may move rows and leave `to` pointing nowhere.
  const int cell = to.index;
  // The source is empty before Release, so it counts as room for what the merge brings.
  from.item = 0;
  to.item = made.ID;
  std::ranges::move(std::exchange(from.outputs, {}), std::back_inserter(to.outputs));
  Tell({.kind = MergeStep::Merged, .cell = cell, .from = from.index, .item = made.ID});
  // The cell itself comes free before its outputs are placed and OnBorn hears of it.
  HitMask(to, false);
  for (MergeCell& other : m_cells) {
    // Counted in rows and columns, so only the four sides are hit, and the end of one row isn't
    // beside the start of the next: with 7 columns, 6 and 7 are 1 + 6 = 7 apart.
    const int distance =
        std::abs(RowOf(other.index) - RowOf(cell)) + std::abs(ColumnOf(other.index) - ColumnOf(cell));
    if (distance == 1 && !IsClouded(other)) HitMask(other, true);
  }
  OnBorn(made, MergeBlockBornType::MergeUpgrade);
  Release(made, cell);
  OnMerged(made, cell);
}

// The last layer goes only by a merge on the cell itself.
void MergeBoard::HitMask(MergeCell& cell, bool isBeside) {
  // From 3 layers, two merges beside it leave 1, and further ones beside it change nothing. The
  // same test keeps a mask from going below 0.
  if (cell.mask < (isBeside ? 2 : 1)) return;
  --cell.mask;
  Tell({.kind = MergeStep::Unmasked, .cell = cell.index, .item = cell.item, .count = cell.mask});
}

// ---------------------------------------------------------------- what comes

void MergeBoard::Put(MergeCell& cell, int itemId, int from, MergeBlockBornType how, int mask) {
  // The caller has made sure that the cell is free and the id known. OnBorn comes last, as it may
  // move the board, after which `cell` must not be used.
  cell.item = itemId;
  cell.mask = mask;
  Tell({.kind = MergeStep::Placed, .cell = cell.index, .from = from, .item = itemId, .count = mask});
  OnBorn(*ItemOf(itemId), how);
}

// Without room or with an unknown id nothing is placed or told, so callers that take payment check
// first.
void MergeBoard::PlaceFirst(int itemId) {
  const std::vector<int> free = GetValidTileds();
  if (!free.empty() && ItemOf(itemId)) Put(*Find(free.front()), itemId, -1, MergeBlockBornType::MergePop);
}

void MergeBoard::PlaceOrKeep(const std::vector<int>& items, int from, bool isNearest) {
  for (int item : items) {
    if (!ItemOf(item)) continue;
    // Looked up anew for each item: the one before has filled a cell, and its OnBorn may have
    // changed more.
    const std::vector<int> free = isNearest ? GetValidTiledsByDistance(from) : GetValidTileds();
    if (!free.empty()) {
      Put(*Find(free.front()), item, from, MergeBlockBornType::MergePop);
    } else {
      Keep(item);
      Tell({.kind = MergeStep::Kept, .from = from, .item = item});
    }
  }
}

void MergeBoard::PlaceOutputs() {
  // By position and not by iterator, since Put may replace cells while the loop runs.
  for (size_t i = 0; i < m_cells.size(); ++i) {
    while (!m_cells[i].outputs.empty()) {
      const int index = m_cells[i].index;
      const std::vector<int> free = GetValidTiledsByDistance(index);
      // No room for this one means none for the others; they stay stored on their cells until a
      // later act.
      if (free.empty()) return;
      // 2000305 is item 305 under a mask of 2, and plain 305 has no mask.
      const int output = m_cells[i].outputs.front(), item = output % MASK_OUTPUT_ENCODE_BASE;
      // Taken off the list before Put, whose hooks may shift the cells; an unknown id is dropped
      // this way too.
      m_cells[i].outputs.erase(m_cells[i].outputs.begin());
      if (ItemOf(item))
        Put(*Find(free.front()), item, index, MergeBlockBornType::MergePop, output / MASK_OUTPUT_ENCODE_BASE);
    }
  }
}

// ---------------------------------------------------------------- the map

void MergeBoard::LayOut() {
  m_cells.clear();
  const MergeMap* map = Map();
  if (!map) return;
  // Just the first rows: of a map with 7 columns and 9 rows, a board of 7 rows gets cells 0 to 48,
  // and MoveRows brings the rest.
  const int shown = std::min(Geometry().rows, map->rows) * map->columns;
  for (int i = 0; i < shown; ++i)
    m_cells.push_back({i, map->items[size_t(i)], map->masks[size_t(i)], map->regions[size_t(i)]});
  // Over a copy, because OnBorn may change m_cells.
  for (const MergeCell& cell : std::vector(m_cells))
    if (const MergeItem* item = ItemOf(cell.item); item && cell.mask < 1 && !IsClouded(cell))
      OnBorn(*item, MergeBlockBornType::MapPreset);
}

// What lay under the clouds counts as made from now on, not as the map is laid out.
void MergeBoard::OnRegionOpened(int region, int rowsToMove) {
  Tell({.kind = MergeStep::Opened, .count = region});
  for (const MergeCell& cell : std::vector(m_cells))
    if (const MergeItem* item = ItemOf(cell.item); item && cell.mask < 1 && cell.region == region)
      OnBorn(*item, MergeBlockBornType::MapPreset);
  // Last, so that things in rows about to leave have still counted as made.
  if (rowsToMove > 0) MoveRows(rowsToMove);
}

void MergeBoard::MoveRows(int rows) {
  const MergeMap* map = Map();
  if (!map || m_cells.empty()) return;
  const size_t count = size_t(rows * map->columns);
  const int next = m_cells.back().index + 1;
  // All the rows come or none: with cells up to 48 and 7 columns, a move by 2 needs a map of at
  // least 63 tiles. Masks and regions have to be as long as the items.
  if (size_t(next) + count > map->items.size()) return;
  for (size_t i = size_t(next); i < size_t(next) + count; ++i)
    m_cells.push_back({int(i), map->items[i], map->masks[i], map->regions[i]});
  // The new rows are added before the old ones go, so there are enough cells to remove even when
  // more rows move than were shown.
  const std::vector gone(m_cells.begin(), m_cells.begin() + std::ptrdiff_t(count));
  m_cells.erase(m_cells.begin(), m_cells.begin() + std::ptrdiff_t(count));
  Tell({.kind = MergeStep::RowsMoved, .count = rows});
  for (auto cell = gone.rbegin(); cell != gone.rend(); ++cell) {
    if (cell->IsBubble()) {
      // A bubble isn't kept behind the button; its owner is told that it has ended. What is still
      // masked leaves with its row.
      OnBubbleGone(cell->index);
    } else if (ItemOf(cell->item) && cell->mask < 1) {
      Keep(cell->item);
      Tell({.kind = MergeStep::Kept, .from = cell->index, .item = cell->item});
    }
  }
}

// ---------------------------------------------------------------- bubbles

MergeSteps MergeBoard::PutBubble(int itemId, int from) {
  return Act([&] {
    const std::vector<int> free = GetValidTiledsByDistance(from);
    if (free.empty() || !ItemOf(itemId)) return;
    // Item 305 is stored as 10305. OnBorn waits until the bubble is freed.
    Find(free.front())->item = itemId + MergeCell::kBubble;
    Tell({.kind = MergeStep::Bubbled, .cell = free.front(), .from = from, .item = itemId});
  });
}

MergeSteps MergeBoard::BurstBubble(int index) {
  return Act([&] {
    MergeCell* cell = Find(index);
    if (!cell || !cell->IsBubble()) return;
    // InBubble reads the cell, so the step is told before it is emptied.
    Tell({.kind = MergeStep::Burst, .cell = index, .item = cell->InBubble()});
    cell->item = 0;
    OnBubbleGone(index);
  });
}

MergeSteps MergeBoard::FreeBubble(int index) {
  return Act([&] {
    MergeCell* cell = Find(index);
    // A cell without a bubble gives id 0, for which there is no item, so nothing happens.
    const MergeItem* item = cell ? ItemOf(cell->InBubble()) : nullptr;
    if (!item) return;
    // A plain thing before the hooks run: if OnBorn moves its row off the board, it is kept like
    // others and not dropped as a bubble.
    cell->item = item->ID;
    Tell({.kind = MergeStep::Freed, .cell = index, .item = item->ID});
    OnBubbleGone(index);
    OnBorn(*item, MergeBlockBornType::MergePop);
  });
}

}  // namespace activities
