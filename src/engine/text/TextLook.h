#pragma once
// How letters are painted apart from their own colour: outline, shadow, gradient. Named, so that all titles
// change together: Load<TextLook>("Title"). Lengths are shares of the font size.
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"
#include "engine/base/Math.h"

namespace engine {

struct TextLook {
  static constexpr std::string_view Folder = "textlooks/";
  static std::shared_ptr<const TextLook> Decode(std::string_view name, std::string_view bytes);

  Color outlineColor = Color::Hex(0x27406B);
  float outlineWidth = 0;  // up to 0.15
  Color shadowColor = Color::Hex(0x27406B, 0.4f);
  Vec2 shadowOffset;         // no shadow while this and the softness are 0
  float shadowSoftness = 0;  // up to 0.15
  bool hasGradient = false;  // multiplies the letters' own colour
  Color gradientTop, gradientBottom;
  FIELDS(outlineColor, outlineWidth, shadowColor, shadowOffset, shadowSoftness, hasGradient, gradientTop,
         gradientBottom)
  bool operator==(const TextLook&) const = default;
};

}  // namespace engine
