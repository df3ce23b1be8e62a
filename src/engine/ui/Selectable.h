#pragma once
// What a player can press: it knows whether it may be used, and shows when it is pressed or switched off. The
// base of buttons, toggles, sliders and input fields.
#include "engine/base/Handler.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Property.h"

namespace engine {

class Graphic;
class RectTransform;

class Selectable : public Component,
                   public PropertyOwner,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerEnterHandler,
                   public PointerExitHandler {
 public:
  Property<bool> interactable{this, true};
  Ref<Graphic> target;                        // what shows the state; the graphic of its node unless named
  Color pressedColor = Color::Hex(0xEDEDED);  // multiplies the target's own
  Color disabledColor = Color::Hex(0xB4B4B4);
  Asset<Sprite> pressedSprite, disabledSprite;  // in place of the target's own
  Ref<RectTransform> face;                      // moves down onto its lip while pressed
  float depth = 8;                              // so far
  FIELDS(interactable, target, pressedColor, disabledColor, pressedSprite, disabledSprite, face, depth)

  bool IsInteractable() const;  // and so are the canvas groups around it
  void ShowState();             // as pressed, switched off or neither

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerEnter(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  void OnPropertyChanged(Effect) override { ShowState(); }
  void OnEnabled() override;  // a subclass that overrides one of these calls Selectable's
  void OnDisabled() override;
  void OnLate() override;

 private:
  void MoveFace(float down);
  bool m_isPressed = false, m_isInside = false;
  bool m_faceMoves = false;
  float m_faceTime = 0;                                  // seconds since it began to move
  float m_faceFrom = 0, m_faceTarget = 0, m_faceAt = 0;  // how far down: then, at the end, now
};

class Button : public Selectable, public PointerClickHandler {
 public:
  HandlerList<> Clicked;
  void OnPointerClick(PointerEvent& event) override;
  void Click();  // as if pressed: nothing while it can't be used
};

}  // namespace engine
