#pragma once
// The level's own generator. Everything that changes the board draws from it, in a fixed order, so that a
// level is a function of its file, its seed and the moves. The same seed gives the same draws on every
// device: stored levels and recorded games rely on this exact sequence.
#include <cstdint>

namespace core {

class LevelRandom {
 public:
  explicit LevelRandom(int32_t seed = 0) { Seed(seed); }
  void Seed(int32_t seed);

  int32_t Next();                    // 0 to 2147483646
  int Next(int max);                 // 0 to max - 1
  int Next(int min, int max);        // min to max - 1; min when there is nothing between
  double NextDouble();               // 0 to less than 1
  float Next(float min, float max);  // min to less than max

 private:
  int32_t m_state[56];
  int m_first, m_second;
};

}  // namespace core
