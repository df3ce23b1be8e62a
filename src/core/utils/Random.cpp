#include "core/utils/Random.h"

#include <numeric>
#include <random>

#include "core/DebugView.h"

namespace core::Utils {

struct RandomState {
  std::mt19937 engine{std::random_device{}()};
};

namespace {

// Each thread that draws has its own.
RandomState& Current() {
  thread_local RandomState state;
  return state;
}

}  // namespace

int RandomRange(int min, int max) {
  if (max <= min) return min;
  uint64_t count = uint64_t(int64_t(max) - min);
  return int(min + int64_t(Current().engine() * count >> 32));
}

float RandomRange(float min, float max) {
  double part = Current().engine() / double(std::mt19937::max());
  return float(min + (double(max) - min) * part);
}

std::vector<int> RandomRange(int min, int max, int count) {
  if (count > int64_t(max) - min) {
    DebugView::Assert("Wrong RandomRange needCount is larger than total count");
    return {};
  }
  std::vector<int> left(size_t(std::max(max - min, 0))), drawn;
  std::iota(left.begin(), left.end(), min);
  for (int i = 0; i < count; ++i) {
    auto at = left.begin() + RandomRange(0, int(left.size()));
    drawn.push_back(*at);
    left.erase(at);
  }
  return drawn;
}

void SeedRandom(uint32_t seed) { Current().engine.seed(seed); }

KeepRandom::KeepRandom() : m_before(std::make_unique<RandomState>(Current())) {}
KeepRandom::~KeepRandom() { Current() = *m_before; }

}  // namespace core::Utils
