#pragma once
// Something that stands on a table of the knock ball game. It stands like a rock until something hits it or what
// carries it gives way; then it falls by its weight. On the ground it bursts. Once it has come to rest it stands like a
// rock again, on whatever table that is.
//
// The level is won when none is left: AliveCount.
#include <limits>

#include "engine/physics/Space.h"

namespace events {

class KnockBallDebris;

class KnockBallItem : public engine::Component {
 public:
  static constexpr const char* BallTag = "Ball";
  int TumbleAudioId = 0;  // as it knocks against others
  FIELDS(TumbleAudioId)

  static inline int AliveCount = 0;
  static inline float FallOutY = -std::numeric_limits<float>::infinity();  // below it, things are simply gone

  int ItemId() const { return m_itemId; }
  void SetItemId(int id) { m_itemId = id; }
  engine::Body& GetBody() const { return *m_body; }
  bool IsPhysicsActive() const { return m_activated && !m_body->IsFrozen(); }

  void Activate();       // and what stands on it
  void PrepareForHit();  // something is about to hit it
  void ResetForReuse();  // stands like a rock where it is

  // --- when it bursts ---
  virtual std::string DebrisPrefabNameOverride() const { return {}; }
  virtual void ConfigureDebris(KnockBallDebris&) const {}

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  virtual void HandleCollision(const engine::Contact& touch);
  static bool IsBall(const engine::Body& body);
  bool TryBeginRecycle() { return !std::exchange(m_recycled, true); }
  bool IsLeaving() const { return m_recycled; }

 private:
  void OnStepped();
  bool HandleGround(const engine::Contact& touch);
  void ApplyFirstHitImpulse(const engine::Contact& touch);
  void ActivateSupportedItems();
  void FindCarrier(const engine::Contact& touch);
  void GuardFreeze();

  engine::Ref<engine::Body> m_body;
  engine::Ref<engine::Body> m_carrier;  // the table below it, however many things lie between
  engine::Ref<engine::Space> m_space;
  int m_itemId = 0, m_quietSteps = 0;
  bool m_activated = false, m_recycled = false;
  float m_guardHold = 0;  // seconds before it may come to rest
  engine::Vec3 m_preSolveVelocity;
};

enum class KnockBallFragileColor { Red, Yellow, Blue, Purple };

// Also bursts when a ball hits it fast enough.
class KnockBallFragileItem : public KnockBallItem {
 public:
  float breakSpeed = 5;  // metres a second
  KnockBallFragileColor color = KnockBallFragileColor::Red;
  std::string debrisPrefabName;  // of things of one size; empty: its own
  FIELDS_AND(KnockBallItem, breakSpeed, color, debrisPrefabName)

  void Break(engine::Vec3 point, engine::Vec3 velocity);
  std::string DebrisPrefabNameOverride() const override { return debrisPrefabName; }
  void ConfigureDebris(KnockBallDebris& debris) const override;

 private:
  void HandleCollision(const engine::Contact& touch) override;
};

}  // namespace events
