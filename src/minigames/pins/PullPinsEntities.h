#pragma once
// The loose things of a level of pins: drops, coins, coals, blocks of ice. Those that touch change each other: a burning coal
// lights cold ones, ice puts it out and melts, a golden coin turns silver ones to gold. Each tells of its change.
#include <array>

#include "core/EventDispatcher.h"
#include "engine/base/Fields.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/physics/Body.h"
#include "engine/scene/Node.h"

namespace minigames {

enum class EntityType { Default = 0, Coal = 2, Coin = 3, Ice = 4, Water = 5 };
constexpr auto EnumNames(EntityType) {
  return std::array{"Default", "Stone", "Coal", "Coin", "Ice", "Water"};
}

class BaseEntity : public engine::Component {
 public:
  virtual EntityType GetEntityType() const = 0;
  virtual void OnCollisionWithOtherEntity(BaseEntity&) {}  // in each step in which they touch
  float Speed() const;                                     // none once it is gone
  void OnCreated() override;
  void StayAsItIs() { m_isCounted = true; }  // it has come in: what it was then counts, and stays to be seen

 protected:
  void MeetOthers();  // each step
  void OnChanged() { m_sinceChange = 0; }

 private:
  engine::Ref<engine::Body> m_body;
  bool m_isCounted = false;
  float m_sinceChange = 1;  // seconds; only then it changes others, so that a heap turns one by one
};

class Water final : public BaseEntity {
 public:
  EntityType GetEntityType() const override { return EntityType::Water; }
};

enum class IceState { Freeze, Vaporizing };
constexpr auto EnumNames(IceState) { return std::array{"Freeze", "Vaporizing"}; }

class Ice final : public BaseEntity {
 public:
  using StateType = IceState;
  static constexpr core::Event<IceState> StateChange{"ArtPullPins_EntityStateChange_Ice"};
  EntityType GetEntityType() const override { return EntityType::Ice; }
  IceState State() const { return m_state; }
  void SetState(IceState state) { m_state = state; }
  void OnCollisionWithOtherEntity(BaseEntity& other) override;
  void Vaporize();
  void OnFixed() override { MeetOthers(); }

 private:
  IceState m_state = IceState::Freeze;
};

enum class CoinType { Gold, Silver };
constexpr auto EnumNames(CoinType) { return std::array{"Gold", "Silver"}; }

class Coin final : public BaseEntity {
 public:
  using StateType = CoinType;
  static constexpr core::Event<CoinType> StateChange{"ArtPullPins_EntityStateChange_Coin"};
  engine::Asset<engine::Sprite> gold, silver;
  FIELDS(gold, silver)

  EntityType GetEntityType() const override { return EntityType::Coin; }
  CoinType State() const { return m_type; }
  void SetState(CoinType type);
  void OnCollisionWithOtherEntity(BaseEntity& other) override;
  void OnFixed() override { MeetOthers(); }

 private:
  CoinType m_type = CoinType::Gold;
};

enum class CoalState { NotBurning, Burning, WateredDown };
constexpr auto EnumNames(CoalState) { return std::array{"NotBurning", "Burning", "WateredDown"}; }

class Coal final : public BaseEntity {
 public:
  using StateType = CoalState;
  static constexpr core::Event<CoalState> StateChange{"ArtPullPins_EntityStateChange_Coal"};
  engine::Asset<engine::Sprite> cold, hot, wet;
  engine::Ref<engine::Node> fireParticle;  // stays upright while it rolls
  FIELDS(cold, hot, wet, fireParticle)

  EntityType GetEntityType() const override { return EntityType::Coal; }
  CoalState State() const { return m_state; }
  void SetState(CoalState state);
  void OnCollisionWithOtherEntity(BaseEntity& other) override;
  void OnFixed() override;

 private:
  void Change(CoalState state);
  CoalState m_state = CoalState::NotBurning;
};

}  // namespace minigames
