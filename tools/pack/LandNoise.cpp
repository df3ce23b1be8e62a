/*
 * Computes the ground's noise from numbers alone: Slope hashes a direction for each grid corner,
 * Noise blends four corners, Rough piles up finer layers and ToByte squeezes the result into a
 * colour channel. The seeds are fixed, so the picture comes out the same each time. It tiles
 * because Noise wraps after a whole number of cells.
 */
#include "pack/LandNoise.h"

#include <cmath>

namespace pack {
namespace {

constexpr int kSize = 256;

// The slope of the ground at a corner of the grid, in one of 16 directions.
float Slope(int x, int y, int seed, float dx, float dy) {
  uint32_t hash = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2246822519u;
  hash = (hash ^ (hash >> 13)) * 1274126177u;
  const float angle = float((hash ^ (hash >> 16)) & 15) * 0.3926991f;
  return dx * std::cos(angle) + dy * std::sin(angle);
}

// -1 to 1; the same again after so many cells.
float Noise(float x, float y, int cellsX, int cellsY, int seed) {
  const int left = int(std::floor(x)), low = int(std::floor(y));
  const float dx = x - float(left), dy = y - float(low);
  const auto ease = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
  const auto at = [&](int i, int j) {
    // The wrap takes the last cell's far corners from the first: with 4 cells, left 3 and i 1 give
    // 4 % 4 = 0. It needs x and y of 0 or more.
    return Slope((left + i) % cellsX, (low + j) % cellsY, seed, dx - float(i), dy - float(j));
  };
  return 1.5f * engine::Lerp(engine::Lerp(at(0, 0), at(1, 0), ease(dx)),
                             engine::Lerp(at(0, 1), at(1, 1), ease(dx)), ease(dy));
}

float Rough(float x, float y, int cells, int seed) {
  float sum = 0, part = 1;
  for (int i = 0; i < 4; ++i, part /= 2, cells *= 2)
    sum += part * Noise(x * float(cells), y * float(cells), cells, cells, seed + i);
  // The weights add up to 1.875, so a sum may pass 1 a little; ToByte clamps it.
  return sum / 1.6f;
}

uint8_t ToByte(float value) { return uint8_t(std::lround(engine::Clamp01(value * 0.5f + 0.5f) * 255)); }

}  // namespace

engine::Picture LandNoise() {
  constexpr int kBroad = 4, kFine = 16, kTuftsX = 32, kTuftsY = 50;
  engine::Picture picture(kSize + 1, kSize + 1);
  for (int row = 0; row <= kSize; ++row) {
    for (int column = 0; column <= kSize; ++column) {
      const float x = float(column % kSize) / kSize, y = float(row % kSize) / kSize;
      picture.At(column, row) = {ToByte(Rough(x, y, kBroad, 1)), ToByte(Rough(x, y, kFine, 11)),
                                 ToByte(Noise(x * kTuftsX, y * kTuftsY, kTuftsX, kTuftsY, 21)), 255};
    }
  }
  return picture;
}

}  // namespace pack
