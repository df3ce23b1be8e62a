/*
 * One xorshift generator shared by all callers, with the same row after each reset.
 */
#include "engine/motion/Chance.h"

#include <cstdint>

namespace engine {
namespace {

constexpr uint32_t kSeed = 0x9E3779B9;
uint32_t s_state = kSeed;

}  // namespace

float Chance() {  // xorshift
  s_state ^= s_state << 13;
  s_state ^= s_state >> 17;
  s_state ^= s_state << 5;
  // A float holds 24 bits exactly, so the result stays below 1.
  return float(s_state >> 8) / float(1 << 24);
}

void ResetChance() { s_state = kSeed; }

}  // namespace engine
