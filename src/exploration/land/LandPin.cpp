/*
 * Places an interface node over a point of the land. Follow takes the point through the camera to
 * the screen and from there into the canvas; if topRoom is set, InPicture then keeps it off the
 * edges. It runs whenever a point or target is set, on enabling and each late update, and does
 * nothing without a camera or canvas.
 */
#include "exploration/land/LandPin.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "exploration/land/MapCameraController.h"
#include "exploration/land/MapInputProvider.h"
#include "ui/core/GUIManager.h"

namespace exploration {

using engine::Vec3;

engine::Node* LandPin::Layer() {
  MapInputProvider* land = MapInputProvider::Instance();
  return land ? land->GetNode().Parent() : nullptr;
}

void LandPin::SetPoint(Vec3 point) {
  m_hasTarget = false;
  m_point = point;
  Follow();
}

void LandPin::SetTarget(engine::Node& target, engine::Vec2 offset) {
  m_hasTarget = true;
  m_target = &target;
  m_point = offset;
  Follow();
}

Vec3 LandPin::Point() const { return m_target ? m_target->Position() + m_point : m_point; }

void LandPin::OnEnabled() { Follow(); }

// Whole as long as its point is in the picture.
Vec3 LandPin::InPicture(Vec3 place, const engine::Rect& screen) const {
  constexpr float kHalf = 80;  // of a pin
  // Pushes by 80 at most: with the edge at 0, 50 becomes 80, but -100 only -20, so the pin leaves
  // along with its point.
  place.x += std::clamp(screen.x + kHalf - place.x, 0.0f, kHalf);
  place.x -= std::clamp(place.x + kHalf - screen.Right(), 0.0f, kHalf);
  const float room = ui::GUIManager::Instance().UITopSafeDistance() + topRoom;
  const float above = std::max(0.0f, place.y + room - screen.Top());
  // With the top at 800 and a room of 100, a point at 750 gives 700 either way. One at 900 gives
  // 800 if goesOut, else still 700.
  place.y -= goesOut ? std::min(above, room) : above;
  return place;
}

void LandPin::Follow() {
  const auto* camera = MapCameraController::Instance();
  const auto* canvas = GetNode().GetInParent<engine::Canvas>();
  // m_hasTarget tells a target that is gone from one never set: the pin then stays where it was.
  if (!camera || !canvas || (m_hasTarget && !m_target)) return;
  Vec3 at = canvas->Root().ScreenToWorld(camera->WorldToScreenPoint(Point()).XY());
  if (topRoom > 0) {
    const engine::Node& screen = canvas->Root().GetNode();
    // The rectangle is in the root's own coordinates, so the place is taken there and back.
    at = screen.ToWorld(InPicture(screen.ToLocal(at), canvas->Root().Rectangle().LocalRect()));
  }
  if (engine::Distance(at, GetNode().Position()) > 0) GetNode().SetPosition(at);
}

void LandPin::OnBeginDrag(engine::PointerEvent& event) {
  if (MapInputProvider* land = MapInputProvider::Instance())
    engine::EventSystem::HandDragOn(event, land->GetNode());
}

}  // namespace exploration
