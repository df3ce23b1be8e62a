/*
 * Keeps whether the pointer is pressed and inside, and turns that, together with whether the
 * control may be used, into a tint, a sprite and the place of its face. The pointer handlers
 * change the flags and call ShowState, which applies the look at once but only sets a goal for the
 * face; OnLate then moves it there. Button adds the click.
 */
#include "engine/ui/Selectable.h"

#include "engine/loop/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace engine {
namespace {

constexpr float kDownTime = 0.06f, kUpTime = 0.2f;  // of the face, in seconds

// From 0 to 1 and a little beyond on the way.
float WithOvershoot(float t) {
  constexpr float kOver = 1.7f;
  const float left = t - 1;
  // Halfway in time it is already at 1.0875, so a face rising from a depth of 8 goes 0.7 above its
  // rest before it settles at exactly 1.
  return 1 + (kOver + 1) * left * left * left + kOver * left * left;
}

}  // namespace

bool Selectable::IsInteractable() const {
  return interactable && IsRunning() && CanvasGroup::At(GetNode()).interactable;
}

void Selectable::OnEnabled() {
  if (!target) target = GetNode().Get<Graphic>();
  ShowState();
}

void Selectable::OnDisabled() {
  m_isPressed = m_isInside = m_faceMoves = false;
  // Put back at once and before ShowState, which then finds the face in place and starts no
  // movement.
  MoveFace(0);
  ShowState();
}

void Selectable::ShowState() {
  // What isn't running shows its plain look, not the one for switched off.
  const bool isDisabled = IsRunning() && !IsInteractable();
  const bool isPressed = m_isPressed && m_isInside && !isDisabled;
  if (Graphic* graphic = target.Get()) {
    graphic->tint = isDisabled ? disabledColor : isPressed ? pressedColor : Color();
    // With neither sprite named, an override that other code has set is left alone.
    if (pressedSprite || disabledSprite) {
      if (auto* image = dynamic_cast<Image*>(graphic)) {
        image->overrideSprite = isDisabled ? disabledSprite : isPressed ? pressedSprite : nullptr;
      }
    }
  }
  const float down = isPressed ? depth : 0;
  // Compared with the goal while moving and with the place while still, so repeated calls don't
  // start the movement afresh.
  if (!face || (m_faceMoves ? down == m_faceTarget : down == m_faceAt)) return;
  m_faceMoves = true;
  m_faceTime = 0;
  // Begins where the face is now, so a press that comes while it is still rising doesn't make it
  // jump.
  m_faceFrom = m_faceAt;
  m_faceTarget = down;
}

void Selectable::OnLate() {
  if (!m_faceMoves) return;
  m_faceTime += Time::RealDelta();
  const bool goesDown = m_faceTarget > m_faceFrom;
  const float share = Clamp01(m_faceTime / (goesDown ? kDownTime : kUpTime));
  MoveFace(Lerp(m_faceFrom, m_faceTarget, goesDown ? share : WithOvershoot(share)));
  m_faceMoves = share < 1;
}

void Selectable::MoveFace(float down) {
  // Only the difference is added, so a position that others give the face meanwhile is kept.
  if (face) face->SetAnchoredPosition(face->GetAnchoredPosition() + Vec2{0, m_faceAt - down});
  m_faceAt = down;
}

void Selectable::OnPointerDown(PointerEvent& event) {
  m_isPressed = m_isInside = event.button == 0 && IsInteractable();
  ShowState();
}

void Selectable::OnPointerUp(PointerEvent&) {
  m_isPressed = false;
  ShowState();
}

void Selectable::OnPointerEnter(PointerEvent&) {
  m_isInside = true;
  // Sliding off while pressed shows it released, sliding back shows it pressed again.
  if (m_isPressed) ShowState();
}

void Selectable::OnPointerExit(PointerEvent&) {
  m_isInside = false;
  if (m_isPressed) ShowState();
}

// ---------------------------------------------------------------- button

void Button::OnPointerClick(PointerEvent& event) {
  if (event.button == 0) Click();
}

void Button::Click() {
  if (IsInteractable()) Clicked.Notify("Clicked");
}

}  // namespace engine
