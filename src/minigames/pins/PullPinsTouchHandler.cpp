/*
 * Turns the pointer's state into at most one pull of a pin for each press. A press puts the
 * nearest pin into m_pin, a held finger is measured step by step from m_lastAt, and a release or a
 * quick movement ends in OnDoClick. OnStart has to come first, since Update does nothing without a
 * level and a camera.
 */
#include "minigames/pins/PullPinsTouchHandler.h"

#include "engine/input/GameInput.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"
#include "minigames/MiniGamesManager.h"

namespace minigames {

using engine::GameInput;
using engine::Vec2;

void PullPinsTouchHandler::OnStart(engine::Node& level, engine::Camera& camera) {
  m_level = &level;
  m_camera = &camera;
  m_pin = nullptr;
  m_pointerCancelVersion = GameInput::CancelVersion();
}

void PullPinsTouchHandler::Update() {
  if (!m_level || !m_camera) return;
  // Another version means the touch was cancelled: the pin is dropped, so that a release
  // afterwards pulls nothing.
  if (const int version = GameInput::CancelVersion();
      std::exchange(m_pointerCancelVersion, version) != version)
    m_pin = nullptr;
  const engine::PointerFrame& pointer = GameInput::Frame();
  if (pointer.Down) {
    m_pin = nullptr;
    if (!pointer.PressCapturedByUI && !pointer.DownOnUI) CheckClickedTiled(pointer.Position);
  } else if (pointer.IsHeld) {
    CheckTiledDrag(pointer.Position);
  }
  if (pointer.Up) OnDoClick();
}

// The nearest one: a pin is thinner than a finger.
void PullPinsTouchHandler::CheckClickedTiled(Vec2 at) {
  constexpr float kFinger = 0.9f;  // units to each side of its middle
  if (!MiniGamesManager::Instance().IsCanTouchClick(MiniGameType::enPullPins)) return;
  m_lastAt = at;
  const Vec2 point = m_camera->ScreenToWorldPoint({at.x, at.y, 0}).XY();
  float nearest = kFinger;
  for (DefaultPin* pin : m_level->AllInChildren<DefaultPin>()) {
    if (!pin->IsThere()) continue;
    const float away = pin->DistanceTo(point);
    if (away >= nearest) continue;
    nearest = away;
    m_pin = pin;
  }
}

void PullPinsTouchHandler::CheckTiledDrag(Vec2 at) {
  constexpr float kStandardHeight = 25.32f, kFlick = 5;
  const float unit = m_camera->PixelRect().height / kStandardHeight * 0.5f;  // pixels
  const Vec2 way = (at - m_lastAt) * (1 / unit);
  m_lastAt = at;
  // In a view 2532 pixels high a unit is 50 pixels. With a step of 0.02 s the squared way must
  // reach 0.1, which is about 16 pixels within one step.
  if ((way.x * way.x + way.y * way.y) / engine::Time::StepLength() >= kFlick) OnDoClick();
}

void PullPinsTouchHandler::OnDoClick() {
  // m_pin is emptied before the pin is told, so a release after a flick does not pull again.
  if (DefaultPin* pin = std::exchange(m_pin, nullptr).Get()) pin->OnPinClicked();
}

}  // namespace minigames
