/*
 * Picks a birth colour according to the mode, and reads one from JSON, where the form of the value
 * alone decides which mode it gets.
 */
#include "engine/particles/ParticleColor.h"

#include "engine/base/JsonFields.h"

namespace engine {

Color ParticleColor::Pick(float at, float chance) const {
  switch (mode) {
    case Mode::Color:
      return min;
    case Mode::BetweenColors:
      return Lerp(min, max, chance);
    case Mode::Gradient:
      return minGradient.Evaluate(at);
    default:
      // One chance blends both gradients at the same moment, so a particle lies between the two
      // colours of that time.
      return Lerp(minGradient.Evaluate(at), maxGradient.Evaluate(at), chance);
  }
}

void FromJson(const Json& json, ParticleColor& out, FieldLinks*) {
  const auto& items = json.Items();
  Color color, other;
  Gradient gradient, otherGradient;
  if (json.IsString()) {
    FromJson(json, color);
    out = color;
  } else if (items.size() == 2 && items[0].IsString()) {
    FromJson(items[0], color);
    FromJson(items[1], other);
    out = {color, other};
  } else if (!items.empty() && !items[0].Items().empty() && items[0].Items()[0].IsNumber()) {
    // Known by a number that leads its first item. This must be tested before the plain count of
    // two, or a gradient with two keys would pass for two gradients.
    FromJson(json, gradient);
    out = gradient;
  } else if (items.size() == 2) {
    FromJson(items[0], gradient);
    FromJson(items[1], otherGradient);
    out = {gradient, otherGradient};
  } else {
    FailField(json, "a colour, two colours, a gradient or two gradients were expected");
  }
}

}  // namespace engine
