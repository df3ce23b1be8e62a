#pragma once
// A typeface by name: Load<Font>("Baloo2-ExtraBold"). What a font has no letter for is taken from the other
// fonts of the content, so that players' names can be read whatever they are written in.
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// A letter's shape, placed: lengths are shares of the font size.
struct PlacedGlyph {
  uint32_t glyph;
  int letter;  // the first of the letters that it stands for
  float advance;
  Vec2 offset;
};

class Font {
 public:
  static constexpr std::string_view Folder = "fonts/";
  static std::shared_ptr<const Font> Decode(std::string_view name, std::string_view bytes);  // .ttf or .otf
  static std::shared_ptr<const Font> Default();  // the first by name; null when the content has none
  ~Font();

  const std::string& Name() const { return m_name; }
  uint32_t Id() const { return m_id; }             // never given to another font
  float CapHeight() const { return m_capHeight; }  // of the font size

  bool Has(char32_t letter) const;
  // Another font that has this letter; null when none does.
  std::shared_ptr<const Font> Fallback(char32_t letter) const;

  // The shapes for these letters, in the order in which they stand from left to right.
  std::vector<PlacedGlyph> Shape(std::span<const char32_t> letters, bool rightToLeft) const;

  // A shape's lines, with the given number of pixels to the font size, and the box around them. Curves are
  // cut into short lines.
  struct Line {
    Vec2 from, to;
  };
  std::vector<Line> Outline(uint32_t glyph, float pixels) const;
  Rect Box(uint32_t glyph) const;  // as shares of the font size

 private:
  struct Face;
  Font() = default;
  std::string m_name;
  uint32_t m_id = 0;
  std::unique_ptr<Face> m_face;
  float m_capHeight = 0.7f;
  mutable std::map<char32_t, std::shared_ptr<const Font>> m_fallbacks;
};

}  // namespace engine
