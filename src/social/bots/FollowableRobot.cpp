/*
 * Lets the robot keep an even pace until it follows a target; from then on UpdateProgress does
 * nothing, and OnTargetProgressChanged moves the score instead.
 */
#include "social/bots/FollowableRobot.h"

#include <algorithm>

#include "core/utils/Numbers.h"

namespace social {

void FollowableRobot::StartFollow() {
  if (!IsFollowing()) m_followMode = FollowMode::Chasing;
}

void FollowableRobot::ConfigureFollow(float ratio, int maxScore) {
  m_followRatio = std::clamp(ratio, 0.0f, 1.0f);
  m_maxFollowScore = maxScore;
}

void FollowableRobot::UpdateProgress(int64_t now) {
  if (!IsFollowing()) UpdateNormalProgress(now);
}

void FollowableRobot::OnTargetProgressChanged(int targetProgress) {
  // Checked before the step, so the last gain may carry the score past the limit.
  if (m_maxFollowScore >= 1 && Score() >= m_maxFollowScore) return StopFollow();
  if (m_followMode == FollowMode::Following) {
    // If both stood at 100 at the switch, a target now at 150 and a ratio of 0.8 give 140. The max
    // keeps the score from falling when the target does.
    const float gained = m_followRatio * float(targetProgress - m_targetProgressAtFollowStart);
    SetScore(std::max(Score(), m_followStartScore + core::Utils::RoundToInt(gained)));
  } else if (m_followMode == FollowMode::Chasing) {
    if (Score() < targetProgress) AddScore(CalculateChasingIncrement(targetProgress));
    if (!ShouldSwitchToFollowingMode(targetProgress)) return;
    m_followMode = FollowMode::Following;
    m_followStartScore = Score();
    m_targetProgressAtFollowStart = targetProgress;
  }
}

void FollowableRobot::OnReset() {
  StopFollow();
  ConfigureFollow(1, 0);
}

}  // namespace social
