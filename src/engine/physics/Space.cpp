/*
 * Holds what the kinds of space have in common, and the Body's side of its bond with one. A Body
 * that is enabled below a Space gets a BodyInSpace from it, passes its calls on to that, and gives
 * it up when disabled. Without one, orders do nothing and speeds are zero.
 */
#include "engine/physics/Space.h"

#include <algorithm>

#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

std::vector<Hit> NearestFirst(std::vector<Hit> hits) {
  // Stable, so hits at equal distance stay in the order in which they were found.
  std::ranges::stable_sort(hits, {}, &Hit::distance);
  return hits;
}

}  // namespace

std::vector<Hit> Space::Sweep(const Body& body, Vec3 way) const {
  return NearestFirst(FindOnSweep(body, way));
}
std::vector<Hit> Space::Ray(Vec3 from, Vec3 way, uint32_t layers) const {
  return NearestFirst(FindOnRay(from, way, layers));
}

void Space::OnFixed() {
  BeforeStep.Notify("before a step of the space");
  Step(Time::StepLength());
  AfterStep.Notify("after a step of the space");
}

void Space::SetContacts(Body& body, std::vector<Contact> touches) {
  // Compares with the contacts of the step before, so it must come before they are replaced. Only
  // the other body counts: a new point on a body touched before isn't new.
  for (Contact& touch : touches)
    touch.isNew = std::ranges::find(body.m_contacts, touch.other, &Contact::other) == body.m_contacts.end();
  body.m_contacts = std::move(touches);
}

// ---------------------------------------------------------------- bodies

void Body::OnEnabled() {
  Space* space = GetNode().GetInParent<Space>();
  if (!space) return;
  m_space = space;
  m_inSpace = space->TakeIn(*this);
}
void Body::OnDisabled() {
  m_inSpace.reset();
  m_space = nullptr;
  m_contacts.clear();
}

Space* Body::GetSpace() const { return m_space.Get(); }

void Body::Rebuild() {
  if (m_inSpace) m_inSpace->Rebuild();
}
void Body::SetFrozen(bool isFrozen) {
  // Rebuilds only on a real change. Outside a space the value is merely kept, to be read on
  // entering one.
  if (std::exchange(frozen, isFrozen) != isFrozen) Rebuild();
}

Vec3 Body::Velocity() const { return m_inSpace ? m_inSpace->Velocity() : Vec3(); }
Vec3 Body::Spin() const { return m_inSpace ? m_inSpace->Spin() : Vec3(); }
// A spin of (0, 0, 2) adds (0, 2, 0) at a point 1 to the right of the node.
Vec3 Body::VelocityAt(Vec3 world) const { return Velocity() + Cross(Spin(), world - GetNode().Position()); }

void Body::SetVelocity(Vec3 velocity, Vec3 spin) {
  if (m_inSpace) m_inSpace->SetVelocity(velocity, spin);
}
void Body::Push(Vec3 impulse, Vec3 at) {
  if (m_inSpace) m_inSpace->Push(impulse, at);
}
void Body::Wake() {
  if (m_inSpace) m_inSpace->Wake();
}

Box Body::Bounds() const {
  // Outside a space it is a box without extent, at the node.
  return m_inSpace ? m_inSpace->Bounds() : Box{GetNode().Position(), GetNode().Position()};
}

}  // namespace engine
