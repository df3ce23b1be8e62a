#pragma once
// The game doesn't use this yet.
// A pooled burst of light where something was collected.
#include "assets/ResourcePool.h"
#include "engine/ui/RectTransform.h"

namespace ui {

class CollectEffectMono : public assets::AssetBehaviour {
 public:
  engine::Ref<engine::RectTransform> SelfRect;
  FIELDS(SelfRect)
  void SetScale(float rate) { GetNode().SetLocalScale(rate); }
  void SetParent(engine::Node* parent) {
    if (SelfRect) SelfRect->GetNode().SetParent(parent, false);
  }
};

}  // namespace ui
