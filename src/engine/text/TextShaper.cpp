#include "engine/text/TextShaper.h"

#include <fribidi.h>

#include <algorithm>

namespace engine {
namespace {

bool IsSpace(char32_t c) { return c == ' ' || c == '\t' || c == '\n' || c == 0x3000 || c == 0x200B; }

// Scripts written without spaces between words, which may be broken between any two letters.
bool IsIdeograph(char32_t c) {
  return (c >= 0x2E80 && c <= 0x9FFF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFF00 && c <= 0xFFEF) ||
         (c >= 0x20000 && c <= 0x3FFFF);
}

// What may not begin a line.
bool IsClosing(char32_t c) {
  return std::u32string_view(U",.!?:;)]}%»”’、。，．！？：；）］｝」』】》〉…").find(c) !=
         std::u32string_view::npos;
}

void SetLevels(ShapedText& text) {
  const auto& letters = text.tagged.letters;
  const bool anyLeftwards = std::any_of(letters.begin(), letters.end(), [](const TaggedText::Letter& letter) {
    return letter.code >= 0x0590 && FRIBIDI_IS_RTL(fribidi_get_bidi_type(letter.code));
  });
  if (!anyLeftwards) return;
  for (size_t first = 0; first < letters.size();) {  // each paragraph has a direction of its own
    size_t end = first;
    while (end < letters.size() && letters[end].code != '\n') ++end;
    if (end > first) {
      const auto count = FriBidiStrIndex(end - first);
      std::vector<FriBidiCharType> types;
      std::vector<FriBidiBracketType> brackets;
      std::vector<FriBidiLevel> levels(end - first);
      for (size_t i = first; i < end; ++i) {
        types.push_back(fribidi_get_bidi_type(letters[i].code));
        brackets.push_back(fribidi_get_bracket(letters[i].code));
      }
      FriBidiParType direction = FRIBIDI_PAR_ON;
      if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction,
                                              levels.data())) {
        for (size_t i = first; i < end; ++i) text.letters[i].level = uint8_t(levels[i - first]);
      }
    }
    first = end + 1;
  }
}

// Shapes letters that share a font, a style and a direction.
void ShapeRun(ShapedText& text, const Asset<Font>& font, int first, int end, float letterSpacing) {
  const float scale = text.StyleOf(first).scale;
  const bool leftwards = text.letters[size_t(first)].level & 1;
  std::vector<char32_t> codes;
  for (int i = first; i < end; ++i) {
    const char32_t code = text.tagged.letters[size_t(i)].code;
    codes.push_back(code == '\t' || code == 0x3000 ? U' ' : code);
  }
  std::vector<PlacedGlyph> placed = font->Shape(codes, leftwards);
  // Shapes come from left to right. Those of one letter stand together, so each letter gets a stretch of
  // them.
  for (const PlacedGlyph& glyph : placed) {
    ShapedText::Letter& letter = text.letters[size_t(first + glyph.letter)];
    if (letter.glyphCount == 0) letter.firstGlyph = int(text.glyphs.size());
    ++letter.glyphCount;
    text.glyphs.push_back(
        {font, glyph.glyph, {letter.advance + glyph.offset.x * scale, glyph.offset.y * scale}});
    letter.advance += glyph.advance * scale;
  }
  for (int i = first; i < end; ++i) {
    ShapedText::Letter& letter = text.letters[size_t(i)];
    if (letter.glyphCount) letter.advance += letterSpacing * scale;
    if (letter.isSpace) letter.glyphCount = 0;  // only its width counts
  }
}

}  // namespace

ShapedText ShapeText(const TextSettings& settings) {
  ShapedText text;
  text.tagged = ReadTags(settings);
  const auto& letters = text.tagged.letters;
  const int count = int(letters.size());
  text.letters.resize(letters.size());
  const Asset<Font> usual = settings.font ? settings.font : Font::Default();
  if (usual) text.capHeight = usual->CapHeight();
  SetLevels(text);

  std::vector<Asset<Font>> fonts(letters.size(), usual);
  for (int i = 0; i < count; ++i) {
    const char32_t code = letters[size_t(i)].code;
    ShapedText::Letter& letter = text.letters[size_t(i)];
    letter.isSpace = IsSpace(code);
    const char32_t next = i + 1 < count ? letters[size_t(i) + 1].code : 0;
    letter.breakAfter = letter.isSpace || code == '-' || IsIdeograph(code) || IsIdeograph(next);
    if (IsClosing(next) || IsSpace(next)) letter.breakAfter = false;
    if (letters[size_t(i)].icon >= 0) {
      const Vec2 size = text.tagged.icons[size_t(letters[size_t(i)].icon)].size;
      letter.advance = (size.x + settings.letterSpacing) * text.StyleOf(i).scale;
    } else if (usual && !letter.isSpace && !usual->Has(code)) {
      if (Asset<Font> other = usual->Fallback(code)) fonts[size_t(i)] = std::move(other);
    }
  }
  for (int first = 0; usual && first < count;) {
    int end = first + 1;
    const bool shaped = letters[size_t(first)].icon < 0 && letters[size_t(first)].code != '\n';
    while (shaped && end < count && letters[size_t(end)].icon < 0 && letters[size_t(end)].code != '\n' &&
           letters[size_t(end)].style == letters[size_t(first)].style &&
           fonts[size_t(end)] == fonts[size_t(first)] &&
           text.letters[size_t(end)].level == text.letters[size_t(first)].level) {
      ++end;
    }
    if (shaped) ShapeRun(text, fonts[size_t(first)], first, end, settings.letterSpacing);
    first = end;
  }
  return text;
}

std::vector<int> VisualOrder(const ShapedText& text, int first, int end) {
  std::vector<int> order;
  int highest = 0;
  for (int i = first; i < end; ++i) {
    order.push_back(i);
    highest = std::max<int>(highest, text.letters[size_t(i)].level);
  }
  // From the innermost writing outwards, every stretch of at least that level is turned around.
  for (int level = highest; level > 0; --level) {
    for (size_t i = 0; i < order.size();) {
      size_t stop = i;
      while (stop < order.size() && text.letters[size_t(order[stop])].level >= level) ++stop;
      std::reverse(order.begin() + ptrdiff_t(i), order.begin() + ptrdiff_t(stop));
      i = std::max(stop, i + 1);
    }
  }
  return order;
}

}  // namespace engine
