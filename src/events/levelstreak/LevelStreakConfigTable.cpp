/*
 * Finds what a streak length means in the configured rows: its tier, or the milestone it hits
 * exactly. A milestone is either one fixed number or repeats at an interval.
 */
#include "events/levelstreak/LevelStreakConfigTable.h"

#include <algorithm>

namespace events {

bool LevelStreakConfigData::IsMilestone(int streak) const {
  if (LevelStreakConfigType(Type) != LevelStreakConfigType::Milestone) return false;
  if (!IsDynamic) return streak == StreakNum;
  // With StreakNum 50 and DynamicInterval 10, 60 and 70 match but 50 itself does not. The interval
  // is tested first because a remainder by 0 is undefined.
  return DynamicInterval > 0 && streak > StreakNum && (streak - StreakNum) % DynamicInterval == 0;
}

// One beyond all tiers is of the last.
int LevelStreakConfigTable::TierOf(int streak) const {
  const LevelStreakConfigData* found = nullptr;
  for (const LevelStreakConfigData& row : Rows()) {
    if (LevelStreakConfigType(row.Type) != LevelStreakConfigType::Tier) continue;
    if (row.MinStreak <= streak && streak <= row.MaxStreak) return std::max(row.TierLevel, 1);
    // Keeps the highest tier seen, so the order of the rows does not matter.
    if (!found || row.TierLevel > found->TierLevel) found = &row;
  }
  return found ? std::max(found->TierLevel, 1) : 1;
}

const LevelStreakConfigData* LevelStreakConfigTable::GetMilestoneConfig(int streak) const {
  const auto row = std::ranges::find_if(Rows(), [=](const auto& row) { return row.IsMilestone(streak); });
  return row == Rows().end() ? nullptr : &*row;
}

int LevelStreakConfigTable::GetMaxMilestoneBelow(int streak) const {
  while (streak > 0 && !GetMilestoneConfig(streak)) --streak;
  return std::max(streak, 0);
}

}  // namespace events
