/*
 * Waits for the first particles, then doubles them a single time: dark copies, moved down, go into
 * the system's own list and from then on fly and age like the others.
 */
#include "engine/particles/ParticleShadow.h"

#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Animatable.h"
#include "engine/scene/Node.h"

namespace engine {

void ParticleShadow::OnLate() {
  auto* system = m_isDone ? nullptr : GetNode().Get<ParticleSystem>();
  if (!system || system->Particles().empty()) return;
  m_isDone = true;
  // The same factor by which ParticleSystem multiplies its lengths.
  const float unit = GetNode().GetInParent<Anchored>() ? 100 : 1;
  std::vector<Particle> all = system->Particles();
  for (Particle& shadow : all) {
    shadow.position.y -= OffsetY * unit;
    // Age works out `color` from this one at every step, so changing `color` alone wouldn't last.
    shadow.startColor = {0, 0, 0, ShadowA * shadow.startColor.a};
    shadow.color = {0, 0, 0, ShadowA * shadow.color.a};
  }
  // The originals go last, since the list is drawn from its front and shadows belong below.
  all.insert(all.end(), system->Particles().begin(), system->Particles().end());
  system->Particles() = std::move(all);
}

}  // namespace engine
