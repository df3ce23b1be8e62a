#pragma once
// The game doesn't use this yet: events race against those of activities/race/RaceEvent.h.
// A robot that keeps an even pace until it is told to follow somebody: it catches up first, and then moves
// with its target, by a part of what that gains.
//
//   robot.ConfigureFollow(0.8f, 500);      // eight tenths of it, until its own score is 500
//   robot.StartFollow();
//   robot.OnTargetProgressChanged(score);  // whenever the target has moved
#include "social/bots/BaseRobot.h"

namespace social {

enum class FollowMode { None, Chasing, Following };

class FollowableRobot : public BaseRobot {
 public:
  using BaseRobot::BaseRobot;

  void StartFollow();
  void StopFollow() { m_followMode = FollowMode::None; }
  void ConfigureFollow(float ratio, int maxScore);  // 0 to 1; a maxScore of 0 has no end
  void OnTargetProgressChanged(int targetProgress);
  FollowMode CurrentFollowMode() const { return m_followMode; }
  bool IsFollowing() const { return m_followMode != FollowMode::None; }

 protected:
  virtual void UpdateNormalProgress(int64_t now) { SetScore(CalculateLinearProgress(now)); }
  virtual int CalculateChasingIncrement(int /*targetProgress*/) { return 1; }
  virtual bool ShouldSwitchToFollowingMode(int targetProgress) { return Score() >= targetProgress; }
  void OnReset() override;

 private:
  void UpdateProgress(int64_t now) override;

  FollowMode m_followMode = FollowMode::None;
  float m_followRatio = 1;
  int m_maxFollowScore = 0;
  int m_followStartScore = 0, m_targetProgressAtFollowStart = 0;
};

}  // namespace social
