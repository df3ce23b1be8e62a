#pragma once
// Areas of a level of pins that notice what comes into them: each thing once, as it is at that moment.
#include <unordered_set>

#include "engine/physics/Space.h"
#include "minigames/pins/PullPinsCounters.h"

namespace minigames {

class BaseTrigger : public engine::Component {
 public:
  engine::Vec2 size{1, 1};
  std::vector<engine::Ref<TriggerCounter>> consumers;
  FIELDS(size, consumers)

  void OnFixed() override;

 protected:
  virtual void OnEntered(BaseEntity& entity) = 0;
  void OnTriggered();

 private:
  std::unordered_set<const engine::Body*> m_triggeredSet;
};

// Notices all of a kind.
class BasicTrigger final : public BaseTrigger {
 public:
  EntityType type = EntityType::Water;
  FIELDS_AND(BaseTrigger, type)

 private:
  void OnEntered(BaseEntity& entity) override {
    if (entity.GetEntityType() == type) OnTriggered();
  }
};

// Notices those of a kind that are in this state.
template <class Entity>
class EntityTrigger final : public BaseTrigger {
 public:
  typename Entity::StateType compareStateType{};
  FIELDS_AND(BaseTrigger, compareStateType)

 private:
  void OnEntered(BaseEntity& entity) override {
    auto* one = dynamic_cast<Entity*>(&entity);
    if (!one) return;
    one->StayAsItIs();
    if (one->State() == compareStateType) OnTriggered();
  }
};
using CoalTrigger = EntityTrigger<Coal>;
using CoinTrigger = EntityTrigger<Coin>;
using IceTrigger = EntityTrigger<Ice>;

// A hole: what falls in is gone.
class EntityDestroyer final : public BaseTrigger {
  void OnEntered(BaseEntity& entity) override;
};

}  // namespace minigames
