#pragma once
// Lets a node ride on one particle: a tail behind a spark, a figure that a blast has thrown up.
//
//   "FollowParticle": { "SourceParticleSystem": "Spark", "Target": "Tail", "FollowScale": false }
#include "engine/particles/ParticleSystem.h"

namespace engine {

class FollowParticle final : public Component {
 public:
  Ref<ParticleSystem> SourceParticleSystem;
  Ref<Node> Target;
  int ParticleIndex = 0;       // among the living, the oldest first; the nearest there is
  bool FollowRotation = true;  // the particle's own turn, or else the way it flies
  bool FollowScale = true;
  FIELDS(SourceParticleSystem, Target, ParticleIndex, FollowRotation, FollowScale)
  void OnLate() override;
};

}  // namespace engine
