#pragma once
// Interface that stays over a point of the land and keeps its size however near the camera is: prices, bubbles, amounts.
//
//   engine::Node* price = engine::Instantiate("FogPrice", LandPin::Layer());
//   price->Get<LandPin>()->SetTarget(thing, {0, 1.4f});   // a way above its node
//
// A drag that begins on it moves the land.
#include "engine/base/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "engine/ui/PointerEvents.h"

namespace exploration {

class LandPin : public engine::Component, public engine::DragHandler {
 public:
  static engine::Node* Layer();  // below all windows; null while no land is shown
  float topRoom = 0;     // where it stops below the screen's upper edge; 0: it goes out of sight there
  bool goesOut = false;  // it stops there only until its point has left the screen
  FIELDS(topRoom, goesOut)

  void SetPoint(engine::Vec3 point);  // of the land
  // Goes where that goes. Once that is hidden it stays at its last place.
  void SetTarget(engine::Node& target, engine::Vec2 offset = {});
  engine::Vec3 Point() const;
  void Follow();  // now; else once a frame, after the camera

  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnEnabled() override;
  void OnLate() override { Follow(); }

 private:
  engine::Vec3 InPicture(engine::Vec3 place, const engine::Rect& screen) const;

  engine::Ref<engine::Node> m_target;
  bool m_hasTarget = false;
  engine::Vec3 m_point;  // or the offset from the target
};

}  // namespace exploration
