/*
 * Runs a race of simulated opponents. InitializeRound or Restore must succeed first; without a
 * round PlayerTick does nothing. A tick moves the race's clock, notes what the player won, updates
 * the doubling windows and the followers, and then lets each bot finish as many levels as fit
 * before the new time. What must survive a restart lives in m_race, while m_round is rebuilt from
 * it and the tables.
 */
#include "events/oneshot/bots/BotEngine.h"

#include <algorithm>

namespace events {

bool BotEngine::InitializeRound(int seed, const PlayerAbilityData& ability, double activityDurationSec,
                                std::span<const int> factors) {
  constexpr double kUsualPass = 300;
  // Clearing first means that a failure below leaves no round of an earlier race to play on.
  Begin({});
  const OneShotTierConfigData* tier = BotInitializer::MatchTier(ability.Costwill, ability.AvgLevelsPerDay);
  if (!tier) return false;
  m_race = {.Seed = seed,
            .TierId = tier->TierId,
            .AvgPassDuration = ability.AvgPassDuration > 0 ? ability.AvgPassDuration : kUsualPass,
            .ActivityDurationSec = activityDurationSec};
  // SetRound reads the tier id from m_race, and ComputeTargets needs the tier that it builds, so
  // this order matters.
  SetRound(factors);
  m_race.Bots = BotInitializer::ComputeTargets(m_round->Tier, seed, activityDurationSec);
  for (BotState& bot : m_race.Bots) {  // each has won a level, so that nobody begins with nothing
    // Level -1 gives this first win draws of its own, apart from those of level 0 onwards. With 30
    // target levels a number from 1 to 29 is drawn; 15 would give 3 points.
    BotRandom random = BotRandom::OfLevel(seed, bot.BotId, -1);
    bot.Score = BotMath::LevelDifficultyMult(std::max(1, random.Next(1, std::max(2, bot.TargetLevels))));
    bot.StartDigit = random.Next(10);
  }
  return true;
}

bool BotEngine::Restore(BotEngineSnapshot race, std::span<const int> factors) {
  Begin(std::move(race));
  if (!m_race.Bots.empty() && SetRound(factors)) return true;
  m_race = {};  // tables may still come: it is restored again
  return false;
}

// What isn't stored belonged to the race before.
void BotEngine::Begin(BotEngineSnapshot race) {
  m_race = std::move(race);
  m_round.reset();
  m_lastPassSec = -1;
  m_buffWindows.clear();
  m_isWindowOpen = false;
}

bool BotEngine::SetRound(std::span<const int> factors) {
  const auto& table = config::GameTable::OneShotTierConfigTableAsset;
  const OneShotTierConfigData* tier = table.Lookup(m_race.TierId);
  // A stored tier that has left the table is replaced by the first row, so a running race can go
  // on.
  if (!tier && !table.IsEmpty()) tier = &table.Rows().front();
  if (!tier) return false;
  // The factors are kept as a span, not copied: the caller's array must outlive the round.
  m_round = {.Tier = BotInitializer::BuildTierConfig(*tier),
             .Seed = m_race.Seed,
             .AvgPassDuration = m_race.AvgPassDuration,
             .ActivityDurationSec = m_race.ActivityDurationSec,
             .Factors = factors};
  return true;
}

void BotEngine::PlayerTick(double interval, PlayerEventKind event, int playerScore,
                           bool isCollectingDoubled) {
  if (interval < 0 || !m_round) return;
  const double before = m_race.NowSec;
  m_race.NowSec += interval;
  if (event == PlayerEventKind::Pass) {
    ++m_race.PlayerPassCount;
    m_race.PlayerScore = playerScore;
    const double gap = m_race.NowSec - m_lastPassSec;
    // Only wins less than 600 seconds apart count for the average, so a break doesn't make him
    // look slow. Wins at 100 and 220 add 120; the first win after Begin only sets the mark.
    if (m_lastPassSec >= 0 && gap > 0 && gap < OFFLINE_THRESHOLD_SEC) {
      m_race.IntervalSum += gap;
      ++m_race.IntervalCount;
    }
    m_lastPassSec = m_race.NowSec;
  }
  UpdateBuffWindows(before, isCollectingDoubled);
  FollowThePlayer();
  const BotTickContext tick{.NowSec = m_race.NowSec,
                            .PlayerScore = m_race.PlayerScore,
                            .PlayerPassCount = m_race.PlayerPassCount,
                            .Online = interval <= OFFLINE_THRESHOLD_SEC,
                            .AvgInterval = AvgInterval(),
                            .BuffWindows = m_buffWindows,
                            .ReFollowBotIds = m_race.ReFollowBotIds};
  // Every level takes at least a second, so this loop ends even after a long absence.
  for (BotState& bot : m_race.Bots) {
    while (BotStep::TryAdvanceOneLevel(bot, *m_round, tick)) continue;
  }
}

void BotEngine::UpdateBuffWindows(double before, bool isCollectingDoubled) {
  if (isCollectingDoubled) {
    // A new window reaches back to the start of the tick, but at most 900 seconds: for a tick from
    // 1000 to 3000 it starts at 2100. Later ticks only move its end.
    if (!m_isWindowOpen) m_buffWindows.push_back({std::max(before, m_race.NowSec - BUFF_LOOKBACK_SEC)});
    m_buffWindows.back().EndSec = m_race.NowSec;
  }
  m_isWindowOpen = isCollectingDoubled;
}

// Whoever outruns them all is never alone: from one to three of the strongest stay close behind him until the end.
void BotEngine::FollowThePlayer() {
  constexpr float kOutruns = 1.1f, kClose = 0.9f;
  if (!m_race.ReFollowTriggered) {
    // The last bot has the highest target, as the targets are dealt out in rising order. If that
    // is 1000, the player sets this off with 1100 points.
    const int best = m_race.Bots.back().TargetScore;
    if (best < 1 || m_race.PlayerScore < int(kOutruns * float(best))) return;
    m_race.ReFollowTriggered = true;
    BotRandom random(m_race.Seed + 999);
    std::vector<int> pool{17, 18, 19};
    for (int count = random.Next(1, int(pool.size()) + 1); count > 0; --count) {
      const auto taken = pool.begin() + random.Next(int(pool.size()));
      m_race.ReFollowBotIds.push_back(*taken);
      // Taking the id out of the pool keeps a bot from being chosen twice.
      pool.erase(taken);
    }
  }
  for (BotState& bot : m_race.Bots) {
    if (std::ranges::count(m_race.ReFollowBotIds, bot.BotId) == 0) continue;
    // The target follows the player up and never falls: at 2000 points it is at least 1800.
    bot.TargetScore = std::max(bot.TargetScore, int(kClose * float(m_race.PlayerScore)));
    bot.BotStopSec = m_race.ActivityDurationSec;
  }
}

double BotEngine::AvgInterval() const {
  // Until two wins are close enough to measure, the pass duration given at the start stands in.
  const bool isKnown = m_race.IntervalCount > 0;
  return std::min(AVG_INTERVAL_CAP_SEC,
                  isKnown ? m_race.IntervalSum / m_race.IntervalCount : m_race.AvgPassDuration);
}

int BotEngine::GetBotScore(int botId) const {
  const auto bot = std::ranges::find(m_race.Bots, botId, &BotState::BotId);
  return bot == m_race.Bots.end() ? 0 : bot->Score;
}

}  // namespace events
