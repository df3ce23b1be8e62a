#pragma once
// Irregularities for the ground, for the shaders that draw it: what tools/pack/LandNoise.h says.
#include "engine/draw/Texture.h"

namespace exploration {

std::shared_ptr<const engine::Texture> LandNoise();

}  // namespace exploration
