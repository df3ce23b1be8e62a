#pragma once
// The picture of a task is that of a thing on the land, which has much air around it, some more than others. On a card,
// a banner or a pin each of them fills its place.
#include "engine/ui/Image.h"
#include "exploration/FogExplorationTaskTables.h"

namespace exploration {

void ShowTaskPicture(engine::Image& place, const TaskRow& task);

}  // namespace exploration
