#pragma once
// Names by pattern: a feature asks for "ui_tennis_ball", "ui_tennis_net", ..., and content draws one sprite
// for "ui_tennis_*". The sprite lies in the packages under the pattern; a name with a sprite of its own comes
// first.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"

namespace engine {

struct SpriteFamilies {
  static constexpr std::string_view File = "presets/sprites";
  std::vector<std::string> patterns;  // the first that fits counts
  FIELDS(patterns)
};

// The bytes of the sprite that a name without one shows; nothing when no pattern fits.
std::optional<std::string> FindSpriteOfFamily(std::string_view name);

}  // namespace engine
