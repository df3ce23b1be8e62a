/*
 * Asks the space which bodies overlap the trigger's box, hands each new one to OnEntered, and lets
 * OnTriggered count it with every consumer that is set.
 */
#include "minigames/pins/PullPinsTriggers.h"

#include "engine/scene/Node.h"

namespace minigames {

void BaseTrigger::OnFixed() {
  const engine::Vec3 middle = GetNode().Position();
  const engine::Vec3 half = engine::Vec3(size) * GetNode().WorldScale() / 2;
  const auto* space = GetNode().GetInParent<engine::Space>();
  for (engine::Body* body : space->Overlaps({middle - half, middle + half})) {
    // A frozen body is not remembered, so it can still be noticed once it is free. One of the
    // wrong kind is remembered too and not looked at again.
    if (body->frozen || !m_triggeredSet.insert(body).second) continue;
    if (auto* entity = body->GetNode().Get<BaseEntity>()) OnEntered(*entity);
  }
}

void BaseTrigger::OnTriggered() {
  for (const auto& consumer : consumers) {
    if (consumer) consumer->AddOne();
  }
}

void EntityDestroyer::OnEntered(BaseEntity& entity) {
  OnTriggered();
  entity.GetNode().SetActive(false);
}

}  // namespace minigames
