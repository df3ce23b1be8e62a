#include "engine/text/TextShaper.h"

#include <fribidi.h>
#include <hb.h>

#include <algorithm>

#include "engine/text/FontList.h"
#include "engine/text/Language.h"

namespace engine {
namespace {

bool IsSpace(char32_t c) { return c == ' ' || c == '\t' || c == '\n' || c == 0x3000 || c == 0x200B; }

// Scripts written without spaces between words, which may be broken between any two letters.
bool IsIdeograph(char32_t c) {
  return (c >= 0x2E80 && c <= 0x9FFF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFF00 && c <= 0xFFEF) ||
         (c >= 0x20000 && c <= 0x3FFFF);
}

bool IsOneOf(std::u32string_view signs, char32_t c) { return signs.find(c) != signs.npos; }

// What may not begin a line, and what may not end one.
bool IsClosing(char32_t c) {
  return IsOneOf(
      U",.!?:;)]}%»”’、。，．！？：；）］｝」』】》〉…％‥ー・々〜ゝゞヽヾ"
      U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ",
      c);
}
bool IsOpening(char32_t c) { return IsOneOf(U"([{«“‘（［｛「『【《〈", c); }

// A Japanese phrase ends with hiragana, and the next one begins with other letters; お and ご begin a word.
// Chinese, which has no hiragana, keeps together what stands between two signs.
bool PartsPhrase(char32_t before, char32_t after) {
  constexpr std::u32string_view kSigns = U",.!?:;)]}%»”’、。，．！？：；）］｝」』】》〉…‥・";
  const auto isHiragana = [](char32_t c) { return c >= 0x3041 && c <= 0x309F; };
  if ((!IsIdeograph(before) && !IsIdeograph(after)) || IsOneOf(kSigns, before) || IsOpening(after))
    return false;
  if (before == U'を') return false;
  return !isHiragana(before) || isHiragana(after) || IsOneOf(U"おご", before);
}

// Belongs to the letter before it: accents, vowels above and below, and what can't be seen.
bool IsMark(char32_t c) {
  return c >= 0x300 && (fribidi_get_bidi_type(c) == FRIBIDI_TYPE_NSM || (c >= 0x200C && c <= 0x200F) ||
                        (c >= 0x202A && c <= 0x202E) || (c >= 0x2060 && c <= 0x206F) || c == 0xFEFF);
}

// Thai has no spaces between words. The game's own texts say where they end (U+200B); in what players and servers have
// written any syllable may.
constexpr char32_t kBetweenThaiWords = 0x200B;
bool IsThai(char32_t c) { return c >= 0x0E00 && c <= 0x0E7F; }
bool SaysWhereThaiEnds(const std::vector<TaggedText::Letter>& letters) {
  constexpr int kLongestWord = 20;
  int longest = 0, inARow = 0;
  for (const TaggedText::Letter& letter : letters) {
    if (letter.code == kBetweenThaiWords) return true;
    longest = std::max(longest, inARow = IsThai(letter.code) ? inARow + 1 : 0);
  }
  return longest <= kLongestWord;
}
bool MayBreakThai(char32_t before, char32_t after) {
  return IsThai(before) && IsThai(after) && !IsMark(after) && !IsOneOf(U"เแโใไ", before) &&
         !IsOneOf(U"ะาำๅๆฯ", after);
}

// Arabic letters are lower than capitals, and many hang below their line.
constexpr float kArabicTail = 0.05f;

void SetLevels(ShapedText& text, const TextSettings& settings) {
  const auto& letters = text.tagged.letters;
  const bool anyLeftwards = std::any_of(letters.begin(), letters.end(), [](const TaggedText::Letter& letter) {
    return letter.code >= 0x0590 && FRIBIDI_IS_RTL(fribidi_get_bidi_type(letter.code));
  });
  if (!anyLeftwards) return;
  // What players have written runs as its first letter does, paragraph by paragraph.
  const FriBidiParType usual = !settings.richText            ? FRIBIDI_PAR_ON
                               : CurrentLanguage.isLeftwards ? FRIBIDI_PAR_RTL
                                                             : FRIBIDI_PAR_LTR;
  for (size_t first = 0; first < letters.size();) {
    size_t end = first;
    while (end < letters.size() && letters[end].code != '\n') ++end;
    if (end > first) {
      const auto count = FriBidiStrIndex(end - first);
      std::vector<FriBidiCharType> types;
      std::vector<FriBidiBracketType> brackets;
      std::vector<FriBidiLevel> levels(end - first);
      for (size_t i = first; i < end; ++i) {
        types.push_back(fribidi_get_bidi_type(letters[i].code));
        // "+5" keeps its sign on the left, as it stands on badges.
        const bool isSigned =
            i > first && types.back() == FRIBIDI_TYPE_EN && types.end()[-2] == FRIBIDI_TYPE_ES;
        if (isSigned && (i == first + 1 || IsSpace(letters[i - 2].code))) types.end()[-2] = FRIBIDI_TYPE_EN;
        brackets.push_back(fribidi_get_bracket(letters[i].code));
      }
      FriBidiParType direction = usual;
      if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction,
                                              levels.data())) {
        for (size_t i = first; i < end; ++i) text.letters[i].level = uint8_t(levels[i - first]);
      }
    }
    first = end + 1;
  }
}

