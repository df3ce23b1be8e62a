/*
 * Counts progress on pass tasks, resets the pass for a new run, and remembers levels as bits in
 * one number.
 */
#include "activities/merge/pass/MergePassData.h"

namespace activities {

bool MergePassTaskItem::TryAddProgress(int itemId) {
  const MergePassTableData* row = config();
  if (IsFinish() || !row || row->GetTarget().item != itemId) return false;
  progress += 1;
  return true;
}

void MergePassData::Begin(int activity, int loop) {
  // Has to be read before the next line clears it, or a pass meant for this run would be lost.
  isVip = isNextVip.Get();
  isNextVip = false;
  isSettle = false;
  activityId = activity;
  loopNum = loop;
  popMainItemLevels = 0;
  popPassTaskLevels = 0;
  items.Clear();
}

bool MergePassData::TryMark(storage::StorageField<int>& levels, int level) {
  // Level 10 sets bit 10, which is 1024; marking it again finds the bit and returns false.
  const unsigned bits = unsigned(levels.Get()), bit = 1u << (unsigned(level) % 32);
  if (bits & bit) return false;
  levels = int(bits | bit);
  return true;
}

}  // namespace activities
