#pragma once
// The button of every window, "Button" in templates: it clicks, and calls the one who was added last.
#include <functional>

#include "engine/ui/Graphic.h"
#include "engine/ui/Selectable.h"
#include "ui/core/UIEventListener.h"

namespace ui {

class GUIButton : public engine::Button {
 public:
  using Callback = std::function<void(engine::Node*)>;

  bool PlaySound = true;
  bool isPlayScaleAnim = false;  // shrinks while it is held; for those without a lip to go down onto
  FIELDS_AND(engine::Button, PlaySound, isPlayScaleAnim)

  void Add(Callback onClick);  // with its node; replaces the callback there was
  void Remove();
  // The same through a listener on its node, which hears clicks even while the button is switched off.
  void Add(UIEventListener& listener, Callback onClick);
  void Remove(UIEventListener& listener);

  // Shows a press that nobody made; how long it takes.
  float SimulateClickAnimation();

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;

 protected:
  static constexpr int m_UIClickAudio = 1;
  virtual float ScaleDuration() const;

 private:
  void OnButtonClick();
  void OnListenerClick(engine::Node* obj);
  Callback callback;
};

// The game doesn't use this yet.
// With a press of its own length.
class GUIButtonCustomScale : public GUIButton {
 public:
  float customScaleDuration = 0.05f;  // seconds
  FIELDS_AND(GUIButton, customScaleDuration)
  void SetCustomDuration(float duration) { customScaleDuration = std::max(0.0f, duration); }
  using GUIButton::SimulateClickAnimation;
  engine::Task<> SimulateClickAnimation(float holdTime, engine::CancelToken owner);  // stays down so long

 private:
  float ScaleDuration() const override { return customScaleDuration; }
};

}  // namespace ui
