#pragma once
// The game doesn't use this yet.
// A panel that goes away when it is touched, on itself or on one of its children.
#include "engine/input/GameInput.h"
#include "engine/ui/EventSystem.h"

namespace ui {

class AnyKeyTrigger : public engine::Component {
 public:
  engine::Ref<engine::Node> IgnoreObj;  // a touch there counts as well
  FIELDS(IgnoreObj)

  void OnFrame() override {
    if (!engine::GameInput::Pressed()) return;
    const auto hits = engine::EventSystem::HitsAt(engine::GameInput::Frame().Position);
    const engine::Node* hit = hits.empty() ? nullptr : hits.front().node.Get();
    if (!hit) return;
    if (hit == &GetNode() || hit->Parent() == &GetNode() || hit == IgnoreObj.Get())
      GetNode().SetActive(false);
  }
};

}  // namespace ui
