#pragma once
// A player without a plan, to find what nobody would try. Taps and drags whatever there is, leaves windows half open,
// goes away and comes back hours later, and never runs out of money. Some moves in levels are good ones, so that levels
// are won as well.
//
// When nothing that he does leads on, the program ends with 1 and says where he stands.
//
//   build/debug/match3 --headless --set MaxLevel=40 --random 3600 --seed 7
#include <map>
#include <optional>
#include <set>
#include <string>

#include "core/LevelRandom.h"
#include "engine/base/Math.h"
#include "engine/loop/Task.h"
#include "trial/LongFrames.h"

namespace app {

class RandomPlayer {
 public:
  // Plays for so many seconds of the game, then ends it and prints what was done, and the longest frames.
  static void Start(float seconds, int seed);

 private:
  RandomPlayer(float seconds, int seed) : m_seconds(seconds), m_luck(seed) {}
  engine::Task<> Play();
  void Act();
  std::optional<engine::Vec2> SomeButton();
  void TapSomeButton();
  void Swipe(engine::Vec2 from, engine::Vec2 to);
  void MakeMove();
  void GoAwayForHours();
  bool IsStuck();
  void Report();
  engine::Vec2 AnyPlace();

  const float m_seconds;
  core::LevelRandom m_luck;
  double m_began = 0;
  int m_actions = 0, m_moves = 0, m_hoursAway = 0;
  std::map<std::string, int> m_windows;  // on top, at so many actions
  std::set<std::string> m_seen;          // of them, since he last looked whether he is stuck
  double m_lookedAt = 0;
  int m_movesThen = 0;
  LongFrames m_longFrames;
};

}  // namespace app
