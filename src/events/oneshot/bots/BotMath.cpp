/*
 * The arithmetic and random draws behind the simulated opponents. The functions keep no state of
 * their own; only a BotRandom changes, moving on with each draw, so results depend on the seed and
 * the order of calls.
 */
#include "events/oneshot/bots/BotMath.h"

#include <algorithm>
#include <cmath>

namespace events {

BotRandom BotRandom::OfLevel(int seed, int botId, int level) {
  // Equal arguments give an equal generator, so a level can be tried again with the same draws.
  return BotRandom(int((uint32_t(seed) * 73856093u) ^ (uint32_t(botId + 1) * 19349663u) ^
                       (uint32_t(level + 1) * 83492791u)));
}

uint32_t BotRandom::Draw() {
  uint64_t mixed = m_state += 0x9E3779B97F4A7C15u;
  mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
  mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
  return uint32_t((mixed ^ (mixed >> 31)) >> 32);
}

namespace BotMath {

int LevelDifficultyMult(int levelNumber) {
  switch (levelNumber % 10) {
    case 0:
    case 9:
      return 5;
    case 5:
      return 3;
    default:
      return 1;
  }
}

int DoubleStateMultiplier(const std::vector<BuffWindow>& windows, double sec) {
  const auto isIn = [sec](const BuffWindow& window) {
    return window.StartSec <= sec && sec <= window.EndSec;
  };
  return std::ranges::any_of(windows, isIn) ? 2 : 1;
}

double SpeedCurveFactor(float progress, BotRandom& random) {
  // This multiplies a duration, so smaller is faster: 0.8 to 1 in the first half, 1 to 1.2 after
  // it.
  return (progress < 0.5f ? 0.8 : 1.0) + 0.2 * random.Next();
}

float InterpolatePercentile(const std::array<int, 11>& curve, float percentile) {
  constexpr float kAnchors[] = {0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 95, 100};
  if (percentile <= 0) return 0;
  size_t i = 0;
  while (i + 1 < curve.size() && kAnchors[i + 1] < percentile) ++i;
  // The anchors have an extra 0 in front, so curve[i - 1] belongs to kAnchors[i]. With P90 at 200
  // and P95 at 300, percentile 93 gives 260.
  const float from = i == 0 ? 0 : float(curve[i - 1]), to = float(curve[i]);
  return from + (to - from) * (percentile - kAnchors[i]) / (kAnchors[i + 1] - kAnchors[i]);
}

int Round(float value) { return int(std::nearbyint(value)); }

}  // namespace BotMath
}  // namespace events
