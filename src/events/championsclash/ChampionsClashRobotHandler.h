#pragma once
// Plays for one simulated player of a stage. He plays a level in steps, each of which may score; then comes a
// short pause, and the next level. What he is doing is stored with him, so he goes on there after a new start.
// Called once a second:
//
//   ChampionsClashRobotHandlerEscort handler(clash, robot.PlayerId(), otherId, isPresetWinner);
//   handler.Execute();
#include <deque>
#include <random>

#include "events/championsclash/ChampionsClashPlayer.h"
#include "events/championsclash/ChampionsClashRobotTables.h"

namespace events {

// What he sees of the event.
class IChampionsClashRobotContext {
 public:
  virtual ~IChampionsClashRobotContext() = default;
  virtual int64_t CurTime() const = 0;  // seconds
  virtual int64_t RoundEndTime() const = 0;
  virtual int CurrentRound() const = 0;
  virtual ChampionsClashPlayer GetPlayer(const std::string& id) const = 0;
  virtual ChampionsClashPlayer GetSelfPlayer() const = 0;  // the real one
  virtual void AddRobotScore(const std::string& id, int score) = 0;
};

class ChampionsClashRobotHandler {
 public:
  ChampionsClashRobotHandler(IChampionsClashRobotContext& context, std::string robotId);
  virtual ~ChampionsClashRobotHandler() = default;
  const std::string RobotId;
  void Execute();

 protected:
  using Stage = ChampionsClashRobotStageType;

  // --- what each kind of robot decides ---
  virtual float GetAbility() = 0;  // factor on what a step scores
  virtual float GetSpeedModifier() { return 1; }
  virtual float GetActualInterval(float interval, float speedModifier) = 0;  // seconds to the next step
  virtual int AdjustLevelSteps(int steps, int /*stepLo*/) { return steps; }
  virtual void OnLevelFinished() = 0;
  virtual void OnStuckWaitFinished() { EnterLevelTransition(); }
  virtual bool ShouldStop() = 0;

  void EnterPlayLevel();
  void EnterLevelTransition();
  void EnterStuckWait(float seconds);
  void EnterCompleted();
  bool TryCalcStuckTime(float& seconds);  // how long he can wait and still win his levels

  int RobotScore() const { return Robot().GetScore(m_context.CurrentRound()); }
  int PlayerScore() const { return m_context.GetSelfPlayer().GetScore(m_context.CurrentRound()); }
  int CompletedLevel() const { return Robot().GetCompletedLevel(m_context.CurrentRound()); }
  int TargetLevel() const { return Robot().GetTargetLevel(m_context.CurrentRound()); }
  float CalcGapRatio() const;  // how far he is ahead, as a share of the player's score
  float ElapsedSec() const;
  float RemainingSec() const { return float(m_context.RoundEndTime() - m_context.CurTime()); }
  ChampionsClashPlayer Robot() const { return m_context.GetPlayer(RobotId); }

  float Draw(float lo, float hi) { return lo + (hi - lo) * std::uniform_real_distribution<float>()(m_rng); }
  int DrawInt(int lo, int hi) { return lo < hi ? std::uniform_int_distribution(lo, hi)(m_rng) : lo; }  // both

  IChampionsClashRobotContext& m_context;
  float m_winRateCoeff = 1;  // factor on what a step scores, by the player's last runs
  float m_prevSpeedModifier = 1;
  bool m_minScoreMode = false;  // the shortest levels, and the fewest points

 private:
  void ExecuteStep(ChampionsClashRobotExecuteData& state);
  int RollEffectScore(const ChampionsClashRobotLevelEffectData& effects);
  int ApplyHighScoreGuard(int score);

  std::mt19937 m_rng;
  std::deque<int> m_recentBaseScores;
};

// Against another simulated player. One of the two is to win, and does in the end.
class ChampionsClashRobotHandlerEscort : public ChampionsClashRobotHandler {
 public:
  ChampionsClashRobotHandlerEscort(IChampionsClashRobotContext& context, std::string robotId,
                                   std::string pairedRobotId, bool isPresetWinner);

 private:
  float GetAbility() override { return m_currentAbility; }
  float GetActualInterval(float interval, float speedModifier) override;
  void OnLevelFinished() override;
  bool ShouldStop() override;
  void CheckGap();

  const std::string m_pairedRobotId;
  const bool m_isPresetWinner;
  float m_currentAbility;
};

namespace event {
// The player's opponent has begun to wait for the player, or plays again.
inline constexpr core::Event<> OnChampionsClashOpponentStallChanged{"OnChampionsClashOpponentStallChanged"};
}  // namespace event

}  // namespace events
