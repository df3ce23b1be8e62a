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

void LandPin::Follow() {
  const auto* camera = MapCameraController::Instance();
  const auto* canvas = GetNode().GetInParent<engine::Canvas>();
  if (!camera || !canvas || (m_hasTarget && !m_target)) return;
  Vec3 at = canvas->Root().ScreenToWorld(camera->WorldToScreenPoint(Point()).XY());
  if (topRoom > 0) {
    const engine::Node& screen = canvas->Root().GetNode();
    constexpr float kWayRound = 90;  // on which it goes down beside the corner
    const engine::Rect edges = canvas->Root().Rectangle().LocalRect();
    Vec3 place = screen.ToLocal(at);
    const float into = engine::Clamp01((edges.x + corner.x - place.x) / kWayRound + 1);
    const float room = engine::Lerp(topRoom, std::max(topRoom, corner.y), into);
    place.y = std::min(place.y, edges.Top() - ui::GUIManager::Instance().UITopSafeDistance() - room);
    at = screen.ToWorld(place);
  }
  if (engine::Distance(at, GetNode().Position()) > 0) GetNode().SetPosition(at);
}

void LandPin::OnBeginDrag(engine::PointerEvent& event) {
  if (MapInputProvider* land = MapInputProvider::Instance())
    engine::EventSystem::HandDragOn(event, land->GetNode());
}

}  // namespace exploration
