/*
 * Puts the Target node where one living particle is, and if asked gives it the particle's turn and
 * size. While a reference is missing or nothing lives, the target keeps what it had last.
 */
#include "engine/particles/FollowParticle.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Node.h"

namespace engine {

void FollowParticle::OnLate() {
  if (!SourceParticleSystem || !Target || SourceParticleSystem->Particles().empty()) return;
  const std::vector<Particle>& all = SourceParticleSystem->Particles();
  // The living come and go, so the index is clamped: 5 among 3 gives the last, 2.
  const Particle& particle = all[size_t(std::clamp(ParticleIndex, 0, int(all.size()) - 1))];
  const Node& from = SourceParticleSystem->GetNode();
  const bool isLocal = !SourceParticleSystem->worldSpace;
  Target->SetPosition(isLocal ? from.ToWorld(particle.position) : particle.position);
  if (FollowRotation) {
    // An angle of exactly 0 counts as none; velocity (0, 2) then gives 90 degrees.
    const bool hasWay = particle.angle == 0 && particle.velocity.Length() > 1e-3f;
    const Quat turn =
        Quat::Turn(hasWay ? std::atan2(particle.velocity.y, particle.velocity.x) / kRadians : particle.angle);
    Target->SetRotation(isLocal ? from.Rotation() * turn : turn);
  }
  if (FollowScale) Target->SetLocalScale(particle.size);
}

}  // namespace engine
