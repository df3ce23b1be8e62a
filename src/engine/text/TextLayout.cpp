/*
 * Turns a shaped text into placed lines, letter boxes and corners for a TextBlock. Fill settles
 * the font size, breaks the lines, moves the breaks for phrases and for centred text, cuts what
 * overflows and only then places lines, letters and links. The steps share m_lines, so their order
 * matters. Lines are measured in shares of the font size: another size only means breaking at
 * another width, without shaping again. Heights grow upwards, so lines go down from the top.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/text/GlyphAtlas.h"
#include "engine/text/Language.h"

namespace engine {
namespace {

constexpr float kLineHeight = 1.25f;  // of the font size
constexpr float kAnyWidth = std::numeric_limits<float>::infinity();
constexpr float kBoldness = 0.02f;  // how much further bold letters reach
constexpr float kSlant = 0.2f;      // of italics, to the right for each unit of height
constexpr float kGrace = 1e-4f;     // a text fits the box that was made for it

}  // namespace

// ---------------------------------------------------------------- lines

void TextLayout::BreakLines(float width) {
  m_lines.clear();
  const int count = int(m_text.letters.size());
  // TakeLine takes at least one letter each time, so this ends even at a width of 0.
  for (int first = 0; first < count; first = m_lines.back().end) m_lines.push_back(TakeLine(first, width));
  // An empty text, and what follows a last line end, is a line too.
  if (count == 0 || m_text.tagged.letters.back().code == '\n') m_lines.push_back({count, count, 0, 1, false});
}

// Walks the letters until a visible one passes the width, then goes back to the last place for a
// break. With a width of 3 and letters of 1, "ab cd" reaches 3 after the space and c would make it
// 4, so the line ends before c and its width is 2.
TextLayout::Line TextLayout::TakeLine(int first, float width) const {
  const int count = int(m_text.letters.size());
  Line line{first, count, 0, 0, false};
  int breakAt = -1;  // the last place at which it may end
  float pen = 0, widthAtBreak = 0;
  for (int i = first; i < count; ++i) {
    const ShapedText::Letter& letter = m_text.letters[size_t(i)];
    if (m_text.tagged.letters[size_t(i)].code == '\n') {
      line.end = i + 1;
      break;
    }
    // A space may pass the edge, as it isn't seen there. The first letter is taken whatever its
    // width, or no line would get past it.
    if (!letter.isSpace && pen + letter.advance > width + kGrace && i > first) {
      line.tooLong = breakAt < 0;
      line.end = line.tooLong ? i : breakAt;
      line.width = line.tooLong ? line.width : widthAtBreak;
      break;
    }
    pen += letter.advance;
    if (!letter.isSpace) line.width = pen;
    if (letter.breakAfter && !(m_keepsPhrases && letter.partsPhrase))
      breakAt = i + 1, widthAtBreak = line.width;
  }
  line.tooLong |= line.width > width + kGrace;
  // Line ends count too, so an empty line is as high as the style of its '\n'.
  for (int i = first; i < line.end; ++i) line.scale = std::max(line.scale, m_text.StyleOf(i).scale);
  return line;
}

// Where words have no spaces between them, lines end between phrases, as long as that takes no further line.
void TextLayout::KeepPhrases(float width) {
  const size_t count = m_lines.size();
  if (count < 2 || !m_settings.wrap) return;
  m_keepsPhrases = true;
  BreakLines(width);
  // The flag stays set on success, so that EvenOutLines breaks by the same rule. Otherwise the
  // lines are made again without it.
  m_keepsPhrases = m_lines.size() <= count && !HasBrokenWord();
  if (!m_keepsPhrases) BreakLines(width);
}

// Centred lines become about equally long, so that no word stands alone on the last one.
void TextLayout::EvenOutLines(float width) {
  const size_t count = m_lines.size();
  if (count < 2 || !m_settings.wrap || m_settings.align != TextAlign::Center || HasBrokenWord()) return;
  constexpr int kSteps = 8;
  float low = 0, high = width;
  // Closes in on the narrowest width that gives no more lines and breaks no word. At a width of 10
  // and letters of 1, "aaa bb cc dd" has lines of 9 and 2, which become 6 and 5.
  for (int i = 0; i < kSteps; ++i) {
    const float middle = (low + high) / 2;
    BreakLines(middle);
    (m_lines.size() > count || HasBrokenWord() ? low : high) = middle;
  }
  // The last width tried may have failed; high is one that passed.
  BreakLines(high);
}

bool TextLayout::HasBrokenWord() const {
  return std::any_of(m_lines.begin(), m_lines.end(), [](const Line& line) { return line.tooLong; });
}

float TextLayout::LineHeight(const Line& line) const {
  return kLineHeight * m_settings.lineSpacing * line.scale;
}

float TextLayout::Height() const {
  float height = 0;
  for (const Line& line : m_lines) height += LineHeight(line);
  return height;
}

Vec2 TextLayout::SizeAt(float fontSize, float width) {
  BreakLines(width > 0 && fontSize > 0 && m_settings.wrap ? width / fontSize : kAnyWidth);
  // An empty text still has one line, which would otherwise give it a height.
  if (m_text.letters.empty()) return {};
  float widest = 0;
  for (const Line& line : m_lines) widest = std::max(widest, line.width);
  return {widest * fontSize, Height() * fontSize};
}

// Leaves m_lines broken for the size it tried, so the caller must break them again for the size it
// settles on.
bool TextLayout::Fits(float fontSize, Vec2 size) {
  const Vec2 taken = SizeAt(fontSize, size.x);
  return !HasBrokenWord() && taken.x <= size.x + kGrace * fontSize && taken.y <= size.y + kGrace * fontSize;
}

// Leaves out the lines and letters that don't fit, with an ellipsis in place of the last ones if it is
// wanted.
void TextLayout::CutTo(Vec2 size) {
  const float width = size.x / m_size, height = size.y / m_size;
  size_t kept = 0;
  float used = 0;
  // The first line is kept even where it is higher than the box.
  while (kept < m_lines.size() && (kept == 0 || used + LineHeight(m_lines[kept]) <= height + kGrace)) {
    used += LineHeight(m_lines[kept++]);
  }
  const bool moreFollows = kept < m_lines.size();
  m_lines.resize(kept);
  for (size_t i = 0; i < m_lines.size(); ++i) {
    Line& line = m_lines[i];
    const bool isCut = line.width > width + kGrace || (moreFollows && i + 1 == m_lines.size());
    if (!isCut || line.first == line.end) continue;
    if (m_settings.overflow == TextOverflow::Ellipsis) {
      EndWithDots(line, width);
    } else {
      Shorten(line, width);
    }
  }
}

void TextLayout::Shorten(Line& line, float width) {
  float pen = 0;
  int end = line.first;
  while (end < line.end && pen + m_text.letters[size_t(end)].advance <= width + kGrace) {
    pen += m_text.letters[size_t(end++)].advance;
  }
  // Blanks at the new end would otherwise count in the width and keep the dots, or the edge of an
  // aligned line, away from the last letter.
  while (end > line.first && m_text.letters[size_t(end) - 1].isSpace) {
    pen -= m_text.letters[size_t(--end)].advance;
  }
  line.end = end;
  line.width = pen;
}

// Makes room for the dots first, then hangs their glyph on the last letter left, so that AddLine
// needs no case of its own for them. This changes m_text for good, hence it comes after all line
// breaking.
void TextLayout::EndWithDots(Line& line, float width) {
  TextSettings only = m_settings;
  only.text = "…";
  only.richText = false;
  const ShapedText dots = ShapeText(only);
  if (dots.glyphs.empty()) return Shorten(line, width);
  const float scale = m_text.StyleOf(line.first).scale;
  const float room = dots.letters[0].advance * scale;
  const int first = line.first;
  Shorten(line, width - room);

  // They belong to the last letter that is left, or stand in the place of the first.
  const bool standsAlone = line.end == first;
  ShapedText::Letter& letter = m_text.letters[size_t(standsAlone ? first : line.end - 1)];
  std::vector<ShapedText::Glyph> glyphs;
  for (int i = 0; i < letter.glyphCount && !standsAlone; ++i) {
    glyphs.push_back(m_text.glyphs[size_t(letter.firstGlyph + i)]);
  }
  if (standsAlone) letter.advance = 0, line.end = first + 1;
  const bool leftwards = letter.level & 1;
  // Leftward writing goes on to the left, so the letter's own shapes move right and the dots take
  // its left end.
  for (ShapedText::Glyph& glyph : glyphs) glyph.offset.x += leftwards ? room : 0;
  ShapedText::Glyph dotsGlyph = dots.glyphs[0];
  dotsGlyph.offset = dotsGlyph.offset * scale + Vec2{leftwards ? 0 : letter.advance, 0};
  glyphs.push_back(std::move(dotsGlyph));
  // A letter's glyphs must lie in one stretch. A new stretch at the end of the list leaves the
  // indices of the other letters as they are.
  letter.firstGlyph = int(m_text.glyphs.size());
  letter.glyphCount = int(glyphs.size());
  letter.advance += room;
  letter.isSpace = false;
  m_text.glyphs.insert(m_text.glyphs.end(), glyphs.begin(), glyphs.end());
  line.width += room;
}

// ---------------------------------------------------------------- places

// What stands on one line has its neighbours there, and keeps its side.
float TextLayout::ShareOnLeft(const TextSettings& settings) {
  if (settings.align == TextAlign::Center) return 0.5f;
  const bool changesSides = CurrentLanguage.isLeftwards && settings.wrap;
  // A right-to-left language swaps the sides of wrapped text: Left gives 1 there, and Right gives
  // 0.
  return (settings.align == TextAlign::Right) != changesSides ? 1 : 0;
}

void TextLayout::Fill(TextBlock& block, const Rect& box) {
  const bool hasBox = box.width > 0 && box.height > 0;
  m_size = m_settings.fontSize;
  if (m_settings.autoSize) {
    m_size = m_settings.maxFontSize;
    // Without a box there is nothing to fit, so the largest size stands. If no size tried fits,
    // low never moves and the smallest is used all the same. Ten halvings between 10 and 40 leave
    // a gap of about 0.03.
    if (hasBox && !Fits(m_size, box.Size())) {
      float low = m_settings.minFontSize, high = m_settings.maxFontSize;
      for (int i = 0; i < 10; ++i) {
        const float middle = (low + high) / 2;
        (Fits(middle, box.Size()) ? low : high) = middle;
      }
      m_size = low;
    }
  }
  m_size = std::max(m_size, 0.0f);
  SizeAt(m_size, box.width);
  if (hasBox && m_size > 0) {
    // Phrases go first, since evening out keeps to the number of lines they settled on.
    KeepPhrases(box.width / m_size);
    EvenOutLines(box.width / m_size);
  }
  if (m_settings.overflow != TextOverflow::Show && hasBox && m_size > 0) CutTo(box.Size());

  block.m_fontSize = m_size;
  block.m_lineCount = int(m_lines.size());
  block.m_corners.clear();
  block.m_glyphs.clear();
  block.m_icons.clear();
  block.m_characters.assign(m_text.letters.size(), {});
  for (size_t i = 0; i < m_text.letters.size(); ++i) {
    block.m_characters[i].byte = m_text.tagged.letters[i].byte;
    block.m_characters[i].isLeftwards = m_text.letters[i].level & 1;
  }

  const float height = Height() * m_size;
  // How far below the top of the box the text starts. Text of 14 in the middle of a box of 10
  // gives -2, so it stands out by 2 at either end.
  const float down = m_settings.verticalAlign == TextVerticalAlign::Top      ? 0
                     : m_settings.verticalAlign == TextVerticalAlign::Middle ? (box.height - height) / 2
                                                                             : box.height - height;
  const float across = ShareOnLeft(m_settings);
  float top = box.Top() - down, left = kAnyWidth, right = -kAnyWidth;
  for (size_t i = 0; i < m_lines.size(); ++i) {
    const float width = m_lines[i].width * m_size;
    // With a box width of 0 the free room is minus the line's width, so a centred line reaches
    // equally to both sides of box.x.
    const float x = box.x + (box.width - width) * across;
    left = std::min(left, x), right = std::max(right, x + width);
    AddLine(block, m_lines[i], int(i), {x, top});
    top -= LineHeight(m_lines[i]) * m_size;
  }
  // By now top has come down to the lower edge of the last line, where the rectangle begins.
  block.m_bounds = {left, top, std::max(0.0f, right - left), height};
  AddLinks(block);
}

void TextLayout::AddLine(TextBlock& block, const Line& line, int number, Vec2 topLeft) {
  const float height = LineHeight(line) * m_size;
  // Capitals stand in the middle of their line: on buttons that is what looks centred.
  const float baseline = topLeft.y - height / 2 - m_text.middle * line.scale * m_size;
  int end = line.end;  // of what is seen: the spaces after it stand outside the line
  while (end > line.first && m_text.letters[size_t(end) - 1].isSpace) --end;
  std::vector<int> order = VisualOrder(m_text, line.first, end);
  for (int i = end; i < line.end; ++i) order.push_back(i);

  float pen = topLeft.x;
  for (int i : order) {
    const ShapedText::Letter& letter = m_text.letters[size_t(i)];
    const float width = letter.advance * m_size;
    TextBlock::Character& character = block.m_characters[size_t(i)];
    character.line = number;
    character.box = {pen, topLeft.y - height, width, height};
    const int icon = m_text.tagged.letters[size_t(i)].icon;
    if (icon >= 0) {
      const Vec2 size = m_text.tagged.icons[size_t(icon)].size * (m_text.StyleOf(i).scale * m_size);
      const float middle = baseline + m_text.capHeight * m_text.StyleOf(i).scale * m_size / 2;
      block.m_icons.push_back({m_text.tagged.icons[size_t(icon)].sprite,
                               {pen, middle - size.y / 2, size.x, size.y},
                               i,
                               m_text.StyleOf(i).color.a});
    }
    // An icon has no glyphs of its own, but EndWithDots may have given it the dots.
    AddGlyphs(block, i, {pen, baseline});
    pen += width;
  }
}

void TextLayout::AddGlyphs(TextBlock& block, int index, Vec2 pen) {
  const ShapedText::Letter& letter = m_text.letters[size_t(index)];
  const TextStyle& style = m_text.StyleOf(index);
  const float size = m_size * style.scale;
  const TextLook* painted = style.gradient ? style.gradient.get() : m_settings.look.get();
  const bool hasGradient = painted && painted->hasGradient;
  const uint32_t top = (hasGradient ? style.color * painted->gradientTop : style.color).Packed();
  const uint32_t bottom = (hasGradient ? style.color * painted->gradientBottom : style.color).Packed();
  for (int g = letter.firstGlyph; g < letter.firstGlyph + letter.glyphCount; ++g) {
    const ShapedText::Glyph& glyph = m_text.glyphs[size_t(g)];
    const Rect place = GlyphAtlas::Place(*glyph.font, glyph.glyph);
    const float empty = 2.1f * GlyphAtlas::Margin;
    if (place.width <= empty && place.height <= empty) continue;
    // Glyph offsets already hold the style's scale, while the place from the atlas doesn't, hence
    // m_size for one and size for the other.
    const Rect at{pen.x + glyph.offset.x * m_size + place.x * size,
                  pen.y + glyph.offset.y * m_size + place.y * size, place.width * size, place.height * size};
    TextBlock::Character& character = block.m_characters[size_t(index)];
    // The glyphs of a letter are added one after another, so its first corner and a count are
    // enough to find them.
    if (character.corner < 0) character.corner = int(block.m_corners.size());
    character.cornerCount += 4;
    const float bold = style.bold ? kBoldness : 0, slant = style.italic ? kSlant : 0;
    // Italics lean around the baseline: with a slant of 0.2 a top 10 above it moves right by 2,
    // and a tail 5 below it moves left by 1.
    const float above = (at.Top() - pen.y) * slant, below = (at.y - pen.y) * slant;
    block.m_corners.push_back({{at.x + below, at.y}, {0, 0}, bottom, {bold, 0}});
    block.m_corners.push_back({{at.x + above, at.Top()}, {0, 1}, top, {bold, 0}});
    block.m_corners.push_back({{at.Right() + above, at.Top()}, {1, 1}, top, {bold, 0}});
    block.m_corners.push_back({{at.Right() + below, at.y}, {1, 0}, bottom, {bold, 0}});
    block.m_glyphs.push_back({glyph.font, glyph.glyph, index, size, place.Size()});
  }
}

void TextLayout::AddLinks(TextBlock& block) {
  block.m_links.clear();
  for (const std::string& name : m_text.tagged.links) block.m_links.push_back({name, 0, 0, {}});
  int lastLine = -1, lastLink = -1;
  for (size_t i = 0; i < block.m_characters.size(); ++i) {
    const int index = m_text.StyleOf(int(i)).link;
    const TextBlock::Character& character = block.m_characters[i];
    if (index < 0 || character.box.height <= 0) continue;
    TextBlock::Link& link = block.m_links[size_t(index)];
    if (link.characterCount == 0) link.firstCharacter = int(i);
    link.characterCount = int(i) + 1 - link.firstCharacter;
    // A link gets a box for each line it runs over, and a new one where another link came in
    // between.
    if (index != lastLink || character.line != lastLine) {
      link.boxes.push_back(character.box);
    } else {
      Rect& box = link.boxes.back();
      // Taken before x moves, since the right edge is reckoned from it. In leftward writing the
      // next letter widens the box to the left.
      const float right = std::max(box.Right(), character.box.Right());
      box.x = std::min(box.x, character.box.x);
      box.width = right - box.x;
    }
    lastLine = character.line, lastLink = index;
  }
}

}  // namespace engine
