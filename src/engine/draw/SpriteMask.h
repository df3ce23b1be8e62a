#pragma once
// Cuts what is drawn to a sprite's shape. Only renderers whose maskInteraction asks for it take notice.
// Several masks act together: what lies in any of them is inside.
#include "engine/base/Fields.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/SortingLayers.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

namespace engine {

class SpriteMask : public Component {
 public:
  Asset<Sprite> sprite;
  float alphaCutoff = 0.2f;  // pixels with less alpha lie outside

  // With a custom range the mask acts only on what lies above `back` and not above `front`, by layer and
  // order.
  bool isCustomRangeActive = false;
  SortingLayer frontSortingLayer, backSortingLayer;
  int frontSortingOrder = 0, backSortingOrder = 0;
  FIELDS(sprite, alphaCutoff, isCustomRangeActive, frontSortingLayer, frontSortingOrder, backSortingLayer,
         backSortingOrder)

  void AddShape(std::vector<DrawList::MaskShape>& shapes) const;
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
