#include "engine/physics/Space2D.h"

#include <box2d/b2_distance.h>
#include <box2d/box2d.h>

#include <algorithm>
#include <array>
#include <numbers>

#include "engine/physics/MeetingLayers.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

constexpr float kPoint = 0.001f;                   // the smallest place that is looked at
constexpr float kMoved = 1e-8f;                    // square of the way on which a body counts as moved
constexpr int kSpeedRounds = 6, kPlaceRounds = 2;  // of the solver, in a step

b2Vec2 Flat(Vec3 v) { return {v.x, v.y}; }
Vec3 FromPlane(b2Vec2 v) { return {v.x, v.y, 0}; }

float AngleOf(const Quat& q) { return 2 * std::atan2(q.z, q.w); }
Quat TurnBy(float radians) { return Quat::Turn(radians * 180 / std::numbers::pi_v<float>); }

b2PolygonShape Upright(const Box& box) {
  const Vec3 half = box.Half();
  b2PolygonShape shape;
  shape.SetAsBox(std::max(half.x, kPoint), std::max(half.y, kPoint), Flat(box.Center()), 0);
  return shape;
}

}  // namespace

struct Space2D::World {
  struct Filter : b2ContactFilter, MeetingLayers {
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
  };

  World() : world({0, -9.81f}) { world.SetContactFilter(&filter); }
  Filter filter;
  b2World world;
  std::vector<Solid*> solids;  // in the order in which they came in
  // Those that came since the last step go in together, with where they were put until then: so the same bodies at the
  // same places always make the same world.
  bool hasNew = false;
  void TakeInNew();
};

class Space2D::Solid final : public BodyInSpace {
 public:
  Solid(std::shared_ptr<World> world, Body& body) : body(body), m_world(std::move(world)) {
    m_world->solids.push_back(this);
    m_world->hasNew = true;
  }
  ~Solid() override {
    Leave();
    std::erase(m_world->solids, this);
  }
  static Solid* Of(b2Fixture* fixture) {
    return reinterpret_cast<Solid*>(fixture->GetBody()->GetUserData().pointer);
  }

  void GoIn() {
    if (m_rigid) return;
    b2BodyDef definition;
    definition.type = body.frozen ? b2_staticBody : b2_dynamicBody;
    definition.position = Flat(body.GetNode().Position());
    definition.angle = AngleOf(body.GetNode().Rotation());
    definition.bullet = body.isFast;
    definition.userData.pointer = reinterpret_cast<uintptr_t>(this);
    m_rigid = m_world->world.CreateBody(&definition);
    m_rigid->CreateFixture(&Fixture());
  }
  void Leave() {
    if (m_rigid) m_world->world.DestroyBody(std::exchange(m_rigid, nullptr));
  }
  void Rebuild() override {
    if (!m_rigid) return;
    const Vec3 velocity = Velocity(), spin = Spin();
    Leave();
    GoIn();
    if (!body.frozen) SetVelocity(velocity, spin);
  }

  Vec3 Velocity() const override { return m_rigid ? FromPlane(m_rigid->GetLinearVelocity()) : Vec3(); }
  Vec3 Spin() const override { return {0, 0, m_rigid ? m_rigid->GetAngularVelocity() : 0}; }
  void SetVelocity(Vec3 velocity, Vec3 spin) override {
    m_world->TakeInNew();
    if (body.frozen) return;
    m_rigid->SetLinearVelocity(Flat(velocity));
    m_rigid->SetAngularVelocity(spin.z);
  }
  void Push(Vec3 impulse, Vec3 at) override {
    m_world->TakeInNew();
    m_rigid->ApplyLinearImpulse(Flat(impulse), Flat(at), true);
  }
  void Wake() override {
    if (m_rigid) m_rigid->SetAwake(true);
  }
  Box Bounds() const override {
    m_world->TakeInNew();
    b2AABB bounds;
    m_rigid->GetFixtureList()->GetShape()->ComputeAABB(&bounds, m_rigid->GetTransform(), 0);
    return {FromPlane(bounds.lowerBound), FromPlane(bounds.upperBound)};
  }

