#pragma once
// In which light a prize floats: its own colour.
#include "engine/base/Math.h"
#include "rewards/RewardData.h"

namespace rewards {

engine::Color LightOf(ItemType type);

}  // namespace rewards
