#pragma once
// A text settled in a box: lines, letters, links, icons. TextRenderer puts one into the world; the
// interface's texts hold one of their own.
//
// Tags: <color=#FF8800> (or a name: red, white, ...), <size=40> or <size=120%>, <b>, <link=name>,
// <gradient=Look> (of that TextLook), each until its </tag>; <alpha=#80>, until the next one; <br>;
// <sprite name="Coin">, an icon as high as the letters; <quad size=40 width=1>, an empty place. What is no
// tag is shown as it stands.
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/content/Content.h"
#include "engine/draw/Vertex.h"
#include "engine/text/Font.h"
#include "engine/text/TextLook.h"

namespace engine {

class DrawList;
class Material;
class Sprite;

// Texts of several lines change sides where the language is written leftwards.
enum class TextAlign { Left, Center, Right };
constexpr auto EnumNames(TextAlign) { return std::array{"Left", "Center", "Right"}; }
enum class TextVerticalAlign { Top, Middle, Bottom };
constexpr auto EnumNames(TextVerticalAlign) { return std::array{"Top", "Middle", "Bottom"}; }
enum class TextOverflow { Show, Ellipsis, Cut };  // what becomes of what doesn't fit its box
constexpr auto EnumNames(TextOverflow) { return std::array{"Show", "Ellipsis", "Cut"}; }

struct TextSettings {
  std::string text;
  Asset<Font> font;      // null: Font::Default
  Asset<TextLook> look;  // null: plain letters
  Color color;
  float fontSize = 50;    // in the units of the box
  bool autoSize = false;  // the largest size between these two at which the text fits its box
  float minFontSize = 10, maxFontSize = 100;
  TextAlign align = TextAlign::Center;
  TextVerticalAlign verticalAlign = TextVerticalAlign::Middle;
  bool wrap = true;
  TextOverflow overflow = TextOverflow::Show;
  float lineSpacing = 1;    // 1: lines are 1.25 font sizes apart
  float letterSpacing = 0;  // added, as a share of the font size
  bool richText = true;     // reads tags
  FIELDS(text, font, look, color, fontSize, autoSize, minFontSize, maxFontSize, align, verticalAlign, wrap,
         overflow, lineSpacing, letterSpacing, richText)
  bool operator==(const TextSettings&) const = default;
};

class TextBlock {
 public:
  // Settles the text in this box, in units from the block's origin. A box without width or height is a point
  // that the text stands at, by its alignment. Does nothing when nothing has changed, so call it as often as
  // you like. True when the text was settled anew, which undoes what code did to the corners.
  bool Set(const TextSettings& settings, const Rect& box);
  void Reset() { m_isSet = false; }  // the next Set settles anew

  // The room it takes on lines of at most this width (0: as long as they like).
  static Vec2 PreferredSize(const TextSettings& settings, float width = 0);

  const Rect& Box() const { return m_box; }
  Rect Bounds() const { return m_bounds; }       // of the lines, without outlines
  float FontSize() const { return m_fontSize; }  // after auto-size
  int LineCount() const { return m_lineCount; }

  // --- what it consists of ---
  struct Character {
    Rect box;  // from its line's top to its bottom
    int line = 0;
    int byte = 0;         // where it stands in the text, tags included
    int corner = -1;      // the first of its corners; -1 for spaces, line ends and icons
    int cornerCount = 0;  // four; more where marks are set above or below the letter
    bool isLeftwards = false;
  };
  const std::vector<Character>& Characters() const { return m_characters; }  // without tags, in reading order
  int visibleCharacters = 1 << 30;  // the rest are settled but not drawn

  // Four corners for each shape that can be seen, in the order of a quad, with room for an outline around it.
  // Code may move and colour them, and put copies of all of them before them, which are drawn below.
  std::vector<Vertex>& Corners() { return m_corners; }
  const std::vector<Vertex>& Corners() const { return m_corners; }

  struct Link {
    std::string name;
    int firstCharacter, characterCount;
    std::vector<Rect> boxes;  // one for each line that it covers
  };
  const std::vector<Link>& Links() const { return m_links; }
  int LinkAt(Vec2 point) const;  // -1 when there is none

  struct Icon {
    Asset<Sprite> sprite;  // null for <quad>
    Rect box;
    int character;
    float alpha;
  };
  const std::vector<Icon>& Icons() const { return m_icons; }

  // For a text cursor, which stands in front of a byte of the text.
  Rect CursorAt(int byte) const;  // width 0
  int ByteAt(Vec2 point) const;

  // `world` places the block's units in the world; `tint` multiplies every colour. A material needs a shader
  // that knows letters, as the built-in "Letters" does.
  void Draw(DrawList& list, const Affine& world, Color tint = {}, const Material* material = nullptr) const;

 private:
  friend class TextLayout;
  // What the corners show, four each.
  struct Glyph {
    Asset<Font> font;
    uint32_t glyph;
    int character;
    float size;  // of the font, in units of the box
    Vec2 place;  // width and height of its picture, as shares of that
  };
  void AddLetters(DrawList& list, const Affine& world, Color tint, const Material* material) const;
  // `corners` are those of all letters once.
  void AddLayers(DrawList& list, const Affine& world, Color tint, const Material* material,
                 const Vertex* corners) const;
  void AddLayer(DrawList& list, const Affine& world, const Material* material, const Vertex* corners,
                const struct GlyphLayer& layer) const;

  TextSettings m_settings;
  Rect m_box, m_bounds;
  float m_fontSize = 0;
  int m_lineCount = 0;
  bool m_isSet = false;
  std::vector<Character> m_characters;
  std::vector<Vertex> m_corners;
  std::vector<Glyph> m_glyphs;
  std::vector<Link> m_links;
  std::vector<Icon> m_icons;
};

}  // namespace engine
