/*
 * Copies a live board cell into its stored record and reads the tower's item and map rows out of
 * the binary tables.
 */
#include "activities/merge/tower/Merge4ActivityData.h"

#include "config/TableFormat.h"

namespace activities {

void Merge4ActivityBoardItemData::SetCell(const MergeCell& cell) {
  index = cell.index, itemId = cell.mask, blockItemId = cell.item;
  // An unchanged queue is left untouched, so the stored list isn't cleared and refilled for
  // nothing.
  if (pendingOutputItems.List() == cell.outputs) return;
  pendingOutputItems.Clear();
  for (const int output : cell.outputs) pendingOutputItems.Add(output);
}

void Merge4ActivityItemTableData::Load(config::BinaryHelper& in) {
  Fields(*this, [&](std::string_view, auto& column) { config::ReadJoined<','>(in, column); });
  // Reward must be read first, since the list of bundles is split from it.
  Rewards = MergeIds(Reward, '|');
}

void Merge4ActivityMapTableData::Load(config::BinaryHelper& in) {
  Fields(*this, [&](std::string_view, auto& column) { config::ReadJoined<separator>(in, column); });
  Build();
}

}  // namespace activities
