#pragma once
// Nineteen simulated opponents for one race. What they do follows from the seed, the time and what the player has won:
//
//   BotEngine engine;
//   engine.InitializeRound(seed, {.AvgLevelsPerDay = 22}, eventSeconds, factors);
//   engine.PlayerTick(120, PlayerEventKind::Pass, playerScore);      // two minutes later he has won a level
//   engine.GetBotScore(19);
//   data = engine.Save();                                            // Restore goes on from there
#include <optional>

#include "events/oneshot/bots/BotStep.h"

namespace events {

enum class PlayerEventKind { Online, Pass, Lose };

struct PlayerAbilityData {
  float AvgPassDuration = 0;                  // seconds that he needs for a level
  float AvgLevelsPerDay = -1, Costwill = -1;  // -1: not known yet
};

class BotEngine {
 public:
  static constexpr double OFFLINE_THRESHOLD_SEC = 600, AVG_INTERVAL_CAP_SEC = 300, BUFF_LOOKBACK_SEC = 900;

  // False without tables.
  bool InitializeRound(int seed, const PlayerAbilityData& ability, double activityDurationSec,
                       std::span<const int> factors);
  void PlayerTick(double interval, PlayerEventKind event, int playerScore, bool isCollectingDoubled = false);

  const BotEngineSnapshot& Save() const { return m_race; }
  bool Restore(BotEngineSnapshot race, std::span<const int> factors);  // false when it holds no race

  int GetBotScore(int botId) const;
  double AvgInterval() const;

 private:
  void Begin(BotEngineSnapshot race);
  bool SetRound(std::span<const int> factors);
  void UpdateBuffWindows(double before, bool isCollectingDoubled);
  void FollowThePlayer();

  BotEngineSnapshot m_race;
  std::optional<BotRoundConfig> m_round;  // none: there is no race
  std::vector<BuffWindow> m_buffWindows;
  bool m_isWindowOpen = false;
  double m_lastPassSec = -1;
};

}  // namespace events
