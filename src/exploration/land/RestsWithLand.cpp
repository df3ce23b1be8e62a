/*
 * Each touch sets a time until which the figure moves, and only the end of a round looks at it, so
 * the figure stops in its closing pose and not halfway.
 */
#include "exploration/land/RestsWithLand.h"

#include "core/EventDispatcher.h"
#include "engine/loop/Time.h"
#include "exploration/land/LandEvents.h"

namespace exploration {

using core::EventDispatcher;
using engine::On;
using engine::Time;

void RestsWithLand::OnEnabled() {
  EventDispatcher::AddListener(event::OnFogExplorationMapUserInput, On<&RestsWithLand::OnTouched>(this));
  GetNode().Get<engine::Skeleton>()->Completed.Add(On<&RestsWithLand::OnRound>(this));
  OnTouched();
}
void RestsWithLand::OnDisabled() {
  EventDispatcher::RemoveListener(event::OnFogExplorationMapUserInput, On<&RestsWithLand::OnTouched>(this));
  GetNode().Get<engine::Skeleton>()->Completed.Remove(On<&RestsWithLand::OnRound>(this));
}

void RestsWithLand::OnTouched() {
  constexpr double kLively = 20;  // seconds
  m_restsFrom = Time::Scaled() + kLively;
  GetNode().Get<engine::Skeleton>()->timeScale = 1;
}

void RestsWithLand::OnRound(engine::Track) {
  // Touched at 100, it may rest from 120: a round that ends at 118 is followed by another, one
  // that ends at 123 is the last.
  if (Time::Scaled() > m_restsFrom) GetNode().Get<engine::Skeleton>()->timeScale = 0;
}

}  // namespace exploration
