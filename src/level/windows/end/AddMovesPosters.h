#pragma once
// What experiments change about going on with a lost level.
#include "config/posters/PosterBase.h"

namespace level {

// More moves for those who fail often.
class Poster_AddSteps : public config::PosterOf<Poster_AddSteps> {
 public:
  Poster_AddSteps() : PosterOf("poster-978m2cge2", "mistrel_add_more_steps") {}
  bool IsOpen() const { return Switch(false); }
  std::string GetFailListStr() const { return GetStringValue("addmoresteps_failtimes", "0,2,3,4,5,6,7"); }
  std::string GetStepsLstStr() const { return GetStringValue("addmoresteps_step", "5,10,15,20,25,30,35"); }
  int IndexOfFailedTimes(int failedTimes) const;  // the last entry beyond the first that isn't above them
  int GetFailedAddStep(int failedTimes) const;
};

// Another number of moves for an advert than for coins, and signs that say how many.
class Poster_AddstepsOptimization : public config::PosterOf<Poster_AddstepsOptimization> {
 public:
  Poster_AddstepsOptimization() : PosterOf("poster-a08zu9i3s", "mistrel_addsteps_optimization") {}
  bool GetStepMarkerSwitch() const { return GetBoolValue("step_marker_switch", false); }
  bool GetPreCoinSwitch() const { return GetBoolValue("coins_extramoves_switch", false); }
  int GetAdAddSteps() const;
  bool IsAdStepsFixed() const;
};

// How pieces fall after the player has gone on.
class Poster_LevelAddStepsControl : public config::PosterOf<Poster_LevelAddStepsControl> {
 public:
  Poster_LevelAddStepsControl() : PosterOf("poster-90eijxkuw", "mistrel_level_addsteps_control") {}
  std::string GetddstepsAdjustOWR() const;  // as JSON
};

// --- the game doesn't call these yet ---

// Which gift bags are offered beside the moves. Its experiment is over: the newer ones.
class Poster_AddFiveMoves : public config::PosterOf<Poster_AddFiveMoves> {
 public:
  Poster_AddFiveMoves() : PosterOf("poster-96zo738j5", "", true) {}
  static constexpr int Activity = 33;  // events/addfive
  static constexpr bool Switch = false;
  static constexpr int GetEventTimeId() { return 3301; }
};

}  // namespace level
