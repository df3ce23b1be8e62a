#pragma once
// Everything at its node and below is drawn together, at this group's place in the order; among themselves
// the group's renderers keep their own layers and orders. Groups may lie within groups.
#include "engine/base/Fields.h"
#include "engine/draw/SortingLayers.h"
#include "engine/scene/Component.h"

namespace engine {

class SortingGroup : public Component {
 public:
  SortingLayer sortingLayer;
  int sortingOrder = 0;  // -32768 to 32767
  FIELDS(sortingLayer, sortingOrder)

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
