#pragma once
// The colour in which particles are born, in one of four modes.
#include "engine/motion/Gradient.h"

namespace engine {

class ParticleColor {
 public:
  enum class Mode {
    Color,             // always the same
    BetweenColors,     // anything between two
    Gradient,          // changes while the system plays
    BetweenGradients,  // anything between two that change
  };
  ParticleColor(Color color = {}) : mode(Mode::Color), min(color), max(color) {}
  ParticleColor(Color min, Color max) : mode(Mode::BetweenColors), min(min), max(max) {}
  ParticleColor(Gradient gradient) : mode(Mode::Gradient), minGradient(std::move(gradient)) {}
  ParticleColor(Gradient min, Gradient max)
      : mode(Mode::BetweenGradients), minGradient(std::move(min)), maxGradient(std::move(max)) {}

  Mode mode;
  Color min, max;
  Gradient minGradient, maxGradient;

  // `at`: how far the system has played, 0 to 1; `chance`: 0 to 1.
  Color Pick(float at, float chance) const;
};

// In content a colour, two colours, a gradient, or two gradients:
// "#FFE08A"   ["#FFE08A", "#FF6A00"]   [[0, "#FFF"], [1, "#F00"]]   [[[0, ...], ...], [[0, ...], ...]]
void FromJson(const Json& json, ParticleColor& out, FieldLinks* = nullptr);

}  // namespace engine
