#include "engine/physics/Space3D.h"

#include <btBulletDynamicsCommon.h>

#include <algorithm>

#include "engine/physics/MeetingLayers.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

constexpr float kTouching = 0.005f;              // metres between two that still touch
constexpr float kStill = 0.02f, kLevel = 0.05f;  // metres and radians a second: slower ones come to rest
constexpr float kSoftest = 1.5f;                 // metres a second at which overlapping ones part

// Room for so many touching pairs is made at once; more than a tower of crates has would hold up a frame.
btDefaultCollisionConstructionInfo FewPairs() {
  constexpr int kPairs = 512;  // those beyond get room of their own
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = kPairs;
  return info;
}

btVector3 To(Vec3 v) { return {v.x, v.y, v.z}; }
Vec3 From(const btVector3& v) { return {float(v.x()), float(v.y()), float(v.z())}; }
btQuaternion To(const Quat& q) { return {q.x, q.y, q.z, q.w}; }
Quat From(const btQuaternion& q) { return {float(q.x()), float(q.y()), float(q.z()), float(q.w())}; }

}  // namespace

struct Space3D::World {
  // Which bodies may meet is asked once, when they come near each other.
  struct Filter : btOverlapFilterCallback, MeetingLayers {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
      const auto* first = static_cast<btCollisionObject*>(a->m_clientObject);
      const auto* second = static_cast<btCollisionObject*>(b->m_clientObject);
      if (first->isStaticOrKinematicObject() && second->isStaticOrKinematicObject()) return false;
      return Meet(first->getUserIndex(), second->getUserIndex());
    }
  };

  World() {
    phase.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
    world.setGravity({0, -9.81f, 0});
  }
  btDefaultCollisionConfiguration config{FewPairs()};
  btCollisionDispatcher dispatcher{&config};
  btDbvtBroadphase phase;
  btSequentialImpulseConstraintSolver solver;
  btDiscreteDynamicsWorld world{&dispatcher, &phase, &solver, &config};
  Filter filter;
  std::vector<Solid*> solids;  // in the order in which they came in
  // Those that came since the last step go in together, with where they were put until then: so the same bodies at the
  // same places always make the same world.
  bool hasNew = false;
  void TakeInNew();
  Vec3 origin;  // of the space: numbers stay small, however far out it lies
};

class Space3D::Solid final : public BodyInSpace {
 public:
  Solid(std::shared_ptr<World> world, Body& body) : body(body), m_world(std::move(world)) {
    m_world->solids.push_back(this);
    m_world->hasNew = true;
    Make();
  }
  ~Solid() override {
    Leave();
    std::erase(m_world->solids, this);
  }
  void GoIn() {
    if (m_isIn) return;
    m_rigid->setWorldTransform(PlaceOfNode());
    m_rigid->setInterpolationWorldTransform(m_rigid->getWorldTransform());
    Enter();
  }
  void Rebuild() override {
    if (!m_isIn) return Make();
    const Vec3 velocity = Velocity(), spin = Spin();
    Leave();
    Make();
    Enter();
    if (!body.frozen) SetVelocity(velocity, spin);
  }

  Vec3 Velocity() const override { return From(m_rigid->getLinearVelocity()); }
  Vec3 Spin() const override { return From(m_rigid->getAngularVelocity()); }
  void SetVelocity(Vec3 velocity, Vec3 spin) override {
    if (body.frozen) return;
    m_rigid->setLinearVelocity(To(velocity));
    m_rigid->setAngularVelocity(To(spin));
    Wake();
  }
  void Push(Vec3 impulse, Vec3 at) override {
    if (body.frozen) return;
    Wake();
    m_rigid->applyImpulse(To(impulse), To(at - m_world->origin) - m_rigid->getWorldTransform().getOrigin());
  }
  void Wake() override {
    if (!body.frozen) m_rigid->activate(true);
  }
  Box Bounds() const override {
    btVector3 low, high;
    m_shape->getAabb(m_rigid->getWorldTransform(), low, high);
    return {From(low) + m_world->origin, From(high) + m_world->origin};
  }

  // --- around a step ---
  void FollowNode() {
    before = Velocity();
    if (!body.frozen) return;
    const btTransform place = PlaceOfNode();
    const bool isStill = place == m_rigid->getWorldTransform();
    if (!isStill) m_rigid->setWorldTransform(place);
    if (isStill && m_wasStill) return;
    // The speed of what is moved by its node follows from the way since the last step.
    m_rigid->forceActivationState(isStill ? ISLAND_SLEEPING : DISABLE_DEACTIVATION);
    if (isStill) {
      m_rigid->setInterpolationWorldTransform(place);
      m_rigid->setLinearVelocity({0, 0, 0});
      m_rigid->setAngularVelocity({0, 0, 0});
    }
    m_wasStill = isStill;
  }
  void MoveNode() {
    if (body.frozen || !m_rigid->isActive()) return;
    const btTransform& place = m_rigid->getWorldTransform();
    const Quat rotation = From(place.getRotation());
    body.GetNode().SetRotation(rotation);
    body.GetNode().SetPosition(From(place.getOrigin()) - rotation * m_center + m_world->origin);
  }

