#pragma once
// Who plays against the player in the cup. Two kinds do: the older ones here, whose scores climb by the clock, and
// those of bots/, who play levels as players of his kind do. The settings choose as he joins.
#include <span>

#include "events/oneshot/bots/BotEngine.h"
#include "events/oneshot/OneShotData.h"

namespace events {

// The race as an engine sees it; all opponents come after the player in `players`.
struct OneShotRace {
  OneShotTempData& data;
  std::vector<OneShotPlayer>& players;
  std::span<const int> factors;  // for levels won in a row
  int gear = 0;
  double elapsed = 0, total = 0;  // seconds since the event opened, and of all of it
  bool isCollectingDoubled = false;
};

class IRobotEngine {
 public:
  virtual ~IRobotEngine() = default;
  virtual bool OnActivityJoin(OneShotRace race) = 0;                // false: it can't play
  virtual void Drive(OneShotRace race, PlayerEventKind event) = 0;  // up to now, from what is stored
};

class NewBotRobotEngine : public IRobotEngine {
 public:
  bool OnActivityJoin(OneShotRace race) override;
  void Drive(OneShotRace race, PlayerEventKind event) override;

 private:
  void Store(OneShotRace race);
  BotEngine m_engine;
};

class LegacyRobotEngine : public IRobotEngine {
 public:
  bool OnActivityJoin(OneShotRace race) override;
  void Drive(OneShotRace race, PlayerEventKind event) override;
};

}  // namespace events
