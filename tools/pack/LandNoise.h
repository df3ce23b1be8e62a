#pragma once
// Irregularities for the ground, as a picture that fits itself on all sides: broad ones in red, fine ones in green, tufts
// of grass in blue. Its last row and column repeat the first.
#include "engine/draw/Picture.h"

namespace pack {

engine::Picture LandNoise();

}  // namespace pack