  // --- around a step ---
  // What is moved by its node pushes others by the speed that follows from its way. At rest it costs nothing.
  void FollowNode(float seconds) {
    before = Velocity();
    if (!body.frozen) return;
    const b2Vec2 place = Flat(body.GetNode().Position());
    const float angle = AngleOf(body.GetNode().Rotation());
    const b2Vec2 way = place - m_rigid->GetPosition();
    const float turn = angle - m_rigid->GetAngle();
    const bool isMoved = way.LengthSquared() > kMoved || turn * turn > kMoved;
    if (!isMoved && m_rigid->GetType() == b2_staticBody) return;
    m_rigid->SetType(isMoved ? b2_kinematicBody : b2_staticBody);
    m_rigid->SetLinearVelocity((1 / seconds) * way);
    m_rigid->SetAngularVelocity(turn / seconds);
  }
  void MoveNode() {
    if (body.frozen || !m_rigid->IsAwake()) return;
    Node& node = body.GetNode();
    const b2Vec2 place = m_rigid->GetPosition();
    node.SetPosition({place.x, place.y, node.Position().z});
    if (const float angle = m_rigid->GetAngle(); angle != m_angle) node.SetRotation(TurnBy(m_angle = angle));
  }

  Body& body;
  Vec3 before;                   // its speed when the step began
  std::vector<Contact> touches;  // of this step
  const b2Body& Rigid() const { return *m_rigid; }
  const b2Shape& Shape() const { return *m_rigid->GetFixtureList()->GetShape(); }

 private:
  const b2FixtureDef& Fixture() {
    const Vec3 scale = body.GetNode().WorldScale();
    const Vec3 half = body.size * scale * 0.5f;
    const b2Vec2 middle = Flat(body.center * scale);
    m_fixture.friction = body.friction;
    m_fixture.restitution = body.bounce;
    const float area = body.shape == BodyShape::Ball ? b2_pi * half.x * half.x : 4 * half.x * half.y;
    m_fixture.density = body.mass / area;
    m_fixture.shape = &m_polygon;
    switch (body.shape) {
      case BodyShape::Ball:
        m_circle.m_radius = half.x;
        m_circle.m_p = middle;
        m_fixture.shape = &m_circle;
        break;
      case BodyShape::Wedge: {
        const std::array corners{middle + b2Vec2(-half.x, -half.y), middle + b2Vec2(half.x, -half.y),
                                 middle + b2Vec2(half.x, half.y)};
        m_polygon.Set(corners.data(), int32(corners.size()));
        m_fixture.density *= 2;
        break;
      }
      default:
        m_polygon.SetAsBox(half.x, half.y, middle, 0);
    }
    return m_fixture;
  }

  std::shared_ptr<World> m_world;
  b2PolygonShape m_polygon;
  b2CircleShape m_circle;
  b2FixtureDef m_fixture;
  b2Body* m_rigid = nullptr;  // once it has gone in
  float m_angle = 0;
};

bool Space2D::World::Filter::ShouldCollide(b2Fixture* a, b2Fixture* b) {
  return Meet(Solid::Of(a)->body.layer, Solid::Of(b)->body.layer);
}

void Space2D::World::TakeInNew() {
  if (!std::exchange(hasNew, false)) return;
  for (Solid* solid : solids) solid->GoIn();
}

Space2D::Space2D() : m_world(std::make_shared<World>()) {}
Space2D::~Space2D() = default;

Vec3 Space2D::Gravity() const { return FromPlane(m_world->world.GetGravity()); }
void Space2D::SetGravity(Vec2 gravity) { m_world->world.SetGravity({gravity.x, gravity.y}); }

void Space2D::SetMeet(int layer, int other, bool meet) {
  m_world->filter.SetMeet(layer, other, meet);
}

std::unique_ptr<BodyInSpace> Space2D::TakeIn(Body& body) { return std::make_unique<Solid>(m_world, body); }

