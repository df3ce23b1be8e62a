/*
 * Plays the wheel for a partner who is a robot. The derived classes decide when tokens come into
 * his pool; TryReleaseFromPool or the settlement at the end takes them out, SpendCoins turns them
 * into spins, and ApplyScoreChange adds the points within his share of the boss. His state lives
 * in the player's record, and Initialize must set its times before updates reckon with them.
 */
#include "events/nest/bots/DragonNestRobot.h"

#include <algorithm>
#include <cmath>

#include "core/time/TimeUtils.h"
#include "core/utils/Random.h"
#include "events/nest/bots/DragonNestCoinShadowRobot.h"
#include "events/nest/bots/DragonNestCoinTieredRobot.h"
#include "events/nest/DragonNestMgr.h"
#include "player/User.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotUtils.h"

namespace events {

using core::Utils::RandomRange;

namespace {

// One of those that he can pay; the dearer ones more often.
int PickMultiplier(int coins) {
  // An index into the weights serves as an index into Multipliers, so these must be in ascending
  // order. With three that he can pay the weights are 1, 2 and 3, and the dearest comes in half of
  // the cases. At least one must be payable.
  std::vector<int> weights;
  for (const int multiplier : DragonNestWheel::Multipliers)
    if (multiplier <= coins) weights.push_back(int(weights.size()) + 1);
  return DragonNestWheel::Multipliers[size_t(social::RobotUtils::WeightedRandomIndex(weights))];
}

// For values from 0 up: 10 stays 10, and 11 becomes 15.
int RoundUpToMultipleOf5(int value) { return (value + 4) / 5 * 5; }

}  // namespace

// Any type other than Shadow gets the tiered robot.
std::unique_ptr<DragonNestRobot> DragonNestRobot::Of(DragonNestPlayerData& data) {
  if (data.robotType == int(DragonNestRobotType::Shadow))
    return std::make_unique<DragonNestCoinShadowRobot>(data);
  return std::make_unique<DragonNestCoinTieredRobot>(data);
}

// The time is read once, so all steps of an update reckon with the same second. m_slot may be null
// and is checked where points are given.
DragonNestRobot::DragonNestRobot(DragonNestPlayerData& data)
    : m_data(data),
      m_config(config::GameTable::NewDragonNestRobotConfigTableAsset.Of(
          DragonNestRobotType(data.robotType.Get()))),
      m_now(core::TimeUtils::GetTotalSecondsFromTargetTime(player::User::Instance().AppTime)),
      m_slot(DragonNestData::Instance().GetSlotInfoByUserId(data.basicInfo->userId)) {}

void DragonNestRobot::Initialize() {
  m_data.state = int(social::RobotState::Active);
  m_data.startTime = m_now;
  m_data.lastUpdateTime = m_now;
}

bool DragonNestRobot::IsFinalPhase() const {
  return DragonNestMgr::Instance().RemainTime() <= m_config.FinalPhaseTime * 60;
}

// ---------------------------------------------------------------- his tokens

void DragonNestRobot::AddCoins(float coins) {
  // Kept to thousandths, so that small errors of many additions don't pile up.
  m_data.CoinNum = std::nearbyint(1000 * (m_data.CoinNum + coins)) / 1000;
}

void DragonNestRobot::TryReleaseFromPool(int minutesToNext) {
  // With 12.7 in the pool, enough room and a limit of 10, he spends 10 and keeps 2.7. In the final
  // phase the limit falls away.
  int coins = std::min(int(m_data.CoinNum), GetReleaseRoom());
  if (!IsFinalPhase()) coins = std::min(coins, m_config.TokenReleaseLimit);
  // Too few tokens leave the schedule and the count of levels untouched, so the next update can
  // try again.
  if (coins < std::max(m_config.TokenReleaseThreshold, 1)) return;
  AddCoins(float(-coins));
  SpendCoins(coins);
  m_data.lastPlayerPassLevel = 0;
  m_data.scheduledUpdateTime = m_now + 60 * minutesToNext;
}

// Ignores both the threshold and the limit for one release. What remains, such as a fraction of a
// token, is dropped with the pool.
void DragonNestRobot::TryActivityEndSettlement() {
  const int coins = std::min(int(m_data.CoinNum), GetReleaseRoom());
  if (coins < 1 || !m_slot || m_slot->IsCompleteBoss()) return;
  m_data.CoinNum = 0;
  SpendCoins(coins);
}

// Free spins and blows that he wins are his, too.
void DragonNestRobot::SpendCoins(int coins) {
  m_data.totalChangedScore += coins;
  int score = 0;
  // Turns he has won go before paid ones, even those left from an earlier call, and repeat the
  // multiplier of the last turn. The points are added up and applied once, after the last turn.
  while (m_data.PendingStrike || m_data.RemainFreeCount > 0 || coins > 0) {
    const bool isPaid = !m_data.PendingStrike && m_data.RemainFreeCount < 1;
    const int multiplier = isPaid ? PickMultiplier(coins) : m_data.LastSpinMultiNum.Get();
    if (isPaid) coins -= multiplier;
    score += Spin(multiplier);
  }
  ApplyScoreChange(score);
}

int DragonNestRobot::Spin(int tokens) {
  constexpr int kFreeSpins = 3;
  const bool isStrike = m_data.PendingStrike, isFree = !isStrike && m_data.RemainFreeCount > 0;
  const int result = isStrike ? DragonNestWheel::GetStrikeResult()
                              : DragonNestWheel::GetSpinResult(PoolsOf(m_data), tokens, isFree);
  // Counted down before the result is looked at: three free spins won with some left set the count
  // back to 3 rather than adding to it. A strike leaves the count alone, so free spins go on after
  // it.
  if (isFree) --m_data.RemainFreeCount;
  if (result == int(DragonNestWheelSlotType::Free)) m_data.RemainFreeCount = kFreeSpins;
  m_data.PendingStrike = result == int(DragonNestWheelSlotType::Strike);
  m_data.LastSpinResult = result;
  m_data.LastSpinMultiNum = tokens;
  return DragonNestWheel::GetSpinScore(result, tokens, isStrike);
}

// ---------------------------------------------------------------- his points

// He does his share of the boss and no more: half of it, by his strength.
void DragonNestRobot::ApplyScoreChange(int change) {
  if (change < 1 || !m_slot || !m_slot->Boss()) return;
  const int share = int(std::lrint(m_data.difficultyCoefficient * float(m_slot->Boss()->Hp) / 2));
  // With 1000 Hp and a coefficient of 0.8 his share is 400. At 392 points 8 are left, which rounds
  // up to 10, so he can end slightly above his share.
  const int left = std::max(0, share - m_data.totalScore);
  m_data.isScoreCapped = change >= left;
  m_data.totalScore += CheckScoreChangeOverflow(RoundUpToMultipleOf5(std::min(change, left)));
  // Sent even if the cap left nothing to add.
  core::EventDispatcher::Notify(event::OnDragonNestScoreChange);
}

// The player's last blow and his together don't go far beyond the boss's end, and never to the same number.
int DragonNestRobot::CheckScoreChangeOverflow(int change) const {
  const int total = m_slot->GetTotalScore(), most = m_config.TotalScoreOverflowMax;
  if (total + change <= most) return change;
  const int least = DragonNestRobotConfig::Of(DragonNestRobotType::Shadow).TableData.TotalScoreOverflowMin;
  // With limits of 1000 and 1050, a total of 980 and a change of 100, the sum of 1080 is too high.
  // A target such as 1020 is drawn in steps of 5, and he gets 40. A target below the present total
  // gives 0, so points are never taken away.
  const int target = 5 * RandomRange(std::min(least, most) / 5, most / 5 + 1);
  return RoundUpToMultipleOf5(std::max(0, target - total));
}

}  // namespace events
