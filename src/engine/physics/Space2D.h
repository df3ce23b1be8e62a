#pragma once
// A space in which things move within a plane, by x and y. Its y axis points up. Bodies are as deep as they need to be:
// only width and height count, and a cylinder is seen from its side.
#include "engine/physics/Space.h"

namespace engine {

class Space2D final : public Space {
 public:
  Space2D();
  ~Space2D() override;

  Vec3 Gravity() const override;
  void SetGravity(Vec2 gravity);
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
