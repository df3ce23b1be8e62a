#pragma once
// Coins or energy that the player has just got fly to their counter on the land, which climbs with each that lands.
//
//   FlyToCounter(item.Gift(), price->Position());
#include "exploration/FogExplorationItemData.h"

namespace exploration {

void FlyToCounter(LandGift gift, engine::Vec3 from);  // a place on the screen, in the world of the interface

}  // namespace exploration
