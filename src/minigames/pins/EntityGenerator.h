#pragma once
// Fills the place around its node with things as the level begins: in rows, always the same way, so that the same pulls lead
// to the same end.
#include "engine/content/Template.h"
#include "minigames/pins/PullPinsEntities.h"

namespace minigames {

class WaterGenerator : public engine::Component {
 public:
  std::string entity;  // the template of its things
  int generateCount = 100, columns = 10;
  engine::Vec2 size{1, 1};  // of the place
  FIELDS(entity, generateCount, columns, size)

  void OnCreated() override { Generates(); }

 protected:
  std::vector<engine::Node*> Generates();
};

template <class Entity>
class EntityGenerator final : public WaterGenerator {
 public:
  typename Entity::StateType initialState{};
  FIELDS_AND(WaterGenerator, initialState)

  void OnCreated() override {
    for (engine::Node* thing : Generates()) thing->Get<Entity>()->SetState(initialState);
  }
};
using CoalGenerator = EntityGenerator<Coal>;
using CoinGenerator = EntityGenerator<Coin>;
using IceGenerator = EntityGenerator<Ice>;

}  // namespace minigames
