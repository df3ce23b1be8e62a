#pragma once
// Lays a shadow below each of the particles that are born first; later ones have none. Beside their ParticleSystem:
//
//   "ParticleSystem": {...}, "ParticleShadow": {}
#include "engine/base/Fields.h"
#include "engine/scene/Component.h"

namespace engine {

class ParticleShadow final : public Component {
 public:
  static inline bool AreDrawn = true;  // not on weak phones
  float OffsetY = 0.16f, ShadowA = 0.4f;
  FIELDS(OffsetY, ShadowA)
  void OnEnabled() override { m_isDone = !AreDrawn; }
  void OnLate() override;

 private:
  bool m_isDone = false;
};

}  // namespace engine
