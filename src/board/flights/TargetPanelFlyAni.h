#pragma once
// The game doesn't use this yet.
// Flies its own node from its place in the window to a point, after a wait.
#include <functional>

#include "assets/ResourcePool.h"
#include "board/flights/FlightCurve.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animation.h"

namespace board {

class TargetPanelFlyAni final : public engine::Component {
 public:
  float WaitTime = 0, CurveTime = 1;
  float BeginMoveTime = 0;  // of the curve's: still at its place, while it changes its size
  float OrginScale = 1, MidScale = 1, FinalScale = 1;
  float EndOffestY = 0;    // the height of its arc: above its aim, or, when negative, from where it starts
  float OffSetPro = 0.5f;  // where on its way the arc is highest
  FIELDS(WaitTime, CurveTime, BeginMoveTime, OrginScale, MidScale, FinalScale, EndOffestY, OffSetPro)

  void InitAnimation(engine::Vec3 endPos, std::function<void()> cb);  // in the world
  void OnFixed() override;

 private:
  std::unique_ptr<FlightCurve> m_path;  // while it runs
  bool m_isWaiting = false;
  float m_distCovered = 0;
  std::function<void()> m_cb;
};

// The badge of moves that were added: it appears and flies to their counter.
class AddFiveFlyAni final : public assets::AssetBehaviour {
 public:
  engine::Ref<TargetPanelFlyAni> Flight;
  engine::Ref<engine::SpriteRenderer> NumIcon;
  engine::Ref<engine::Animation> Animation;
  engine::Ref<engine::Node> FlyGroup;
  FIELDS(Flight, NumIcon, Animation, FlyGroup)
  void Init(int count, engine::Vec3 tarPos, std::function<void()> cb);
};

}  // namespace board
