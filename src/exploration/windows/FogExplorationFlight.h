#pragma once
// Coins or energy that the player has just got fly to their counter on the land, which climbs with each that lands.
//
//   FlyToCounter(item.Gift(), price->Position());
#include "exploration/FogExplorationItemData.h"

namespace exploration {

// From a place on the screen, in the world of the interface. What waits before it flies is left out of the counter
// meanwhile.
void FlyToCounter(LandGift gift, engine::Vec3 from, bool isLeftOut = false);
void LeaveOutOfCounter(LandGift gift);

}  // namespace exploration