  Body& body;
  Vec3 before;  // its speed when the step began
  const btRigidBody* Rigid() const { return m_rigid.get(); }
  const btConvexShape& Shape() const { return *m_shape; }

 private:
  btTransform PlaceOfNode() const {
    const Node& node = body.GetNode();
    const Quat rotation = node.Rotation();
    return btTransform(To(rotation), To(node.Position() - m_world->origin + rotation * m_center));
  }
  std::unique_ptr<btConvexShape> MakeShape(Vec3 half) const {
    switch (body.shape) {
      case BodyShape::Ball:
        return std::make_unique<btSphereShape>(half.x);
      case BodyShape::Cylinder:
        return std::make_unique<btCylinderShape>(btVector3{half.x, half.y, half.x});
      case BodyShape::Wedge: {
        auto wedge = std::make_unique<btConvexHullShape>();
        for (const float z : {-half.z, half.z}) {
          wedge->addPoint({-half.x, -half.y, z}, false);
          wedge->addPoint({half.x, -half.y, z}, false);
          wedge->addPoint({half.x, half.y, z}, false);
        }
        wedge->recalcLocalAabb();
        return wedge;
      }
      case BodyShape::Box:
        break;
    }
    return std::make_unique<btBoxShape>(To(half));
  }

  // Bodies are sorted by their kind when they enter: one that changes it leaves and comes back.
  void Enter() {
    m_world->world.addRigidBody(m_rigid.get(), -1, -1);
    m_isIn = true;
  }
  void Leave() {
    if (std::exchange(m_isIn, false)) m_world->world.removeRigidBody(m_rigid.get());
  }
  void Make() {
    const Vec3 scale = body.GetNode().WorldScale();
    m_center = body.center * scale;
    m_shape = MakeShape(body.size * scale * 0.5f);
    const float mass = body.frozen ? 0 : body.mass;
    btVector3 inertia(0, 0, 0);
    if (mass > 0) m_shape->calculateLocalInertia(mass, inertia);
    btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, m_shape.get(), inertia);
    info.m_startWorldTransform = PlaceOfNode();
    info.m_friction = body.friction;
    info.m_restitution = body.bounce;
    info.m_linearSleepingThreshold = kStill;
    info.m_angularSleepingThreshold = kLevel;
    m_rigid = std::make_unique<btRigidBody>(info);
    m_rigid->setUserPointer(this);
    m_rigid->setUserIndex(body.layer);
    if (body.frozen) {
      m_rigid->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
      m_rigid->forceActivationState(ISLAND_SLEEPING);
      m_wasStill = true;
    } else if (body.isFast) {
      const Vec3 half = body.size * scale * 0.5f;
      const float thinnest = std::min({half.x, half.y, half.z});
      m_rigid->setCcdMotionThreshold(thinnest / 2);
      m_rigid->setCcdSweptSphereRadius(thinnest * 0.8f);
    }
  }

  std::shared_ptr<World> m_world;
  Vec3 m_center;
  std::unique_ptr<btConvexShape> m_shape;
  std::unique_ptr<btRigidBody> m_rigid;
  bool m_wasStill = true, m_isIn = false;
};

void Space3D::World::TakeInNew() {
  if (!std::exchange(hasNew, false)) return;
  for (Solid* solid : solids) solid->GoIn();
}

Space3D::Space3D() : m_world(std::make_shared<World>()) {
  btContactSolverInfo& info = m_world->world.getSolverInfo();
  info.m_splitImpulse = true;  // what overlaps parts without gaining speed
  info.m_maxErrorReduction = kSoftest;
}
Space3D::~Space3D() = default;

Vec3 Space3D::Gravity() const { return From(m_world->world.getGravity()); }

void Space3D::SetMeet(int layer, int other, bool meet) {
  m_world->filter.SetMeet(layer, other, meet);
}

std::unique_ptr<BodyInSpace> Space3D::TakeIn(Body& body) {
  if (m_world->solids.empty()) m_world->origin = GetNode().Position();
  return std::make_unique<Solid>(m_world, body);
}

