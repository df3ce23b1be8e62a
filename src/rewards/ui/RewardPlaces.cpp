#include "rewards/ui/RewardPlaces.h"

#include <algorithm>

namespace rewards {

RewardPlaces PlaceRewards(size_t count, engine::Vec2 area, float arch, float largest) {
  constexpr float kRoom = 250;  // of an item
  RewardPlaces places;
  if (count == 0) return places;
  size_t columns = 1;
  float cell = 0;
  for (size_t inRow = 1; inRow <= count; ++inRow) {
    const size_t rows = (count + inRow - 1) / inRow;
    const float fits = std::min({area.x / float(inRow), area.y / float(rows), kRoom * largest});
    if (fits > cell) cell = fits, columns = inRow;
  }
  const size_t rows = (count + columns - 1) / columns;
  places.scale = cell / kRoom;
  for (size_t i = 0; i < count; ++i) {
    const size_t row = i / columns, inRow = std::min(columns, count - row * columns);
    const float x = (float(i % columns) - float(inRow - 1) / 2) * cell;
    const float y = (float(rows - 1) / 2 - float(row)) * cell;
    const float fromMiddle = x / (area.x / 2);
    places.positions.push_back({x, y - arch * fromMiddle * fromMiddle});
  }
  return places;
}

}  // namespace rewards
