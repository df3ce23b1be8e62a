#pragma once
// Steers a level towards its plan. After every move the player's progress is compared with the plan's curve, and
// what drops in next follows from that: the same colours again or others, the colours that a special piece lacks,
// or, for who is far behind again and again, a bomb. Pieces are never taken away or changed on the board.
//
// It draws only from the level's generator, and keeps all that it remembers in SteeringMemory.
#include "board/progress/ProgressSteering.h"
#include "level/difficulty/LevelPlan.h"
#include "level/difficulty/NearDefeatWindow.h"

namespace level {

struct SteeringMemory {
  // --- of the refill, as it is set now: DropColors ---
  std::vector<float> SameColorProbability;
  int SameColorDropType = 0;
  float NewDropRuleProbability = 0;
  // --- of drops that are planned ---
  DropMap ColorDropMap, ProtectionMap, NearDefeatMap;
  float DropMapProbability = 0, DropMapDraw = 0;
  int GoneSincePlan = 0;  // blockers; -1: no more plans in this level
  int MaxSameColorCount = 0, MinSameColorCount = 0;
  std::vector<int> Weights;  // of lollipops, areas, lines and squares
  int TimesBehind = 0;       // one after the other, and far
  bool IsProtectionDue = false, IsProtectionOnItsWay = false;
  // --- for reports ---
  int Moves = 0;
  int DropMapSteps = 0, LastDropMapStep = -1;
  int LeadingSteps = 0, LaggingSteps = 0, LeadingRuleSteps = 0, LaggingRuleSteps = 0;
  int AdjustType = 0;  // of this move: 1 behind, 2 ahead
  bool IsRuleCounted = false, IsNewDropRuleUsed = false;
  int LaggingHelps = 0, LaggingHelpSuccesses = 0, DelayedHelps = 0, NearDefeatStrategy = 0;
  int ColorsWanted = 0;                       // how often an obstacle has asked for pieces
  std::vector<float> Ahead;                   // of the curve after each move but the last, in percent
  int CombosBefore = -1, EffectsBefore = -1;  // special pieces before the last move; -1: it hasn't come yet
  FIELDS(SameColorProbability, SameColorDropType, NewDropRuleProbability, ColorDropMap, ProtectionMap,
         NearDefeatMap, DropMapProbability, DropMapDraw, GoneSincePlan, MaxSameColorCount, MinSameColorCount,
         Weights, TimesBehind, IsProtectionDue, IsProtectionOnItsWay, Moves, DropMapSteps, LastDropMapStep,
         LeadingSteps, LaggingSteps, LeadingRuleSteps, LaggingRuleSteps, AdjustType, IsRuleCounted,
         IsNewDropRuleUsed, LaggingHelps, LaggingHelpSuccesses, DelayedHelps, NearDefeatStrategy,
         ColorsWanted, Ahead, CombosBefore, EffectsBefore)
};

class LevelSteering final : public board::ProgressSteering {
 public:
  explicit LevelSteering(LevelPlan plan) : m_plan(std::move(plan)) {}
  ~LevelSteering() override;
  const LevelPlan& Plan() const { return m_plan; }
  void SetCurve(std::vector<float> completness) { m_plan.Completness = std::move(completness); }
  const SteeringMemory& Memory() const { return m_memory; }
  void GoOnWith(const SteeringMemory& memory);  // the level was left
  void OnTargetAllCollectOver();                // nothing is steered any more
  float GetCurStepCompletness(int move) const;  // expected after it, in percent
  std::string ProgressCurve() const;            // how far the level was ahead after each move: "0.4|-2.1"

  int TryGetNearDefeatSameColorDropId(int column) override;
  int TryGetAreaConposeID(const board::Tiled* landing) override;
  bool HasPlan() override;
  int PlannedColor(const board::Tiled* landing) override;
  int PlannedColorBeside(const board::Tiled& landing) const override;
  int GetCollectColorDropProOffset(float probability) override;
  bool IsFirstBlockControlSwitch() override { return m_plan.Strategy.FirstBlockControlSwitch; }
  bool IsCheckRegenCompPos() override { return true; }
  bool UseLastCompletionSwitch() const override { return m_plan.Strategy.UseLastCompletionSwitch; }
  void OnMoveCounted(board::Tiled& dest, board::Tiled* origin, board::EffectType type) override;
  void OnStruck(board::Tiled& last) override;
  void OnLargeEffect(board::Tiled& origin, board::EffectType type, board::Direction way, int width) override;
  void OnBlockerGone() override;
  void OnNewDropRule() override;
  void OnColorWanted() override { ++m_memory.ColorsWanted; }

 private:
  void CheckCurrentSCR(board::Tiled& dest, board::Tiled* origin, board::EffectType type);
  struct Progress {
    int stage = 0;
    float completion = 0, ahead = 0;  // from 0 to 1; below 0: behind
  };
  // `predicted`: of the level, what the effect is about to collect
  void CheckDynamicAdjust(board::Tiled& dest, board::Tiled* origin, bool isMove, float predicted);
  std::optional<Progress> GetProgress(float predicted) const;
  const std::vector<DropOdds>* OddsOf(int stage) const;
  void CountBehind(float ahead);
  float AheadAfterLastMove() const;
  bool TryNearDefeat(const Progress& progress, const std::vector<DropOdds>& odds, board::Tiled& dest,
                     board::Tiled* origin);
  bool NeedsDelayedHelp() const;
  void SetSameColorProbability(const std::vector<float>& odds);
  void TryStaticDiffSameColorPro();
  void TrySetSameColorDropConfigType(size_t bucket, int stage);
  void TrySetDropRuleConfig(size_t bucket, int stage);
  void CalculateColorDropMap();
  void TryCalculateProtectionMap();

  LevelPlan m_plan;
  SteeringMemory m_memory;
};

}  // namespace level
