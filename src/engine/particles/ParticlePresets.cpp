/*
 * Builds the node template of a named effect: a rule is found by name, its fields are laid over
 * those of each system, and the systems are spread over a root and its children.
 */
#include "engine/particles/ParticlePresets.h"

#include "engine/content/Presets.h"

namespace engine {

Json ParticlePresets::TemplateOf(std::string_view name) const {
  const ParticleRule* rule = FindRule(rules, name);
  // No rule, or a rule without an effect, gives null; a rule that names an unknown effect throws
  // instead.
  if (!rule || rule->effect.empty()) return {};
  auto effect = effects.find(rule->effect);
  if (effect == effects.end())
    throw JsonError(std::string(File), 0, "there is no effect \"" + rule->effect + "\"");
  // Empty unless `with` is a list. A list must have one entry for each system, while an object
  // goes over all of them.
  const Json::Array& withEach = rule->with.Items();
  if (rule->with.IsArray() && withEach.size() != effect->second.size())
    throw JsonError(std::string(File), rule->with.Line(),
                    "\"" + rule->effect + "\" has " + std::to_string(effect->second.size()) + " systems");
  Json root, children = Json::Array();
  root.Set("name", name);
  for (size_t i = 0; i < effect->second.size(); ++i) {
    // A copy, since other names may use the same effect.
    Json system = effect->second[i];
    for (const auto& [key, value] : (withEach.empty() ? rule->with : withEach[i]).Members())
      system.Set(key, value);
    Json components;
    components.Set("ParticleSystem", std::move(system));
    // The first system sits on the root, so three systems make a root with two layers.
    if (!root.Find("components")) {
      root.Set("components", std::move(components));
    } else {
      Json child;
      child.Set("name", "Layer");
      child.Set("components", std::move(components));
      children.Append(std::move(child));
    }
  }
  root.Set("children", std::move(children));
  if (rule->scale == 1) return root;
  root.Set("scale", rule->scale);  // below the root, whose scale belongs to whoever shows the effect
  Json outer, inner = Json::Array();
  outer.Set("name", name);
  inner.Append(std::move(root));
  outer.Set("children", std::move(inner));
  return outer;
}

}  // namespace engine
