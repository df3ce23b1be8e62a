/*
 * Finds the stored bytes for a sprite name through the patterns that it fits, such as one with a
 * star in it.
 */
#include "engine/draw/SpriteFamilies.h"

#include "engine/content/Presets.h"
#include "engine/draw/Sprite.h"

namespace engine {

std::optional<std::string> FindSpriteOfFamily(std::string_view name) {
  const auto* families = Presets<SpriteFamilies>();
  bool isPattern = name.find('*') != std::string_view::npos;
  if (!families || isPattern) return std::nullopt;
  // The first pattern that fits and is stored wins, so their order matters.
  for (const std::string& pattern : families->patterns) {
    if (!FitsPattern(name, pattern)) continue;
    if (auto bytes = Content::Find(std::string(Sprite::Folder) + pattern)) return std::string(*bytes);
  }
  return std::nullopt;
}

}  // namespace engine
