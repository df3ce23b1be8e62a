/*
 * Spends tokens in step with the player's own spending. OnPlayerConsumedCoins pays his share into
 * the pool, less what he owes; UpdateProgress first waits for his beginning, then takes credit if
 * the player is idle, and releases the pool when its time or enough won levels have come.
 */
#include "events/nest/bots/DragonNestCoinShadowRobot.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/utils/Random.h"

namespace events {

using core::Utils::RandomRange;

void DragonNestCoinShadowRobot::Initialize() {
  DragonNestRobot::Initialize();
  m_data.AdvanceUpdateTime =
      m_now + RandomRange(60 * m_config.AdvanceTimeMin, 60 * m_config.AdvanceTimeMax + 1);
}

int DragonNestCoinShadowRobot::GetReleaseRoom() const { return std::numeric_limits<int>::max(); }

void DragonNestCoinShadowRobot::OnPlayerConsumedCoins(int coins) {
  m_data.pendingPlayerScoreChange = m_now;
  const float share = m_data.difficultyCoefficient * float(coins);
  // Debt is in hundredths. A coefficient of 0.5 and 10 tokens make a share of 5, or 500; with 300
  // owed, 300 is repaid and 5 - 3 = 2 tokens reach the pool.
  const int repaid = std::min(m_data.RemainAdvanceRepayment.Get(), int(std::lrint(100 * share)));
  m_data.RemainAdvanceRepayment -= repaid;
  AddCoins(share - float(repaid) / 100);
}

void DragonNestCoinShadowRobot::UpdateProgress(bool) {
  if (m_data.AdvanceUpdateTime > 0) {
    if (m_now < m_data.AdvanceUpdateTime) return;
    // Zero marks that he has begun, so the first advance is spent once.
    m_data.AdvanceUpdateTime = 0;
    m_data.scheduledUpdateTime = m_now + 60 * m_config.ResponseTime;
    SpendOnCredit(m_config.AdvanceToken);
  }
  TryCoinAdvance();
  const int levels = IsFinalPhase() ? m_config.FinalPhaseLevel : m_config.LevelLimit;
  if (m_now >= m_data.scheduledUpdateTime || m_data.lastPlayerPassLevel >= levels)
    TryReleaseFromPool(IsFinalPhase() ? m_config.FinalPhaseResponseTime : m_config.ResponseTime);
}

void DragonNestCoinShadowRobot::TryCoinAdvance() {
  const int64_t seen = std::max<int64_t>(m_data.startTime, m_data.pendingPlayerScoreChange);
  if (m_data.targetScore >= m_config.CreditTriggerMax || m_now - seen < 60 * m_config.IdleTimeLimit) return;
  ++m_data.targetScore;
  // Credit restarts the idle time, so the next one is a full IdleTimeLimit away.
  m_data.pendingPlayerScoreChange = m_now;
  const int range = m_config.CreditTokenRandomRange;
  SpendOnCredit(std::max(1, m_config.CreditToken + RandomRange(-range, range + 1)));
}

void DragonNestCoinShadowRobot::SpendOnCredit(int coins) {
  // The tokens go straight to the wheel without passing through CoinNum; only the debt records
  // them.
  m_data.RemainAdvanceRepayment += 100 * coins;
  SpendCoins(coins);
}

}  // namespace events
