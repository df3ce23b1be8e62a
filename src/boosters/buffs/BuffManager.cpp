/*
 * Manages the player's running buffs that raise how much is collected of an obstacle. Adding a
 * buff prolongs one that runs for the same obstacle, or else starts a new one. Only
 * CheckBuffState() compares end times, so a buff counts until that has removed it.
 */
#include "boosters/buffs/BuffManager.h"

#include <algorithm>

#include "core/time/TimeUtils.h"
#include "player/User.h"

namespace boosters {
namespace {

using core::TimeUtils::GetTotalSecondsFromAppTime;
using player::User;

// Null for an unknown ID and for other types of buff, so callers skip both alike.
const BuffTableData* RowOf(int buffId) {
  const BuffTableData* row = config::GameTable::BuffTableAsset.Lookup(buffId);
  return row && BuffType(row->Type) == BuffType::enAddCollect ? row : nullptr;
}

// Of the same obstacle.
int RunningLike(const BuffTableData& buff) {
  for (const db::SqlBuffTableData& running : User::Instance().Buffs.All()) {
    const BuffTableData* row = RowOf(running.Id);
    if (row && row->BlockerId == buff.BlockerId) return running.Id;
  }
  return 0;
}

}  // namespace

void BuffManager::AddBuff(int buffId, int buffCount) {
  const BuffTableData* row = RowOf(buffId);
  if (!row || buffCount < 1) return;
  const int running = RunningLike(*row);
  db::SqlBuffTableData& buff = User::Instance().Buffs.Edit(running > 0 ? running : buffId);
  // A new buff counts from now: a LifeTime of 600 with a count of 2 ends in 1200 seconds. A
  // running one is prolonged from its old end.
  if (running < 1) buff.EndTime = GetTotalSecondsFromAppTime();
  buff.EndTime += double(row->LifeTime) * buffCount;
}

int BuffManager::GetAddCollectByBuff(int blockerId, int count) const {
  int sum = 0;
  for (const db::SqlBuffTableData& running : User::Instance().Buffs.All()) {
    const BuffTableData* row = RowOf(running.Id);
    if (row && row->BlockerId == blockerId) sum += count * row->Multiple;
  }
  // Multiples of several buffs add up: a count of 3 with multiples 2 and 3 gives 6 + 9 = 15.
  // Without a buff it stays 3.
  return sum > 0 ? sum : count;
}

void BuffManager::CheckBuffState() {
  // A copy, because Remove() changes the stored list during the loop.
  const std::vector<db::SqlBuffTableData> running = User::Instance().Buffs.All();
  for (const db::SqlBuffTableData& buff : running) {
    if (GetTotalSecondsFromAppTime() >= buff.EndTime) User::Instance().Buffs.Remove(buff.Id);
  }
}

}  // namespace boosters
