#pragma once
// content/particles.json: effects by name, each of one or several particle systems, and by pattern the names
// of the templates that show them. A template made by hand comes first.
#include <map>
#include <string>
#include <vector>

#include "engine/base/JsonFields.h"

namespace engine {

struct ParticleRule {
  std::vector<std::string> names;  // patterns
  std::string effect;              // nothing when empty: these names are no effects
  float scale = 1;
  // Fields that all systems of the effect take from here: { "color": "#FF8800" }; or a list, with an object for each.
  Json with;
  FIELDS(names, effect, scale, with)
};

struct ParticlePresets {
  static constexpr std::string_view File = "presets/particles";
  std::map<std::string, std::vector<Json>> effects;  // the fields of each ParticleSystem
  std::vector<ParticleRule> rules;
  FIELDS(effects, rules)

  // The template of an effect; null for a name that no rule speaks of.
  Json TemplateOf(std::string_view name) const;
};

}  // namespace engine
