#pragma once
// Whether a level that was cut off goes on. Always, unless the remote configuration is choosier.
#include "config/posters/PosterBase.h"
#include "engine/base/Fields.h"

namespace level {
struct RecordLevelData;
}

namespace app {

// Worth going on with: more moves are left, or at least so much is done.
struct RestoreBoardConditionGroup {
  int remaining_moves_threshold = 99;
  int completion_threshold = 0;  // in percent
  FIELDS(remaining_moves_threshold, completion_threshold)
};
struct RestoreBoardBoardCondition {
  RestoreBoardConditionGroup has_super_ball, no_super_ball;
  FIELDS(has_super_ball, no_super_ball)
};
struct RestoreBoardConfig {
  bool always_restore = true;
  int offline_days_threshold = 99999;
  bool check_foreground_kill = false;
  bool check_board_condition = false;
  RestoreBoardBoardCondition board_condition;
  FIELDS(always_restore, offline_days_threshold, check_foreground_kill, check_board_condition,
         board_condition)
};

class Poster_RestoreBoardPolicy : public config::PosterOf<Poster_RestoreBoardPolicy> {
 public:
  Poster_RestoreBoardPolicy() : PosterOf("poster-9xih8couy") {}
  RestoreBoardConfig GetConfig() const;
};

bool ShouldRestoreRecordData(const level::RecordLevelData& record);

}  // namespace app
