#pragma once
// Whatever can be seen: sprites, texts, meshes, particles, interface canvases. Each frame every camera puts
// what it sees in order, by sorting layer, order and distance, and lets each draw itself.
//
// A new kind overrides Draw and Bounds. When it overrides OnEnabled or OnDisabled too, it calls Renderer's.
#include <array>

#include "engine/base/Fields.h"
#include "engine/draw/Material.h"
#include "engine/draw/SortingLayers.h"
#include "engine/scene/Component.h"

namespace engine {

class DrawList;

enum class MaskInteraction { None, VisibleInsideMask, VisibleOutsideMask };
constexpr auto EnumNames(MaskInteraction) {
  return std::array{"None", "VisibleInsideMask", "VisibleOutsideMask"};
}

class Renderer : public Component {
 public:
  // Plain values, to be changed at any time.
  SortingLayer sortingLayer;
  int sortingOrder = 0;  // -32768 to 32767
  MaskInteraction maskInteraction = MaskInteraction::None;
  Asset<Material> material;      // null: the usual one of its kind
  uint32_t renderingLayers = 1;  // bits that a camera pass may choose by
  FIELDS(sortingLayer, sortingOrder, maskInteraction, material, renderingLayers)

  virtual void Draw(DrawList& list) = 0;
  virtual Rect Bounds() const = 0;  // in the world
  virtual int CameraLayer() const;  // by which cameras choose it: that of its node

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend class DrawOrder;
  uint32_t m_place = 0;                      // among the running renderers
  uint32_t m_group = 0, m_groupVersion = 0;  // the sorting group above it, as found last
};

Rect WorldBounds(const Affine& world, const Rect& local);  // upright, around the placed rectangle

}  // namespace engine
