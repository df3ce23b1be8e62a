#pragma once
// Turns a letter's outline into a small picture of distances, from which it can be drawn sharp at any size,
// with round outlines and soft shadows.
#include <cstdint>
#include <vector>

#include "engine/text/Font.h"

namespace engine {

// For the middle of each pixel, row by row from the bottom: how far inside the outline it lies, negative
// outside, in pixels. (0, 0) of the lines is the lower left corner of the picture.
std::vector<float> DistanceField(const std::vector<Font::Line>& lines, int width, int height);

}  // namespace engine
