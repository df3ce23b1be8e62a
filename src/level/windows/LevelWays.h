#pragma once
// Where the windows of a level lead. The application fills these at its start; until then they do nothing.
//
//   level::Ways.PlayLevel(12);
#include <functional>

namespace level {

struct LevelWays {
  std::function<void(int level)> PlayLevel = [](int) {};  // from wherever the player is
  std::function<void()> RetryLevel = [] {};               // the one that has just ended, anew
  std::function<void()> LeaveToHome = [] {};
};
inline LevelWays Ways;

}  // namespace level
