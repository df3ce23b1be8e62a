#pragma once
// What the cup's simulated opponents draw and reckon with. Everything follows from the seed of their race.
#include <array>
#include <cstdint>
#include <vector>

namespace events {

class BotRandom {
 public:
  explicit BotRandom(int seed) : m_state(uint32_t(seed)) {}
  static BotRandom OfLevel(int seed, int botId, int level);  // each level of a bot has its own draws
  int Next(int max) { return max > 0 ? int(Draw() % uint32_t(max)) : 0; }  // 0 to max - 1
  int Next(int min, int max) { return min + Next(max - min); }             // min to max - 1
  double Next() { return double(Draw()) / 4294967296.0; }                  // below 1

 private:
  uint32_t Draw();
  uint64_t m_state;
};

struct BuffWindow {  // collecting was doubled; seconds of the race
  double StartSec = 0, EndSec = 0;
};

namespace BotMath {

// By its last digit: hard levels count for 3, super hard ones for 5.
int LevelDifficultyMult(int levelNumber);
int DoubleStateMultiplier(const std::vector<BuffWindow>& windows, double sec);
double SpeedCurveFactor(float progress, BotRandom& random);  // fast, then slower
float InterpolatePercentile(const std::array<int, 11>& curve, float percentile);
int Round(float value);  // halves to even

}  // namespace BotMath
}  // namespace events
