#pragma once
// How each kind of obstacle flies to the target panel. Kinds without a line of their own take the common
// path.
#include "board/flights/CollectData.h"

namespace board {

void SetCollectFlight(int blockId, CollectData& flight);  // whose start and end are set
bool IsAnythingFlying();                                  // to the panel, or from it

}  // namespace board
