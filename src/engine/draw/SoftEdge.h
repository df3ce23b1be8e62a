#pragma once
// Where a list goes on beyond its edge, things fade out before they are cut off. It is the corners that fade, so this costs
// nothing on the chip. A part of DrawList.
#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/Vertex.h"

namespace engine {

// Heights in the world: things are whole up to the first one, and gone beyond the other.
struct SoftEdge {
  float whole = 0, gone = 0;
  bool Touches(float low, float high) const { return gone > whole ? high > whole : low < whole; }
};

struct CutShape {
  std::vector<Vertex> corners;
  std::vector<uint16_t> triangles;
};
// What is left of it. Without triangles the corners are quads; these stay quads, if they are upright.
void FadeOut(const SoftEdge& edge, std::span<const Vertex> corners, std::span<const uint16_t> triangles,
             CutShape& left);

}  // namespace engine
