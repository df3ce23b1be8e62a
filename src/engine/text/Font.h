#pragma once
// A typeface by name: Load<Font>("Baloo2-ExtraBold"). What a font has no letter for is taken from the others that the
// game has (FontList.h), and then from the phone's own, so that players' names can be read whatever they are written in.
#include <cstdint>
#include <memory>
#include <optional>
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
  // .ttf or .otf; the bytes must stay where they are.
  static std::shared_ptr<const Font> Decode(std::string_view name, std::string_view bytes);
  static std::shared_ptr<const Font> Default();  // the first of the list; null when the content has none
  ~Font();

  // A font that the phone brings, and its number in that file. Asked once for each letter that the game lacks.
  struct PhonesFont {
    std::string file;
    int index = 0;
  };
  static inline std::optional<PhonesFont> (*AskPhone)(char32_t letter) = nullptr;

  const std::string& Name() const { return m_name; }
  uint32_t Id() const { return m_id; }             // never given to another font
  float CapHeight() const { return m_capHeight; }  // of the font size

  bool Has(char32_t letter) const;
  // Another font for letters that stand together: one that has all of them, so that no word mixes two, or else the first.
  // Null when none does.
  std::shared_ptr<const Font> Fallback(std::span<const char32_t> letters) const;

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
  static std::shared_ptr<const Font> Open(std::string_view name, std::unique_ptr<Face> face, int index);
  static std::shared_ptr<const Font> OfPhone(char32_t letter);
  std::string m_name;
  uint32_t m_id = 0;
  std::unique_ptr<Face> m_face;
  float m_capHeight = 0.7f;
};

}  // namespace engine