// Joins letters and puts vowels in their places by one script's rules. Blanks, figures and marks go with what is before
// them.
class OneScript {
 public:
  bool Takes(char32_t code) {
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), code);
    if (script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN)
      return true;
    if (m_script == HB_SCRIPT_INVALID) m_script = script;
    return m_script == script;
  }

 private:
  hb_script_t m_script = HB_SCRIPT_INVALID;
};

// Shapes letters that share a font, a style, a script and a direction.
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

// Letters that the usual font lacks come from another one, word by word. Those that no font has aren't seen.
std::vector<Asset<Font>> ChooseFonts(const TaggedText& text, const Asset<Font>& usual) {
  const auto& letters = text.letters;
  std::vector<Asset<Font>> fonts(letters.size(), usual);
  const auto isMissing = [&](size_t i) {
    return letters[i].icon < 0 && !IsSpace(letters[i].code) && !usual->Has(letters[i].code);
  };
  for (size_t i = 0; usual && i < letters.size();) {
    const char32_t code = letters[i].code;
    if (i > 0 && IsMark(code) && fonts[i - 1] && (fonts[i - 1]->Has(code) || !usual->Has(code))) {
      fonts[i] = fonts[i - 1];
      ++i;
      continue;
    }
    std::vector<char32_t> word;
    for (size_t end = i; end < letters.size() && isMissing(end); ++end)
      word.push_back(IsMark(letters[end].code) && end > i ? word.back() : letters[end].code);
    if (word.empty()) {
      ++i;
      continue;
    }
    const Asset<Font> other = usual->Fallback(word);
    size_t count = 0;
    while (count < word.size() && (count == 0 || (other && other->Has(word[count]))))
      fonts[i + count++] = other;
    i += count;
  }
  return fonts;
}

// Figures are as heavy as the letters between which they stand, where those come in one weight.
Asset<Font> UsualFont(const TextSettings& settings, const TaggedText& text) {
  const Asset<Font> first = Font::Default(), named = settings.font ? settings.font : first;
  if (named == first) return first;
  const bool isMixed = std::ranges::any_of(text.letters, [&](const auto& letter) {
    return letter.icon < 0 && !IsSpace(letter.code) && !named->Has(letter.code);
  });
  return isMixed && ListedFont::IsOneWeight() ? first : named;
}

}  // namespace

ShapedText ShapeText(const TextSettings& settings) {
  ShapedText text;
  text.tagged = ReadTags(settings);
  const auto& letters = text.tagged.letters;
  const int count = int(letters.size());
  text.letters.resize(letters.size());
  const Asset<Font> usual = UsualFont(settings, text.tagged);
  SetLevels(text, settings);

  const std::vector<Asset<Font>> fonts = ChooseFonts(text.tagged, usual);
  if (usual) text.capHeight = usual->CapHeight();
  for (const Asset<Font>& font : fonts)  // Chinese signs and Thai marks reach higher
    if (font) text.capHeight = std::max(text.capHeight, font->CapHeight());
  text.middle = text.capHeight / 2;
  if (std::ranges::any_of(text.letters, [](const auto& letter) { return letter.level & 1; }))
    text.middle -= kArabicTail;
  const bool anySyllable = !settings.richText || !SaysWhereThaiEnds(letters);
  for (int i = 0; i < count; ++i) {
    const char32_t code = letters[size_t(i)].code;
    ShapedText::Letter& letter = text.letters[size_t(i)];
    letter.isSpace = IsSpace(code);
    const char32_t next = i + 1 < count ? letters[size_t(i) + 1].code : 0;
    letter.breakAfter = letter.isSpace || code == '-' || IsIdeograph(code) || IsIdeograph(next);
    if (anySyllable) letter.breakAfter |= MayBreakThai(code, next);
    if (IsClosing(next) || IsSpace(next) || IsOpening(code)) letter.breakAfter = false;
    // Thai phrases end at spaces.
    letter.partsPhrase = code == kBetweenThaiWords || (!letter.isSpace && PartsPhrase(code, next));
    if (letters[size_t(i)].icon >= 0) {
      const Vec2 size = text.tagged.icons[size_t(letters[size_t(i)].icon)].size;
      letter.advance = (size.x + settings.letterSpacing) * text.StyleOf(i).scale;
    }
  }
  for (int first = 0; usual && first < count;) {
    int end = first + 1;
    OneScript script;
    script.Takes(letters[size_t(first)].code);
    const bool shaped =
        letters[size_t(first)].icon < 0 && letters[size_t(first)].code != '\n' && fonts[size_t(first)];
    while (shaped && end < count && letters[size_t(end)].icon < 0 && letters[size_t(end)].code != '\n' &&
           letters[size_t(end)].style == letters[size_t(first)].style &&
           fonts[size_t(end)] == fonts[size_t(first)] &&
           text.letters[size_t(end)].level == text.letters[size_t(first)].level &&
           script.Takes(letters[size_t(end)].code)) {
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
