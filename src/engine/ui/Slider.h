#pragma once
// A value between two ends, set by dragging the handle or pressing beside it.
#include "engine/ui/Selectable.h"

namespace engine {

// The game doesn't use this yet.
class Slider : public Selectable, public DragHandler {
 public:
  Property<float, Effect::Value> value{this};  // kept between the ends
  Property<float, Effect::Value> min{this, 0}, max{this, 1};
  Property<bool, Effect::Value> wholeNumbers{this};
  bool vertical = false;      // from the bottom up; else from the left
  Ref<RectTransform> fill;    // reaches from the start of its parent to the value
  Ref<RectTransform> handle;  // lies at the value, along its parent
  FIELDS_AND(Selectable, value, min, max, wholeNumbers, vertical, fill, handle)

  HandlerList<float> Changed;  // by the player or by code
  float Share() const;         // of the way between the ends, 0 to 1

  void OnPointerDown(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnPropertyChanged(Effect effect) override;
  void OnEnabled() override;

 private:
  std::optional<float> ShareAt(Vec2 screen) const;
  void Show();
  float m_told = 0;
  float m_grip = 0;  // from where the handle was taken to its middle, as a share
};

}  // namespace engine
