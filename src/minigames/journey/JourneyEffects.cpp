/*
 * Borrows an effect from the pool, puts it under the nearest SortingGroup's node and hands it back
 * with a delay of two seconds. Without such a group, or if the pool gives none, nothing is shown.
 */
#include "minigames/journey/JourneyEffects.h"

#include "assets/ResourcePool.h"
#include "engine/draw/SortingGroup.h"
#include "engine/particles/ParticleRenderer.h"

namespace minigames {

void ShowJourneyEffect(const std::string& name, const engine::Node& place) {
  constexpr float kSeconds = 2;
  const auto* picture = place.GetInParent<engine::SortingGroup>();
  engine::Node* effect = picture ? assets::ResourcePool::Instance().Pop(name, &picture->GetNode()) : nullptr;
  if (!effect) return;
  effect->SetPosition(place.Position());
  for (auto* particles : effect->AllInChildren<engine::ParticleRenderer>(true))
    particles->sortingLayer = "Effect";
  effect->SetActive(true);
  assets::ResourcePool::Instance().Push(name, effect, kSeconds);
}

}  // namespace minigames
