#pragma once
// The game doesn't use this yet.
// Colours by number for the particles of a template: one list, and the systems that take theirs from it.
//
//   "CustomizeColorBehaviour": { "colorList": ["#FF7A8E", ["#FFF", "#8CF27A"]] }
//   "CustomParticleColorBehaviour": { "particles": [{ "particle": "Sparks", "color": "" }] }
#include <vector>

#include "engine/particles/ParticleSystem.h"

namespace board {

class CustomizeColorBehaviour final : public engine::Component {
 public:
  std::vector<engine::ParticleColor> colorList;
  FIELDS(colorList)
};

struct CustomParticleColor {
  engine::Ref<engine::ParticleSystem> particle;
  engine::Ref<CustomizeColorBehaviour> color;
  FIELDS(particle, color)
  void UpdateColor(int idx) const;  // one that isn't on the list changes nothing
};

class CustomParticleColorBehaviour final : public engine::Component {
 public:
  std::vector<CustomParticleColor> particles;
  FIELDS(particles)
  void UpdateParticleColor(int idx) {
    for (const CustomParticleColor& one : particles) one.UpdateColor(idx);
  }
};

}  // namespace board
