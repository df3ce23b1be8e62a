#pragma once
// How hard levels are for this player. Before each try it makes the plan: how many moves the level shall take, by
// its number, by how the player stands (MicroSteps.h) and how well they do; and it hears how tries end. What then
// happens on the board is LevelSteering's. The player never sees any of it.
#include "boosters/placement/PlacementPlans.h"
#include "core/SingletonBase.h"
#include "level/difficulty/LevelPlan.h"
#include "level/difficulty/MicroSteps.h"

namespace level {

class LevelSteering;

class LevelDifficultyTopicManager : public core::SingletonBase<LevelDifficultyTopicManager> {
 public:
  void Init();            // once the player is signed in
  void OnPlayerIsBack();  // it is known how long he was away
  // Nothing for levels that are made to go a certain way: those with a seed or course of their own, coin levels.
  std::optional<LevelPlan> OnStartLevel(const config::LevelScriptable& level);
  std::vector<float> TryGetLevelCompletness(const LevelPlan& plan, int realLevel) const;
  boosters::PlanType GetCurLevelPlanType();  // where boosters come onto the board: drawn anew with each call
  void OnGameComplete();                     // before the win is counted
  void OnGameFailed();                       // after the loss has been

  std::string Value(std::string_view parameter) const;  // as reports name it; empty: not its affair

 private:
  friend class core::SingletonBase<LevelDifficultyTopicManager>;
  LevelDifficultyTopicManager();
  void OnSuccessInterrupt(std::string source);
  void OnShowAddFive();  // moves ran out
  void SetEsAdjustResultStep(bool isWin);
  void CountStreak(bool isWon);
  boosters::PlanType ChoosePlanType();
  static int GetMacroFUUUStep(int level);
  static int CalculateBalanceStep();
  static bool CheckUseTransformStep(int colors, int step, int moves, int& offset, int& movesMore);
  static int CheckAddNoise(const InternalDynamicUpsanddownsData& config, std::vector<float>& curve);

  DifficultySession m_session;
  struct Outcome {           // for reports
    int resultStep = 0;      // moves that were missing, by the level's usual course; below 0: left over
    int resultExpected = 0;  // more than the plan wanted, for as much
    std::string help, specials;
  };

  Outcome m_outcome;
  MicroSteps::FailRates m_failRates;
  boosters::PlanType m_planType{};
  mutable int m_bumps = 0;                              // of the curve
  int m_cleanWins = 0;                                  // in a row
  std::string m_successInterruptSource;                 // what was paid for since the last level ended
  std::optional<PrepositiveEffectPosData> m_placement;  // the last that held for a level
};

}  // namespace level
