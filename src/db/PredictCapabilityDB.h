/*
 * Declares the play statistics as preference values that load when the store is built and store
 * themselves on assignment. Each member passes `this`, so the base class keeps a pointer to it,
 * through which resets and deletions reach it. An assignment also sets the flag shared by all
 * preferences, and PrefsDataBase::SaveWhenDue later writes them to disk together, so a burst of
 * updates at the end of a level costs one save and not one for each member.
 */
#pragma once
// Statistics of play, from which the player's ability is judged. Groups are "veryweak", "weak", "medium",
// "strong" and "verystrong"; "normal" stands until one is known.
#include "db/Prefs.h"

namespace db {

// Keys must differ within the store, or the PrefsDataBase constructor throws and the store can't
// be built. The key finds a player's value: change the string and the value starts over, change
// only the member's name and nothing is lost. ResetData isn't overridden, so every value here goes
// back to its start, the retired ones included.
class PredictCapabilityDB : public PrefsDB {
 public:
  PredictCapabilityDB();
  ~PredictCapabilityDB() override;

  // Kept as an int, 0 or 1, since the preferences have no bool.
  Pref<bool> PredictIsUpdate50{this, "PredictIsUpdate50"};
  Pref<bool> PredictIsUpdate100{this, "PredictIsUpdate100"};
  Pref<bool> PredictIsUpdate200{this, "PredictIsUpdate200"};
  Pref<int> PredictNormalSum{this, "PredictNormalSum"};
  Pref<int> PredictEffectSum{this, "PredictEffectSum"};
  Pref<int> PredictGameEndSum{this, "PredictGameEndSum"};
  Pref<int> PredictLevelBlank{this, "PredictLevelBlank"};
  Pref<int> PredictLevelBlank_GM{this, "PredictLevelBlank_GM"};
  // The start of -1 tells a value that was never set from a stored 0. Set it before counting with
  // it: ++ on -1 gives 0, not 1.
  Pref<int> OneLevelInvalidEliminationNumber{this, "OneLevelInvalidEliminationNumber", -1};
  Pref<int> OneLevelTimeuseNumber{this, "OneLevelTimeuseNumber", -1};
  Pref<int> OneLevelInitiativePropNumber{this, "OneLevelInitiativePropNumber", -1};
  Pref<int> OneLevelUseStepOfEnd{this, "OneLevelUseStepOfEnd", -1};
  Pref<int> FiveLevelPredictMoves{this, "FiveLevelPredictMoves", -1};
  Pref<int> Predict500Add5stepsShowNum{this, "Predict500Add5stepsShowNum", -1};
  // The start is written to the preferences at the first load, so another word here would reach
  // only players who don't have the key yet.
  Pref<std::string> LevelMovesUseGroup1{this, "LevelMovesUseGroup1", "normal"};
  Pref<std::string> LevelMovesUseGroup3{this, "LevelMovesUseGroup3", "normal"};
  Pref<std::string> LevelMovesUseGroup5{this, "LevelMovesUseGroup5", "normal"};
  Pref<std::string> LevelMovesUseGroup20{this, "LevelMovesUseGroup20", "normal"};
  Pref<std::string> LevelMovesUseGroup50{this, "LevelMovesUseGroup50", "normal"};
  Pref<std::string> Add5StepsShowGroup100{this, "Add5StepsShowGroup100", "normal"};
  Pref<std::string> Add5StepsShowGroup200{this, "Add5StepsShowGroup200", "normal"};
  // The tags start as empty text, not as "normal" like the groups.
  Pref<std::string> PredictTag50{this, "PredictTag50"};
  Pref<std::string> PredictTag100{this, "PredictTag100"};
  Pref<std::string> PredictTag200{this, "PredictTag200"};
  Pref<std::string> OneLevelInvalidEliminationGroup{this, "OneLevelInvalidEliminationGroup", "normal"};
  Pref<std::string> OneLevelTimeuseGroup{this, "OneLevelTimeuseGroup", "normal"};
  Pref<std::string> OneLevelInitiativePropNumGroup{this, "OneLevelInitiativePropNumGroup", "normal"};

