/*
 * Earns tokens by the minute and spends them at intervals up to a limit drawn at the start.
 * UpdateProgress turns the time since the last update into tokens, at the online or offline speed,
 * and then releases from the pool. A level won by the player counts as a sign of life and keeps
 * the online speed going.
 */
#include "events/nest/bots/DragonNestCoinTieredRobot.h"

#include <algorithm>
#include <cmath>

#include "core/utils/Random.h"

namespace events {

void DragonNestCoinTieredRobot::Initialize() {
  DragonNestRobot::Initialize();
  m_data.scheduledUpdateTime = m_now + 60 * m_config.TierReleaseInterval;
  const int range = m_config.TierReleaseTokenLimitRange;
  const float most = m_data.difficultyCoefficient * float(m_config.TierReleaseTokenLimit);
  // A coefficient of 0.8 and a limit of 100 give 80, moved by a random amount either way, but
  // never below 5.
  m_data.TierReleaseCoinMax =
      std::max(5, int(std::lrint(most)) + core::Utils::RandomRange(-range, range + 1));
}

int DragonNestCoinTieredRobot::GetReleaseRoom() const {
  // totalChangedScore counts the tokens he has spent, not points.
  return std::max(0, m_data.TierReleaseCoinMax - m_data.totalChangedScore);
}

void DragonNestCoinTieredRobot::UpdateProgress(bool wasAway) {
  const int minutes = int((m_now - m_data.lastUpdateTime) / 60);
  if (minutes < 1) return;
  // Moves on by whole minutes rather than to m_now: after 150 seconds 2 minutes are paid and 30
  // seconds stay for the next update.
  m_data.lastUpdateTime += 60 * minutes;
  AddCoins(m_data.difficultyCoefficient * (wasAway ? GetOfflineCoins(minutes) : GetOnlineCoins(minutes)));
  // After an absence he doesn't wait for the scheduled time.
  if (wasAway || m_now >= m_data.scheduledUpdateTime)
    TryReleaseFromPool(IsFinalPhase() ? m_config.TierFinalResponseTime : m_config.TierReleaseInterval);
}

float DragonNestCoinTieredRobot::GetOnlineCoins(int minutes) const {
  const int64_t seen = std::max<int64_t>(m_data.startTime, m_data.pendingPlayerScoreChange);
  const bool isIdle = m_now - seen >= 60 * m_config.IdleTimeLimit;
  if (isIdle) return GetOfflineCoins(minutes);
  // Speeds are in thousandths of a token per minute.
  return float(minutes) / 1000 * float(IsFinalPhase() ? m_config.TierFinalOnlineSpeed : m_config.OnlineSpeed);
}

float DragonNestCoinTieredRobot::GetOfflineCoins(int minutes) const {
  const auto& config = m_config;
  const struct {
    int end, coefficient;
  } segments[] = {{config.OfflineDecaySegment1MaxMinutes, config.OfflineDecaySegment1Coefficient},
                  {config.OfflineDecaySegment2MaxMinutes, config.OfflineDecaySegment2Coefficient},
                  {config.OfflineDecaySegment3MaxMinutes, config.OfflineDecaySegment3Coefficient}};
  float counted = 0;
  int at = 0;
  for (const auto& segment : segments) {
    // With ends at 60, 120 and 240 and coefficients of 1000, 500 and 250, 90 minutes count as 60 +
    // 15 = 75. The outer max keeps a segment that ends before the last one from counting
    // backwards, and minutes past the last end bring nothing.
    const int end = std::max(at, std::min(minutes, segment.end));
    counted += float((end - at) * segment.coefficient) / 1000;
    at = end;
  }
  return counted / 1000 * float(IsFinalPhase() ? config.TierFinalOfflineSpeed : config.OfflineSpeed);
}

}  // namespace events
