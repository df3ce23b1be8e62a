#pragma once
// Something with weight, in the space around its node (Space.h). It falls, pushes others and is pushed:
//
//   body->SetFrozen(false);                                    // until then it stands like a rock
//   body->Push({0, 0, 60}, body->GetNode().Position());        // an impulse
//   for (const Contact& touch : body->Contacts()) ...             // in the last step, lasting ones too
//
// A frozen one goes where its node goes, and moves others on its way. A free one takes its node along.
#include <array>
#include <memory>
#include <vector>

#include "engine/base/Box.h"
#include "engine/base/Fields.h"
#include "engine/scene/Component.h"

namespace engine {

class Body;
class Space;

// Balls and cylinders are as wide as x; a cylinder stands along y. A wedge is a box without what lies above the line from
// its lower left to its upper right.
enum class BodyShape { Box, Ball, Cylinder, Wedge };
constexpr auto EnumNames(BodyShape) { return std::array{"Box", "Ball", "Cylinder", "Wedge"}; }

struct Contact {
  Ref<Body> other;
  Vec3 point, normal;  // the latter leads from the other one to this
  Vec3 speed;          // of this one against the other, before they met
  bool isNew = false;  // they didn't touch in the step before
};

// A body as its space has it. Positions and speeds are the world's.
class BodyInSpace {
 public:
  virtual ~BodyInSpace() = default;
  virtual void Rebuild() = 0;  // its shape, weight or state has changed
  virtual Vec3 Velocity() const = 0;
  virtual Vec3 Spin() const = 0;  // about each axis, radians a second
  virtual void SetVelocity(Vec3 velocity, Vec3 spin) = 0;
  virtual void Push(Vec3 impulse, Vec3 at) = 0;
  virtual void Wake() = 0;
  virtual Box Bounds() const = 0;
};

class Body final : public Component {
 public:
  // Read when it comes into its space; after a change, call Rebuild.
  BodyShape shape = BodyShape::Box;
  Vec3 size{1, 1, 1}, center;  // in its node's space, whose scale counts
  float mass = 1, friction = 0.6f, bounce = 0.05f;
  int layer = 0;        // 0 to 31; Space::SetMeet says which of them meet
  bool frozen = true;   // at first
  bool isFast = false;  // never passes through what is thinner than a step of its way
  FIELDS(shape, size, center, mass, friction, bounce, layer, frozen, isFast)

  void Rebuild();
  bool IsFrozen() const { return frozen; }
  void SetFrozen(bool isFrozen);
  Vec3 Velocity() const;
  Vec3 Spin() const;
  Vec3 VelocityAt(Vec3 world) const;  // of its matter there
  void SetVelocity(Vec3 velocity, Vec3 spin = {});
  void Push(Vec3 impulse, Vec3 at);
  void Wake();         // after it has come to rest
  Box Bounds() const;  // the upright box around it, in the world
  const std::vector<Contact>& Contacts() const { return m_contacts; }
  Space* GetSpace() const;  // null while it is in none

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend class Space;
  Ref<Space> m_space;
  std::unique_ptr<BodyInSpace> m_inSpace;
  std::vector<Contact> m_contacts;
};

}  // namespace engine
