#pragma once
// Finds the shape and width of every letter of a text. All lengths are shares of the font size, so a text
// that tries several sizes is shaped only once.
#include <vector>

#include "engine/text/TextTags.h"

namespace engine {

struct ShapedText {
  struct Glyph {
    Asset<Font> font;
    uint32_t glyph;
    Vec2 offset;  // from the letter's left end on its line
  };
  struct Letter {
    float advance = 0;
    int firstGlyph = 0, glyphCount = 0;
    uint8_t level = 0;  // of nesting between left-to-right and right-to-left writing; odd runs leftwards
    bool breakAfter = false;   // a line may end here
    bool partsPhrase = false;  // but better elsewhere, as the next letter belongs to this one
    bool isSpace = false;      // takes no room at the end of a line
  };
  TaggedText tagged;
  std::vector<Letter> letters;  // as many as tagged.letters
  std::vector<Glyph> glyphs;
  float capHeight = 0.7f;
  float middle = 0.35f;  // above the baseline: what looks like the middle of a line

  const TextStyle& StyleOf(int letter) const {
    return tagged.styles[size_t(tagged.letters[size_t(letter)].style)];
  }
};

ShapedText ShapeText(const TextSettings& settings);

// The letters from first to end (not included), in the order in which they stand from left to right.
std::vector<int> VisualOrder(const ShapedText& text, int first, int end);

}  // namespace engine
