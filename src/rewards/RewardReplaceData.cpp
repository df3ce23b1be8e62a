/*
 * Raises a stored count by one, two seconds later in a started task; the field must outlive that
 * wait.
 */
#include "rewards/RewardReplaceData.h"

#include "engine/loop/Task.h"

namespace rewards {

static engine::Task<> AddOneLater(storage::StorageField<int>& count) {
  constexpr float kDelay = 2;
  co_await engine::Seconds(kDelay);
  count += 1;
}

void RewardReplaceData::CountSoon(storage::StorageField<int>& count) { AddOneLater(count).Start(); }

}  // namespace rewards
