#pragma once
// All running renderers, groups and masks, and the order in which a frame draws them. Only Drawing and the
// components themselves use it.
#include <cstdint>
#include <vector>

#include "engine/draw/CameraPass.h"

namespace engine {

class DrawList;
class Renderer;
class SortingGroup;
class SpriteMask;

class DrawOrder {
 public:
  static void Add(Renderer& renderer);
  static void Remove(Renderer& renderer);
  static void Add(SortingGroup& group);
  static void Remove(SortingGroup& group);
  static void Add(SpriteMask& mask);
  static void Remove(SpriteMask& mask);

  static void Settle();  // once a frame, before the first camera
  // Lets the renderers that the filter allows draw themselves. Returns how many did.
  static int Draw(DrawList& list, const ObjectFilter& filter, uint32_t cameraLayers);
};

}  // namespace engine