void Space2D::Step(float seconds) {
  World& world = *m_world;
  world.TakeInNew();
  for (Solid* solid : world.solids) solid->FollowNode(seconds);
  world.world.Step(seconds, kSpeedRounds, kPlaceRounds);
  for (Solid* solid : world.solids) solid->MoveNode();

  for (b2Contact* contact = world.world.GetContactList(); contact; contact = contact->GetNext()) {
    if (!contact->IsTouching()) continue;
    Solid *a = Solid::Of(contact->GetFixtureA()), *b = Solid::Of(contact->GetFixtureB());
    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);
    const Vec3 point = FromPlane(manifold.points[0]), normal = FromPlane(manifold.normal),
               speed = a->before - b->before;
    a->touches.push_back({&b->body, point, -normal, speed});
    b->touches.push_back({&a->body, point, normal, -speed});
  }
  for (Solid* solid : world.solids) SetContacts(solid->body, std::exchange(solid->touches, {}));
}

// ---------------------------------------------------------------- what is where

std::vector<Hit> Space2D::FindOnSweep(const Body& body, Vec3 way) const {
  m_world->TakeInNew();
  const auto* solid = static_cast<const Solid*>(InSpace(body));
  if (!solid) return {};
  std::vector<Hit> hits;
  for (const Solid* other : m_world->solids) {
    if (other == solid || !m_world->filter.Meet(body.layer, other->body.layer)) continue;
    if (b2TestOverlap(&other->Shape(), 0, &solid->Shape(), 0, other->Rigid().GetTransform(),
                      solid->Rigid().GetTransform())) {
      hits.push_back({&other->body, body.GetNode().Position(), {}, 0});
      continue;
    }
    b2ShapeCastInput cast;
    cast.proxyA.Set(&other->Shape(), 0);
    cast.proxyB.Set(&solid->Shape(), 0);
    cast.transformA = other->Rigid().GetTransform();
    cast.transformB = solid->Rigid().GetTransform();
    cast.translationB = Flat(way);
    b2ShapeCastOutput hit;
    if (b2ShapeCast(&hit, &cast))
      hits.push_back({&other->body, FromPlane(hit.point), FromPlane(hit.normal), hit.lambda * way.Length()});
  }
  return hits;
}

std::vector<Hit> Space2D::FindOnRay(Vec3 from, Vec3 way, uint32_t layers) const {
  struct All : b2RayCastCallback {
    uint32_t layers;
    float length;
    std::vector<Hit> hits;
    float ReportFixture(b2Fixture* fixture, const b2Vec2& point, const b2Vec2& normal, float share) override {
      Body& body = Solid::Of(fixture)->body;
      if (layers >> body.layer & 1)
        hits.push_back({&body, FromPlane(point), FromPlane(normal), share * length});
      return 1;
    }
  };
  m_world->TakeInNew();
  All all;
  all.layers = layers;
  all.length = way.Length();
  if (all.length > 0) m_world->world.RayCast(&all, Flat(from), Flat(from + way));
  return std::move(all.hits);
}

std::vector<Body*> Space2D::Overlaps(const Box& box) const {
  struct Found : b2QueryCallback {
    b2PolygonShape shape;
    std::vector<Solid*> solids;
    bool ReportFixture(b2Fixture* fixture) override {
      b2Transform here;
      here.SetIdentity();
      if (b2TestOverlap(&shape, 0, fixture->GetShape(), 0, here, fixture->GetBody()->GetTransform()))
        solids.push_back(Solid::Of(fixture));
      return true;
    }
  };
  m_world->TakeInNew();
  Found found;
  found.shape = Upright(box);
  b2AABB around;
  around.lowerBound = Flat(box.low), around.upperBound = Flat(box.high);
  m_world->world.QueryAABB(&found, around);
  std::ranges::sort(found.solids);
  std::vector<Body*> bodies;
  if (found.solids.empty()) return bodies;
  for (Solid* solid : m_world->solids) {
    if (std::ranges::binary_search(found.solids, solid)) bodies.push_back(&solid->body);
  }
  return bodies;
}

}  // namespace engine
