#pragma once
// Shows an interface graphic in gray: its tint. A picture that isn't tinted keeps its colours.
#include "engine/ui/Graphic.h"

namespace core {

class GrayEffect : public engine::MeshEffect, public engine::PropertyOwner {
 public:
  engine::Property<bool> IsGray{this};  // while off, the graphic shows its picture opaque and untinted
  FIELDS(IsGray)

  void ModifyMesh(engine::GraphicMesh& mesh) override;
  void OnPropertyChanged(engine::Effect) override { SetDirty(); }
};

}  // namespace core
