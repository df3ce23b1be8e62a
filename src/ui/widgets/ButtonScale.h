/*
 * Tweens the node to clickedScale on a press, and on release back to the scale it had when
 * created. That scale is read once, so quick taps in the middle of a tween don't add up.
 */
#pragma once
// Lets anything that can be pressed give way under the finger.
#include "engine/base/Fields.h"
#include "engine/ui/PointerEvents.h"

namespace ui {

class ButtonScale : public engine::Component,
                    public engine::PointerDownHandler,
                    public engine::PointerUpHandler {
 public:
  // The scale itself, not a share of the node's own.
  engine::Vec3 clickedScale{0.9f, 0.9f, 0.9f};
  float transitionDuration = 0.1f;  // seconds
  FIELDS(clickedScale, transitionDuration)

  void OnCreated() override { m_originalScale = GetNode().LocalScale(); }
  void OnPointerDown(engine::PointerEvent&) override { ScaleTo(clickedScale); }
  void OnPointerUp(engine::PointerEvent&) override { ScaleTo(m_originalScale); }

 private:
  void ScaleTo(engine::Vec3 scale);
  engine::Vec3 m_originalScale;
};

}  // namespace ui
