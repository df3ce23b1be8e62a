/*
 * Handles a tap on a pin: it slides away for good, toggles between two places, or shakes while
 * another pin holds it. All movement is reckoned from m_closed, the place noted at creation, and
 * not from where the pin happens to be. m_state tells other pins whether their condition is met,
 * and during a toggle it is Animating.
 */
#include "minigames/pins/DefaultPin.h"

#include "app/device/AudiosManager.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

namespace minigames {

using engine::Ease;
using engine::Vec3;

namespace {

constexpr float pinMoveTime = 0.3f, pinMoveLength = 2, pinShakeLength = 0.3f, pinShakeTime = 0.05f;

}  // namespace

void DefaultPin::FitParts() {
  constexpr float kInEarth = 0.45f, kBeforeRing = 0.25f;  // cells, of its inner and its outer end
  const Vec3 kShade(0.09f, -0.16f);                       // whichever way it is pulled
  const float length = GetNode().Get<engine::Body>()->size.x;
  // The ends reach out unevenly, so the middle lies at -0.1. A body of length 3 gets 3.7 more,
  // from -1.95 to 1.75. Since this adds to the size, it may run only once.
  const float middle = (kBeforeRing - kInEarth) / 2;
  for (const auto& part : {glow, shaft, shade}) {
    if (!part) continue;
    part->GetNode().SetLocalPosition({middle, 0});
    part->size.x += length + kInEarth + kBeforeRing;  // what it has already reaches further
  }
  // The offset is turned back into the pin's own axes, so the shade falls the same way for every
  // direction of the pin.
  if (shade)
    shade->GetNode().SetLocalPosition(Vec3(middle, 0) + GetNode().LocalRotation().Inverse() * kShade);
  if (ring) ring->SetLocalPosition({length / 2 + kBeforeRing + 0.3f, 0});
}

void DefaultPin::OnCreated() {
  FitParts();
  // Has to be noted before an open pin is moved, as RestingPlace starts from it.
  m_closed = GetNode().LocalPosition();
  if (type != PinType::OpenClosePin || !defaultOpen) return;
  m_state = PinState::Open;
  GetNode().SetLocalPosition(RestingPlace());
}

void DefaultPin::OnFixed() {
  if (!lock) return;
  lock->SetActive(!DependencyStateFulfill());
  lock->SetRotation({});  // upright, whichever way it is pulled
}

Vec3 DefaultPin::GetMoveDelta(float length) const { return GetNode().LocalRotation() * Vec3(length, 0, 0); }

float DefaultPin::DistanceTo(engine::Vec2 point) const {
  constexpr float kRing = 1;  // beyond its outer end
  const Vec3 size = GetNode().Get<engine::Body>()->size, at = GetNode().ToLocal(point);
  // The ring's end reaches one unit further. With a body 4 long, a point at x 3.5 is 0.5 away, and
  // one at 3 is on it.
  const float x = std::max({-size.x / 2 - at.x, at.x - size.x / 2 - kRing, 0.0f});
  const float y = std::max(std::abs(at.y) - size.y / 2, 0.0f);
  return engine::Vec2{x, y}.Length() * GetNode().WorldScale().x;
}

// One that was touched too early can be pulled later.
void DefaultPin::OnPinClicked() {
  constexpr int kPullAudio = 437;
  if (!IsThere()) return;
  app::AudiosManager::Instance().PlayLimitSound(kPullAudio);
  // Counts even if the pin is held, so a tap that only shakes it also ends the arrow's hint.
  m_hasOperated = true;
  HideGuide();
  if (!DependencyStateFulfill()) {
    dependencyPin->ShowGuide();
    return Shake();
  }
  type == PinType::OpenClosePin ? Toggle() : Remove();
}

Vec3 DefaultPin::RestingPlace() const {
  return m_state == PinState::Open ? m_closed + GetMoveDelta(moveLength) : m_closed;
}

void DefaultPin::Remove() {
  // Open at once and not after the slide, so a second tap is ignored and a pin waiting for this
  // one to open is free immediately.
  m_state = PinState::Open;
  GetNode().Get<engine::Body>()->SetEnabled(false);
  engine::TweenMove(&GetNode(), m_closed + GetMoveDelta(pinMoveLength), pinMoveTime).SetEase(Ease::OutQuad);
  for (engine::Node* part : GetNode().Children()) engine::TweenFade(part, 0, pinMoveTime);
  // The pin may be gone when the delay ends, hence the Ref and its check.
  engine::TweenDelay(pinMoveTime, [self = engine::Ref<DefaultPin>(this)] {
    if (self) self->GetNode().SetActive(false);
  });
}

void DefaultPin::Toggle() {
  if (m_state == PinState::Animating) return;
  const bool opens = m_state == PinState::Close;
  m_state = PinState::Animating;
  engine::TweenMove(&GetNode(), opens ? m_closed + GetMoveDelta(moveLength) : m_closed, pinMoveTime)
      .SetEase(Ease::OutQuad)
      .OnComplete([this, opens] { m_state = opens ? PinState::Open : PinState::Close; });
}

void DefaultPin::Shake() {
  // A slide must not be cut off, since its completion is what sets the state to Open or Close.
  if (m_state == PinState::Animating) return;
  engine::KillTweens(&GetNode());
  // Back to rest first, or quick taps would shift the pin a little each time. Four yoyo loops then
  // end where they began.
  GetNode().SetLocalPosition(RestingPlace());
  engine::TweenMove(&GetNode(), RestingPlace() + GetMoveDelta(pinShakeLength), pinShakeTime)
      .SetLoops(4, engine::LoopType::Yoyo);
}

// ---------------------------------------------------------------- that it can be pulled

void DefaultPin::ShowGuide() {
  constexpr float highlightGuideTime = 0.3f;
  constexpr int highlightGuidePlayCount = 2;
  if (!glow) return;
  engine::KillTweens(&glow->GetNode());
  glow->color.a = 0;
  // Out and back are two loops, so four make two flashes and end unlit.
  engine::TweenFade(&glow->GetNode(), 1, highlightGuideTime)
      .SetLoops(2 * highlightGuidePlayCount, engine::LoopType::Yoyo);
}

void DefaultPin::HideGuide() {
  if (!glow) return;
  engine::KillTweens(&glow->GetNode());
  engine::TweenFade(&glow->GetNode(), 0, 0.1f);
}

}  // namespace minigames
