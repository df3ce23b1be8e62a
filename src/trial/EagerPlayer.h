#pragma once
// A player who wants nothing but the next level. He wins each and taps only what leads on, so that it can be seen how
// far it is from a won level, or from the start, to the next move: a line for each tells the taps, and on which pages.
//
//   build/debug/match3 --headless --set MaxLevel=5 --random 3600 --eager
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/loop/Task.h"

namespace app {

class EagerPlayer {
 public:
  static void Start(float seconds);  // of the game; then it ends

 private:
  explicit EagerPlayer(float seconds) : m_seconds(seconds) {}
  engine::Task<> Play();
  engine::Task<> Win();
  engine::Task<> GoOn();
  engine::Task<bool> Try(const std::string& page, std::function<void()> act);  // true: it has led on
  void Arrive();
  void Report();

  const float m_seconds;
  static constexpr const char* kStart = "the start";
  std::string m_since = kStart;      // or the level that was won; empty while one is played
  std::vector<std::string> m_pages;  // that he had to tap since
  std::vector<size_t> m_taps;        // after each level
};

}  // namespace app
