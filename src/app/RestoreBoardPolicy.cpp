/*
 * Decides whether a recorded level is resumed. The checks run in order and the first that settles
 * the matter wins: always_restore, the days away, a kill right after leaving, and last the state
 * of the board.
 */
#include "app/RestoreBoardPolicy.h"

#include "app/RestoreWatchdog.h"
#include "engine/base/Guard.h"
#include "engine/base/JsonFields.h"
#include "events/supercolorbomb/SuperColorActivityManager.h"
#include "level/RecordLevelData.h"
#include "player/User.h"

namespace app {

RestoreBoardConfig Poster_RestoreBoardPolicy::GetConfig() const {
  return GetJsonValue("restore_board_policy", RestoreBoardConfig());
}

bool ShouldRestoreRecordData(const level::RecordLevelData& record) {
  const RestoreBoardConfig config = Poster_RestoreBoardPolicy::Instance().GetConfig();
  if (config.always_restore) return true;
  const core::DateTime left = player::User::Instance().DateOfExitTime;
  if ((core::DateTime::Now() - left).TotalDays() > config.offline_days_threshold) return false;
  if (config.check_foreground_kill && RestoreWatchdog::Instance().IsForegroundKill()) return false;
  if (!config.check_board_condition) return true;
  const bool hasSuperBall = events::SuperColorActivityManager::Instance().IsBombActive();
  const RestoreBoardConditionGroup& worth =
      hasSuperBall ? config.board_condition.has_super_ball : config.board_condition.no_super_ball;
  // Either half is enough. With thresholds 5 and 60, 3 moves left at 72 percent goes on, while 5
  // moves at 40 percent doesn't, as the moves must exceed their threshold.
  return record.CurrentLevelLimit > worth.remaining_moves_threshold ||
         record.GameCompletionRate >= float(worth.completion_threshold);
}

}  // namespace app
