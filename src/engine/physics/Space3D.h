#pragma once
// A space in which things move every way. Its y axis points up.
#include "engine/physics/Space.h"

namespace engine {

class Space3D final : public Space {
 public:
  Space3D();
  ~Space3D() override;

  Vec3 Gravity() const override;
  void SetMeet(int layer, int other, bool meet) override;
  std::vector<Body*> Overlaps(const Box& box) const override;

 private:
  struct World;
  class Solid;
  std::unique_ptr<BodyInSpace> TakeIn(Body& body) override;
  void Step(float seconds) override;
  std::vector<Hit> FindOnSweep(const Body& body, Vec3 way) const override;
  std::vector<Hit> FindOnRay(Vec3 from, Vec3 way, uint32_t layers) const override;

  std::shared_ptr<World> m_world;  // until the last body has left it
};

}  // namespace engine
