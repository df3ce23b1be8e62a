#pragma once
// Plays against the player, and goes by how he plays: he stays just behind, waits when he has got too far
// ahead, slows down for a player who has lost a level, and hurries when he falls behind his own plan. The
// final has four phases: he presses, lets the player come closer, stays beside him, and leaves it open.
#include "events/championsclash/ChampionsClashRobotHandler.h"

namespace events {

class ChampionsClashRobotHandlerOpponent : public ChampionsClashRobotHandler {
 public:
  ChampionsClashRobotHandlerOpponent(IChampionsClashRobotContext& context, std::string robotId);
  enum class Phase { Pressure, Adjust, Suspense, Endgame };

 private:
  float GetAbility() override;
  float GetSpeedModifier() override;  // the higher, the slower
  float GetActualInterval(float interval, float speedModifier) override;
  int AdjustLevelSteps(int steps, int stepLo) override;
  void OnLevelFinished() override;
  void OnStuckWaitFinished() override;
  bool ShouldStop() override;

  bool IsFinal() const { return m_round == 3; }
  Phase GetR3Phase() const;
  bool IsFinalEndgame() const { return IsFinal() && GetR3Phase() == Phase::Endgame; }
  bool TryWaitForPlayer();
  void CheckLevelFeasibility();
  int DrawTargetLevels();

  // --- pace: 0 when it doesn't apply ---
  float GetRushModifier();
  float GetStallModifier(float seconds);
  float GetFollowModifier(float gap);
  float GetR3Modifier(float gap);
  float GetR3SuspenseModifier(float gap);
  float GetCurveFactor();

  // --- what both have gained lately ---
  struct Gains {
    float player, robot;
  };
  Gains TrackGains();

  const int m_round;
  int64_t m_lastTrackTime;
  int m_lastPlayerScore, m_lastRobotScore;
  bool m_skipTransition = false;
  int m_reduceStepsBy = 0;  // of the next level
  int m_curveType;          // over the stage he gets slower, faster, or neither
};

}  // namespace events
