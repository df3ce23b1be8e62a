#pragma once
// Draws from the general generator: looks, offers, simulated opponents. What changes the board draws from the
// level's own one.
#include <cstddef>
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

namespace core::Utils {

int RandomRange(int min, int max);        // min to max - 1; min when there is nothing between
float RandomRange(float min, float max);  // both ends included
std::vector<int> RandomRange(int min, int max, int count);  // different ones; none when there are too few

template <class T>
std::vector<T>& ShuffleList(std::vector<T>& list) {
  int count = int(list.size());
  for (int i = 0; i + 1 < count; ++i) std::swap(list[size_t(i)], list[size_t(RandomRange(i, count))]);
  return list;
}

// The same seed gives the same draws. Without one every run of the game has its own.
void SeedRandom(uint32_t seed);

// Puts the generator back to where it was once it goes out of scope, so that a preview leaves no trace.
class KeepRandom {
 public:
  KeepRandom();
  ~KeepRandom();
  KeepRandom(const KeepRandom&) = delete;
  KeepRandom& operator=(const KeepRandom&) = delete;

 private:
  std::unique_ptr<struct RandomState> m_before;
};

}  // namespace core::Utils
