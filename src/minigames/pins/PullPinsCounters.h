#pragma once
// Count what has happened in a level of pins, and tell those who show how much of it is done.
//
//   TriggerCounter    what triggers have noticed
//   CoalStateCounter  coals that have come into a state, wherever they are; CoinStateCounter the same for coins
#include <vector>

#include "engine/base/Fields.h"
#include "engine/scene/Component.h"
#include "minigames/pins/PullPinsEntities.h"

namespace minigames {

// Shows how full a counter is: from 0 to 1.
class ProgressChangeReceiver : public engine::Component {
 public:
  virtual void OnProgressChanged(float progress) = 0;
};

class BaseCounter : public engine::Component {
 public:
  int thresholdCount = 0;  // it is full then; 0: never
  std::vector<engine::Ref<ProgressChangeReceiver>> progressChangeReceivers;
  FIELDS(thresholdCount, progressChangeReceivers)

  void AddOne();
  float GetCurrentProgress() const;  // above 1 when more have come
  bool GetBoolResult() const { return GetCurrentProgress() >= 1; }

 private:
  int m_count = 0;
};

class TriggerCounter final : public BaseCounter {};

template <class Entity>
class EntityStateChangeCounter final : public BaseCounter {
 public:
  using State = typename Entity::StateType;
  State targetState{};
  FIELDS_AND(BaseCounter, targetState)

  void OnEnabled() override {
    core::EventDispatcher::AddListener(Entity::StateChange,
                                       engine::On<&EntityStateChangeCounter::EntityStateChange>(this));
  }
  void OnDisabled() override {
    core::EventDispatcher::RemoveListener(Entity::StateChange,
                                          engine::On<&EntityStateChangeCounter::EntityStateChange>(this));
  }

 private:
  void EntityStateChange(State state) {
    if (state == targetState) AddOne();
  }
};
using CoalStateCounter = EntityStateChangeCounter<Coal>;
using CoinStateCounter = EntityStateChangeCounter<Coin>;

}  // namespace minigames
