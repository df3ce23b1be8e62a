#pragma once
// Where bodies fall and push each other. It belongs to its node: bodies below that one are in it, and it ends with
// them. Two spaces in which the same happens end alike, to the last bit.
//
//   Space* space = field->Add<Space3D>();                           // steps with the loop
//   for (const Hit& hit : space->Sweep(*ball, way)) ...             // what lies on the way, the nearest first
//
// What moves bodies by itself, or decides by what they touch, does so BeforeStep and AfterStep: always in the order in
// which it came, so that the same touches of the player give the same tower.
#include <cstdint>
#include <vector>

#include "engine/base/Handler.h"
#include "engine/physics/Body.h"

namespace engine {

struct Hit {
  Ref<Body> body;
  Vec3 point, normal;
  float distance = 0;  // 0: they overlapped at the start
};

class Space : public Component {
 public:
  static constexpr uint32_t AllLayers = 0xFFFFFFFF;
  HandlerList<> BeforeStep, AfterStep;

  virtual Vec3 Gravity() const = 0;
  // For bodies that come in later; all meet at first.
  virtual void SetMeet(int layer, int other, bool meet) = 0;

  // --- what is where; the nearest first ---
  std::vector<Hit> Sweep(const Body& body, Vec3 way) const;  // what it would meet on this way
  std::vector<Hit> Ray(Vec3 from, Vec3 way, uint32_t layers = AllLayers) const;  // a bit for each layer
  virtual std::vector<Body*> Overlaps(const Box& box) const = 0;  // in the order in which they came in

  void OnFixed() final;

 protected:
  friend class Body;
  virtual std::unique_ptr<BodyInSpace> TakeIn(Body& body) = 0;
  virtual void Step(float seconds) = 0;
  virtual std::vector<Hit> FindOnSweep(const Body& body, Vec3 way) const = 0;
  virtual std::vector<Hit> FindOnRay(Vec3 from, Vec3 way, uint32_t layers) const = 0;
  static BodyInSpace* InSpace(const Body& body) { return body.m_inSpace.get(); }
  static void SetContacts(Body& body, std::vector<Contact> touches);  // marks those that are new
};

}  // namespace engine
