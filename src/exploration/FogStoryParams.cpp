/*
 * Looks up a step's values by key; the getters share one linear search and fall back when it finds
 * nothing.
 */
#include "exploration/FogStoryParams.h"

#include <algorithm>

namespace exploration {

const FogStoryMarkerParam* FogStoryParams::Find(std::string_view key) const {
  const auto found = std::ranges::find(Params, key, &FogStoryMarkerParam::Key);
  return found == Params.end() ? nullptr : &*found;
}
std::string FogStoryParams::GetString(std::string_view key, std::string fallback) const {
  const auto* param = Find(key);
  // The fallback stands in for a missing key, not for an unset value: a param with just its IntVal
  // filled returns its empty string here, whatever the fallback.
  return param ? param->StringVal : std::move(fallback);
}
int FogStoryParams::GetInt(std::string_view key, int fallback) const {
  const auto* param = Find(key);
  return param ? param->IntVal : fallback;
}
float FogStoryParams::GetFloat(std::string_view key, float fallback) const {
  const auto* param = Find(key);
  return param ? param->FloatVal : fallback;
}
engine::Vec3 FogStoryParams::GetVector(std::string_view key, engine::Vec3 fallback) const {
  const auto* param = Find(key);
  return param ? param->VecVal : fallback;
}

}  // namespace exploration