  // running totals, and as they stood when the highest level reached 101 and 201
  Pref<float> PredictTimeSum{this, "PredictTimeSum"};
  // Assigning the running total copies its value alone: Predict100TimeSum = PredictTimeSum stores
  // under "Predict100TimeSum", and the total keeps its own key and goes on.
  Pref<float> Predict100TimeSum{this, "Predict100TimeSum"};
  Pref<float> Predict200TimeSum{this, "Predict200TimeSum"};
  // A float counts whole steps exactly up to 16777216; from there, adding 1 changes nothing.
  Pref<float> PredictMoves{this, "PredictMoves"};
  Pref<float> Predict100Moves{this, "Predict100Moves"};
  Pref<float> Predict200Moves{this, "Predict200Moves"};
  Pref<float> PredictPerDessertCount{this, "PredictPerDessertCount"};
  Pref<float> Predict100PerDessertCount{this, "Predict100PerDessertCount"};
  Pref<float> Predict200PerDessertCount{this, "Predict200PerDessertCount"};
  Pref<float> PredictPerEffectNum{this, "PredictPerEffectNum"};
  Pref<float> Predict100PerEffectNum{this, "Predict100PerEffectNum"};
  Pref<float> Predict200PerEffectNum{this, "Predict200PerEffectNum"};
  Pref<float> PredictFailNum{this, "PredictFailNum"};
  Pref<float> Predict100FailNum{this, "Predict100FailNum"};
  Pref<float> Predict200FailNum{this, "Predict200FailNum"};
  Pref<float> PredictFrontBoosterNum{this, "PredictFrontBoosterNum"};
  Pref<float> Predict100FrontBoosterNum{this, "Predict100FrontBoosterNum"};
  Pref<float> Predict200FrontBoosterNum{this, "Predict200FrontBoosterNum"};
  Pref<float> PredictBoosterNum{this, "PredictBoosterNum"};
  Pref<float> Predict100BoosterNum{this, "Predict100BoosterNum"};
  Pref<float> Predict200BoosterNum{this, "Predict200BoosterNum"};
  Pref<float> PredictAdd5stepsleftNum{this, "PredictAdd5stepsleftNum"};
  Pref<float> Predict100Add5stepsleftNum{this, "Predict100Add5stepsleftNum"};
  Pref<float> Predict200Add5stepsleftNum{this, "Predict200Add5stepsleftNum"};
  Pref<float> PredictAdd5stepsShowNum{this, "PredictAdd5stepsShowNum"};
  Pref<float> Predict100Add5stepsShowNum{this, "Predict100Add5stepsShowNum"};
  Pref<float> Predict200Add5stepsShowNum{this, "Predict200Add5stepsShowNum"};
  Pref<float> PredictAdd5stepsNum{this, "PredictAdd5stepsNum"};
  Pref<float> Predict100Add5stepsNum{this, "Predict100Add5stepsNum"};
  Pref<float> Predict200Add5stepsNum{this, "Predict200Add5stepsNum"};
  Pref<float> PredictGainBoosterSum{this, "PredictGainBoosterSum"};
  Pref<float> Predict100GainBoosterSum{this, "Predict100GainBoosterSum"};
  Pref<float> Predict200GainBoosterSum{this, "Predict200GainBoosterSum"};

  // --- read by no feature any more; players have them ---
  Pref<int> Predict50{this, "Predict50", -1};
  // Still declared so that resets and DeleteAllRegisteredKeys reach the key, and so that no new
  // value in this store can take it and read an old number.
  Pref<int> Predict100{this, "Predict100", -1};
  Pref<int> Predict200{this, "Predict200", -1};
};

}  // namespace db
