#include "engine/particles/ParticlePresets.h"

#include "engine/content/Presets.h"

namespace engine {

Json ParticlePresets::TemplateOf(std::string_view name) const {
  const ParticleRule* rule = FindRule(rules, name);
  if (!rule || rule->effect.empty()) return {};
  auto effect = effects.find(rule->effect);
  if (effect == effects.end())
    throw JsonError(std::string(File), 0, "there is no effect \"" + rule->effect + "\"");
  Json root, children = Json::Array();
  root.Set("name", name);
  for (Json system : effect->second) {
    for (const auto& [key, value] : rule->with.Members()) system.Set(key, value);
    Json components;
    components.Set("ParticleSystem", std::move(system));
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
