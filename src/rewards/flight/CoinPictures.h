#pragma once
// Two small helps for showing coins.
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace rewards {

// "+250" that floats over everything for a moment, at a place in the world.
void ShowCoinAdd(int coinNumber, engine::Vec3 worldPosition, float seconds = 2.5f);

// The heap, of four, that shows so many coins: the first below its threshold, else the last.
std::string CoinHeapSprite(int coinCount, const std::vector<int>& thresholds);

}  // namespace rewards
