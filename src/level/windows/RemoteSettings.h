#pragma once
// What the remote configuration says about the windows of a level. Without one: nothing special.
namespace level {

// The counter calls for attention while few moves are left.
struct StepsRemind {
  bool isOn = false;
  int minLevel = 0, remainingSteps = 0;
  static StepsRemind Get();
};

// Boosters are suggested to a player who fails the newest level again and again.
struct BoostPreGameRemind {
  bool isOn = false;
  int minLevel = 0, continuousFail = 0;
  static BoostPreGameRemind Get();
};

// And in a level, to a player who is about to lose it.
struct BoostInGameRemind {
  bool isOn = false;
  int remainingSteps = 0, minRemainingTargets = 0;
  static BoostInGameRemind Get();
};

// When a level counts as hanging, as pieces go on falling.
struct EndlessDropLimit {
  bool isOn = false;
  int seconds = 0;
  static EndlessDropLimit Get();
};

// The same, as the player's taps on the settings show.
struct EndlessLoopLimits {
  bool watchesBoard = false, watchesTaps = false;
  int boardSeconds = 0;          // without rest
  int taps = 0, tapSeconds = 0;  // so many within this time
  static EndlessLoopLimits Get();
};

// Whether an advert may come before the page at the end of a level, rather than after it.
struct EndPageAdverts {
  bool success = false, fail = false;
  static EndPageAdverts Get();
};

int BaseCoinMultiplyCount();  // the reward with an advert, in times of that without; 0: not configured

}  // namespace level
