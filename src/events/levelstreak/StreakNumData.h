#pragma once
// What is kept of levels won in a row, and of days in a row on which one was won. Days are the phone's own,
// written "2026-03-15"; none is empty.
#include "storage/StorageModule.h"

namespace events {

struct StreakNumData : storage::StorageModule<StreakNumData> {
  static constexpr auto ModuleKey = "StreakNumData";
  storage::StorageField<int> streak_num{this, "streak_num", 1};
  storage::StorageField<int> highest_streak{this, "highest_streak", 2};
  storage::StorageField<std::string> last_first_win_date{this, "last_first_win_date", 3};
  storage::StorageField<int> max_processed_milestone{this, "max_processed_milestone", 4};  // of this streak
  storage::StorageField<int> streak_failed_count{this, "streak_failed_count", 5};
  storage::StorageField<int> has_shown_best_streak_this_run{this, "has_shown_best_streak_this_run", 6};
  storage::StorageField<int> login_streak_count{this, "login_streak_count", 7};  // 0 to 6
  storage::StorageField<std::string> login_streak_last_date{this, "login_streak_last_date", 8};
  storage::StorageField<int> login_streak_reward_pending{this, "login_streak_reward_pending", 9};
  // The day on which the last seven were full.
  storage::StorageField<std::string> login_streak_max_effective_date{this, "login_streak_max_effective_date",
                                                                     10};
};
inline StreakNumData& StreakData() { return StreakNumData::Instance(); }

}  // namespace events
