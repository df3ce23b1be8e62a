#pragma once
// The hand that shows what to do: it taps, or goes from one place to another, again and again. Its node's
// place is its finger tip; places are those of the node's parent.
#include "engine/base/Math.h"
#include "engine/scene/Node.h"

namespace ui {

class GuideHand : public engine::Component {
 public:
  // It comes from below, turned by `angle` from the right (90), from above (180) or from the left.
  void Tap(engine::Vec2 at, float angle = 0);
  void MoveTo(engine::Vec2 at) { GetNode().SetLocalPosition({at.x, at.y, 0}); }  // while it taps
  engine::Rect Body(engine::Vec2 at, float angle) const;                         // what it covers then
  void Drag(engine::Vec2 from, engine::Vec2 to, float seconds = 1, float fadeSeconds = 0.5f);
  void Stop();
  void OnDisabled() override { Stop(); }
};

}  // namespace ui
