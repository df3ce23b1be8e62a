/*
 * Connects the stored race with the bot engine: joining starts a new round, and each later event
 * moves the engine on by the time since the last store. Both ways end in Store, which writes the
 * snapshot back and copies the bots' scores to the players.
 */
#include "events/oneshot/RobotEngine.h"

#include "core/utils/Random.h"
#include "level/statistics/UserDailyActiveEsManager.h"

namespace events {

using level::UserDailyActiveEsManager;

bool NewBotRobotEngine::OnActivityJoin(OneShotRace race) {
  constexpr float kPassDuration = 120;
  const int seed = core::Utils::RandomRange(0, std::numeric_limits<int>::max());
  const PlayerAbilityData ability{.AvgPassDuration = kPassDuration,
                                  .AvgLevelsPerDay = UserDailyActiveEsManager::GetAvgDailyLevelsLocally(),
                                  .Costwill = UserDailyActiveEsManager::GetCostWill()};
  if (!m_engine.InitializeRound(seed, ability, race.total, race.factors)) return false;
  Store(race);
  return true;
}

// After a start of the game, or with a race from another phone, the engine goes on from what is stored.
void NewBotRobotEngine::Drive(OneShotRace race, PlayerEventKind event) {
  const BotEngineSnapshot& stored = race.data.BotDeltaState;
  const BotEngineSnapshot& own = m_engine.Save();
  // An engine that already stands where the store does isn't restored, since that would drop its
  // buff windows and last win, which no snapshot holds.
  const bool isSame = stored.Seed == own.Seed && stored.NowSec == own.NowSec;
  if (!isSame && !m_engine.Restore(stored, race.factors)) return;
  // With 500 seconds elapsed and 380 stored, the bots get 120; a clock set back gives 0.
  const double interval = std::max(0.0, race.elapsed - stored.LastElapsed);
  m_engine.PlayerTick(interval, event, race.players.front().Score, race.isCollectingDoubled);
  Store(race);
}

void NewBotRobotEngine::Store(OneShotRace race) {
  BotEngineSnapshot snapshot = m_engine.Save();
  snapshot.LastElapsed = race.elapsed;
  race.data.BotDeltaState = std::move(snapshot);
  // Index 0 is the player, so bot ids match the indices from 1 on.
  for (size_t i = 1; i < race.players.size(); ++i) race.players[i].Score = m_engine.GetBotScore(int(i));
}

}  // namespace events
