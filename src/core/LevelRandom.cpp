#include "core/LevelRandom.h"

#include <cstdlib>
#include <limits>

namespace core {
namespace {

constexpr int32_t kModulus = std::numeric_limits<int32_t>::max();

// Differences wrap around as they do in 32 bits.
int32_t Minus(int32_t a, int32_t b) { return int32_t(uint32_t(a) - uint32_t(b)); }

}  // namespace

// Knuth's subtractive generator, with a lag of 21 in place of the textbook's 31.
void LevelRandom::Seed(int32_t seed) {
  int32_t distance = seed == std::numeric_limits<int32_t>::min() ? kModulus : std::abs(seed);
  int32_t current = Minus(161803398, distance);
  m_state[0] = 0;
  m_state[55] = current;
  int32_t next = 1;
  for (int i = 1; i < 55; ++i) {
    int at = 21 * i % 55;
    m_state[at] = next;
    next = Minus(current, next);
    if (next < 0) next += kModulus;
    current = m_state[at];
  }
  for (int pass = 0; pass < 4; ++pass) {
    for (int i = 1; i < 56; ++i) {
      m_state[i] = Minus(m_state[i], m_state[1 + (i + 30) % 55]);
      if (m_state[i] < 0) m_state[i] += kModulus;
    }
  }
  m_first = 0;
  m_second = 21;
}

int32_t LevelRandom::Next() {
  if (++m_first == 56) m_first = 1;
  if (++m_second == 56) m_second = 1;
  int32_t result = Minus(m_state[m_first], m_state[m_second]);
  if (result == kModulus) --result;
  if (result < 0) result += kModulus;
  return m_state[m_first] = result;
}

double LevelRandom::NextDouble() { return Next() * (1.0 / kModulus); }

int LevelRandom::Next(int max) { return int(NextDouble() * max); }

int LevelRandom::Next(int min, int max) {
  int64_t range = int64_t(max) - min;
  if (range <= 0) return min;
  if (range <= kModulus) return int(NextDouble() * double(range)) + min;
  // Two draws for a range that one can't cover: the second gives the sign.
  int32_t large = Next();
  if (Next() % 2 == 0) large = -large;
  return int(int64_t((double(large) + (kModulus - 1)) / (2.0 * kModulus - 1) * double(range)) + min);
}

float LevelRandom::Next(float min, float max) { return min + (max - min) * float(NextDouble()); }

}  // namespace core
