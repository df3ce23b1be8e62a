#pragma once
// What timed events change about how hard a level shall be, in the Register.cpp of their folders:
//
//   const core::Registration<level::EventSteps> s_steps([](level::EventSteps& steps) {
//     steps.Add(2, "super_propeller", [](const config::LevelScriptable&) { ... });
//     steps.AddGame("RaceVoyage", [](const config::LevelScriptable&) { ... });
//     steps.AddNearWin([](const level::ActivityNearWinConfigData& config) { ... });
//   });
#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "config/level/LevelScriptable.h"
#include "level/difficulty/DifficultyPosters.h"

namespace level {

class EventSteps {
 public:
  static const EventSteps& All();

  // Events that make special pieces stronger. The first that says something decides, be it NULL_VALUE.
  using Step = std::optional<int> (*)(const config::LevelScriptable& level);
  void Add(int order, std::string_view label, Step step) { m_buffs[order] = {label, step}; }
  // For those whose steps repeat, by the levels that were won with the buff.
  static std::optional<int> InTurn(int wins);

  // Events that the levels are played for: their steps, or NULL_VALUE.
  using StepOfGame = int (*)(const config::LevelScriptable& level);
  void AddGame(std::string_view label, StepOfGame step) { m_games.push_back({label, step}); }

  // How likely it is that the level shall be harder, since the player is about to win something; from 0 to 1.
  using Chance = float (*)(const ActivityNearWinConfigData& config);
  void AddNearWin(Chance chance) { m_nearWins.push_back(chance); }

  struct Buff {
    std::string_view label;
    Step step = nullptr;
  };
  struct Game {
    std::string_view label;
    StepOfGame step = nullptr;
  };
  const std::map<int, Buff>& Buffs() const { return m_buffs; }
  const std::vector<Game>& Games() const { return m_games; }
  float NearWinChance(const ActivityNearWinConfigData& config) const;

 private:
  std::map<int, Buff> m_buffs;
  std::vector<Game> m_games;
  std::vector<Chance> m_nearWins;
};

}  // namespace level
