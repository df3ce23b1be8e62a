#pragma once
// How hard one try at a level shall be. Made before the level begins, and kept with it: a level is a function of
// its file, its seed, the moves, and its plan. Without a plan nothing is steered.
//
//   LevelPlans::SetCurrent(&plans);       // before PrepareGame; in the game LevelDifficultyTopicManager makes it
#include <optional>

#include "core/ServiceBase.h"
#include "level/difficulty/DifficultyStrategy.h"

namespace config {
struct LevelScriptable;
}

namespace level {

struct LevelPlan {
  int MovesMore = 0;   // that the player gets, or fewer
  int BaseStep = 0;    // the moves there are
  int OffsetStep = 0;  // and how many more it shall take
  int ColorCount = 0;
  std::vector<float> Completness;   // the share that should be done after the first move, the second...
  std::vector<float> StaticBounds;  // where there is no curve: the odds of drops, by how well the pieces hang
  std::vector<DropOdds> StaticOdds;  // together
  std::string ControlMethod;         // the name of its strategy
  LevelDifficultyConfig Strategy;
  int MacroAndMicroStep = 0;  // OffsetStep before it was fitted to the player's skill and the level's length
  float OddsAfterMoreMoves = 0;  // of drops, for who has gone on with the level; 0: as ever
  std::string Labels;            // of the rules that decided, for reports
  bool IsRuleReturn = false;     // one of the kinder levels after a return
  FIELDS(MovesMore, BaseStep, OffsetStep, ColorCount, Completness, StaticBounds, StaticOdds, ControlMethod,
         Strategy, MacroAndMicroStep, OddsAfterMoreMoves, Labels, IsRuleReturn)

  int ExceptStep() const { return BaseStep + OffsetStep; }  // the wanted number of moves
};

// Who makes the plan for the player. By itself there is none.
struct LevelPlans : core::ServiceBase<LevelPlans> {
  virtual std::optional<LevelPlan> Make(const config::LevelScriptable& /*level*/) { return {}; }
  // Once its table is there: the share of the level that should be done after each move.
  virtual std::vector<float> Curve(const LevelPlan& /*plan*/, int /*realLevel*/) { return {}; }
};

}  // namespace level
