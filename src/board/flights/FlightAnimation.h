#pragma once
// Whatever flies along a curve and says so when it has arrived. Its node comes from a pool or lies in a
// window; who started the flight gives it back from the flight's CallBack.
//
//   CollectAnimation* flight = &node.Add<CollectAnimation>();  // no template has one: the board makes its own
//   flight->InitAnimation(sprite, {.StartPos = from, .EndPos = to, .CallBack = [=] { Count();
//   flight->Recycle(); }});
#include <memory>

#include "assets/ResourcePool.h"
#include "board/flights/FlightCurve.h"

namespace board {

class FlightAnimation : public assets::AssetBehaviour {
 public:
  void OnFixed() override;

  // Seconds on the curve; a flight of equal speed takes them from the way.
  static float FlightTime(const CollectData& data);

 protected:
  void Begin(CollectData data, engine::Node* picture);
  virtual void OnMoved(float /*time*/) {}
  virtual void OnEnd() {}  // before the caller is told
  const FlightCurve& Path() const { return *m_path; }
  const CollectData& Data() const { return m_data; }

 private:
  void BeginTrail();
  void Move();
  void EndTrail();
  void End();

  CollectData m_data;
  std::unique_ptr<FlightCurve> m_path;  // while it flies
  engine::Ref<engine::Node> m_picture, m_trail;
  float m_distCovered = 0, m_waitTime = 0;
};

}  // namespace board