void Space3D::Step(float seconds) {
  World& world = *m_world;
  world.TakeInNew();
  for (Solid* solid : world.solids) solid->FollowNode();
  world.world.stepSimulation(seconds, 0, seconds);
  for (Solid* solid : world.solids) solid->MoveNode();

  std::vector<std::vector<Contact>> touches(world.solids.size());
  std::vector<std::pair<const Solid*, size_t>> places;
  for (size_t i = 0; i < world.solids.size(); ++i) places.emplace_back(world.solids[i], i);
  std::ranges::sort(places);
  const auto of = [&](const Solid* solid) -> std::vector<Contact>& {
    return touches[std::ranges::lower_bound(places, solid, {}, [](const auto& each) {
                     return each.first;
                   })->second];
  };
  for (int i = 0; i < world.dispatcher.getNumManifolds(); ++i) {
    const btPersistentManifold& manifold = *world.dispatcher.getManifoldByIndexInternal(i);
    const btManifoldPoint* nearest = nullptr;
    for (int k = 0; k < manifold.getNumContacts(); ++k) {
      const btManifoldPoint& point = manifold.getContactPoint(k);
      if (!nearest || point.getDistance() < nearest->getDistance()) nearest = &point;
    }
    if (!nearest || nearest->getDistance() > kTouching) continue;
    auto* a = static_cast<Solid*>(manifold.getBody0()->getUserPointer());
    auto* b = static_cast<Solid*>(manifold.getBody1()->getUserPointer());
    const Vec3 point = From(nearest->getPositionWorldOnB()) + world.origin;
    const Vec3 normal = From(nearest->m_normalWorldOnB), speed = a->before - b->before;
    of(a).push_back({&b->body, point, normal, speed});
    of(b).push_back({&a->body, point, -normal, -speed});
  }
  for (size_t i = 0; i < touches.size(); ++i) SetContacts(world.solids[i]->body, std::move(touches[i]));
}

// ---------------------------------------------------------------- what is where

std::vector<Hit> Space3D::FindOnSweep(const Body& body, Vec3 way) const {
  struct All : btCollisionWorld::ConvexResultCallback {
    const World& world;
    const Solid& self;
    float length;
    std::vector<Hit> hits;
    All(const World& world, const Solid& self, float length) : world(world), self(self), length(length) {}
    bool needsCollision(btBroadphaseProxy* proxy) const override {
      const auto* other = static_cast<btCollisionObject*>(proxy->m_clientObject);
      return other != self.Rigid() && world.filter.Meet(self.body.layer, other->getUserIndex());
    }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& found, bool isWorld) override {
      auto* solid = static_cast<Solid*>(found.m_hitCollisionObject->getUserPointer());
      const btVector3 normal =
          isWorld ? found.m_hitNormalLocal
                  : found.m_hitCollisionObject->getWorldTransform().getBasis() * found.m_hitNormalLocal;
      hits.push_back({&solid->body, From(found.m_hitPointLocal) + world.origin, From(normal),
                      float(found.m_hitFraction) * length});
      return 1;
    }
  };
  m_world->TakeInNew();
  const auto* solid = static_cast<const Solid*>(InSpace(body));
  if (!solid) return {};
  All all(*m_world, *solid, way.Length());
  const btTransform from = solid->Rigid()->getWorldTransform();
  const btTransform to(from.getRotation(), from.getOrigin() + To(way));
  m_world->world.convexSweepTest(&solid->Shape(), from, to, all);
  return std::move(all.hits);
}

std::vector<Hit> Space3D::FindOnRay(Vec3 from, Vec3 way, uint32_t layers) const {
  m_world->TakeInNew();
  const btVector3 start = To(from - m_world->origin);
  btCollisionWorld::AllHitsRayResultCallback all(start, start + To(way));
  m_world->world.rayTest(all.m_rayFromWorld, all.m_rayToWorld, all);
  std::vector<Hit> hits;
  for (int i = 0; i < all.m_collisionObjects.size(); ++i) {
    auto* solid = static_cast<Solid*>(all.m_collisionObjects[i]->getUserPointer());
    if (!(layers >> solid->body.layer & 1)) continue;
    hits.push_back({&solid->body, From(all.m_hitPointWorld[i]) + m_world->origin,
                    From(all.m_hitNormalWorld[i]), float(all.m_hitFractions[i]) * way.Length()});
  }
  return hits;
}

std::vector<Body*> Space3D::Overlaps(const Box& box) const {
  struct Found : btCollisionWorld::ContactResultCallback {
    const btCollisionObject* self;
    std::vector<const void*> solids;
    btScalar addSingleResult(btManifoldPoint&, const btCollisionObjectWrapper* a, int, int,
                             const btCollisionObjectWrapper* b, int, int) override {
      const btCollisionObject* other =
          a->getCollisionObject() == self ? b->getCollisionObject() : a->getCollisionObject();
      solids.push_back(other->getUserPointer());
      return 0;
    }
  };
  m_world->TakeInNew();
  btBoxShape shape(To(box.Half()));
  btCollisionObject probe;
  probe.setCollisionShape(&shape);
  probe.setWorldTransform(btTransform(btQuaternion::getIdentity(), To(box.Center() - m_world->origin)));
  Found found;
  found.self = &probe;
  m_world->world.contactTest(&probe, found);
  std::vector<Body*> bodies;
  for (Solid* solid : m_world->solids) {
    if (std::ranges::count(found.solids, static_cast<const void*>(solid))) bodies.push_back(&solid->body);
  }
  return bodies;
}

}  // namespace engine
