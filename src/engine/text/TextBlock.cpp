/*
 * Settles a text through TextLayout, then draws it and answers where its links and cursor are. Set
 * fills the characters, glyphs and corners, and everything else reads what it left. Draw passes
 * through AddLetters, which gets every glyph's place in the atlas, then AddLayers for each copy of
 * the corners, then AddLayer for shadow, outline and face. Glyph number i owns corners 4i to 4i+3
 * in each copy, and its atlas place has the same index.
 */
#include "engine/text/TextBlock.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/DrawList.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"

namespace engine {

// One of the coats in which letters are painted: shadow, outline, face. All letters get the first before any
// gets the next, so that no outline covers a neighbour's face.
struct GlyphLayer {
  float reach = 0;     // beyond the letter's edge, as a share of the font size
  float softness = 0;  // over which its edge fades
  Vec2 offset;
  bool hasOwnColor = false;  // instead of the letters'
  Color color;               // otherwise a tint
  bool leavesFace = false;   // doesn't paint below the face of letters that are seen through
};

namespace {

const Material& Letters() {
  static const auto& material = *new Material("Letters");
  return material;
}

// Of the text that is being drawn, for all of its layers.
std::vector<Rect>& UvsOfLetters() {
  // Shared by all blocks: AddLetters fills it with one entry for each glyph, hidden ones included,
  // and AddLayer reads it by the same index. It holds only until the next block is drawn.
  static auto& uvs = *new std::vector<Rect>;
  return uvs;
}

// The four corners of a quad moved inwards by these shares of its sides. Code may have bent the quad.
void Shrink(Vertex (&corners)[4], float x, float y) {
  // Copies, because each new corner is mixed from all four old ones. They run bottom left, top
  // left, top right, bottom right.
  const Vertex a = corners[0], b = corners[1], c = corners[2], d = corners[3];
  auto at = [&](float u, float v) {
    // Starts from the nearest old corner, which gives the colour and the other members; only
    // position and uv are mixed. With x = 0.1, a side from 0 to 50 then runs from 5 to 45, and its
    // uv from 0.1 to 0.9.
    Vertex corner = v < 0.5f ? (u < 0.5f ? a : d) : (u < 0.5f ? b : c);
    auto mix = [&](auto member) {
      return (a.*member * (1 - u) + d.*member * u) * (1 - v) + (b.*member * (1 - u) + c.*member * u) * v;
    };
    corner.position = mix(&Vertex::position);
    corner.uv = mix(&Vertex::uv);
    return corner;
  };
  corners[0] = at(x, y), corners[1] = at(x, 1 - y), corners[2] = at(1 - x, 1 - y), corners[3] = at(1 - x, y);
}

}  // namespace

bool TextBlock::Set(const TextSettings& settings, const Rect& box) {
  // Changes that code made to the corners are not compared, so they stay until the settings or the
  // box differ or Reset was called.
  if (m_isSet && box == m_box && settings == m_settings) return false;
  m_settings = settings;
  m_box = box;
  m_isSet = true;
  TextLayout(m_settings).Fill(*this, box);
  return true;
}

Vec2 TextBlock::PreferredSize(const TextSettings& settings, float width) {
  // With auto-size this measures at the largest size, so it tells the room in which the text need
  // not shrink.
  return TextLayout(settings).SizeAt(settings.autoSize ? settings.maxFontSize : settings.fontSize, width);
}

int TextBlock::LinkAt(Vec2 point) const {
  for (size_t i = 0; i < m_links.size(); ++i) {
    for (const Rect& box : m_links[i].boxes) {
      if (box.Contains(point)) return int(i);
    }
  }
  return -1;
}

Rect TextBlock::CursorAt(int byte) const {
  const auto before = [](const Character& character) {
    return Rect{character.isLeftwards ? character.box.Right() : character.box.x, character.box.y, 0,
                character.box.height};
  };
  for (const Character& character : m_characters) {
    // A byte inside a tag gives the place before the next character: in "<b>A", byte 1 leads to
    // the A at byte 3. "Before" is the right edge of a leftward letter.
    if (character.byte >= byte) return before(character);
  }
  if (m_characters.empty() || m_settings.text.ends_with('\n')) {  // the last line holds nothing yet
    const float height = m_bounds.height / float(std::max(m_lineCount, 1));
    return {m_box.x + m_box.width * TextLayout::ShareOnLeft(m_settings), m_bounds.y, 0, height};
  }
  const Character& last = m_characters.back();
  return {last.isLeftwards ? last.box.x : last.box.Right(), last.box.y, 0, last.box.height};
}

int TextBlock::ByteAt(Vec2 point) const {
  int line = 0;
  for (const Character& character : m_characters) {
    if (point.y < character.box.y) line = std::min(character.line + 1, m_lineCount - 1);
  }
  const Character* nearest = nullptr;
  float least = 0;
  for (const Character& character : m_characters) {
    const float distance = std::max({character.box.x - point.x, point.x - character.box.Right(), 0.0f});
    if (character.line != line || (nearest && distance >= least)) continue;
    nearest = &character;
    least = distance;
  }
  // The line is empty, as after a final line end, or there is no text at all.
  if (!nearest) return int(m_settings.text.size());
  // The left half of a letter means before it, but for a leftward letter the right half does.
  const bool isBefore = (point.x < nearest->box.Center().x) != nearest->isLeftwards;
  // The place after a line end would already be on the next line, so the cursor stays in front of
  // it.
  if (isBefore || m_settings.text[size_t(nearest->byte)] == '\n') return nearest->byte;
  // Takes the next character's byte instead of adding to this one, which steps over letters of
  // several bytes and over tags.
  const size_t next = size_t(nearest - m_characters.data()) + 1;
  return next < m_characters.size() ? m_characters[next].byte : int(m_settings.text.size());
}

// ---------------------------------------------------------------- drawing

void TextBlock::Draw(DrawList& list, const Affine& world, Color tint, const Material* material) const {
  const float alpha = tint.a * m_settings.color.a;
  constexpr float kUnseen = 1.0f / 512;  // no letter is made for it
  if (alpha < kUnseen) return;
  // Shadows, outlines and neighbours lie over each other, and would show it.
  if (alpha < 0.999f && m_settings.look &&
      list.BeginFade(alpha, WorldBounds(world, Around(BoundsOf(m_corners), m_bounds)))) {
    // The fade already carries the whole alpha, so the text colour's own share is divided out: at
    // 0.5 the tint's alpha becomes 2. The early return above keeps out a colour alpha of 0. When
    // BeginFade refuses, the layers are drawn see-through one by one.
    AddLetters(list, world, tint.WithAlpha(1 / m_settings.color.a), material);
    return list.EndFade();
  }
  AddLetters(list, world, tint, material);
}

// A text appears whole, once the last of its new letters was made.
void TextBlock::AddLetters(DrawList& list, const Affine& world, Color tint, const Material* material) const {
  std::vector<Rect>& uvs = UvsOfLetters();
  uvs.clear();
  for (const Glyph& glyph : m_glyphs) {
    const bool isSeen = glyph.character < visibleCharacters;
    uvs.push_back(isSeen ? GlyphAtlas::Uv(*glyph.font, glyph.glyph) : Rect{0, 0, 1, 1});
  }
  if (!std::ranges::all_of(uvs, [](const Rect& uv) { return uv.width > 0; })) return;
  const size_t cornersOfAll = m_glyphs.size() * 4;
  // Each full set of corners is one copy, the first lowest: 10 glyphs with 80 corners are drawn
  // from 0 and from 40. An incomplete set at the end is left out, and without glyphs the step
  // would be 0 and the loop endless.
  for (size_t first = 0; cornersOfAll && first + cornersOfAll <= m_corners.size(); first += cornersOfAll) {
    AddLayers(list, world, tint, material, &m_corners[first]);
  }
  for (const Icon& icon : m_icons) {
    if (!icon.sprite || icon.character >= visibleCharacters) continue;
    // The box is meant for the sprite's full bounds, while only the drawn part is painted. If 80
    // of 100 units are drawn, starting at 10, a box 50 wide at x = 200 gets a quad 40 wide at 205.
    const Rect full = icon.sprite->Bounds(), drawn = icon.sprite->DrawnBounds();
    const Vec2 scale{icon.box.width / full.width, icon.box.height / full.height};
    const Rect place{icon.box.x + (drawn.x - full.x) * scale.x, icon.box.y + (drawn.y - full.y) * scale.y,
                     drawn.width * scale.x, drawn.height * scale.y};
    // Icons keep their own colours and follow only the tint's alpha.
    const uint32_t color = Color{1, 1, 1, icon.alpha * tint.a}.Packed();
    Vertex corners[4];
    PlaceQuad(corners, world, place, icon.sprite->DrawnUv(), color);
    list.AddQuads(corners, *icon.sprite->Picture());
  }
}

void TextBlock::AddLayers(DrawList& list, const Affine& world, Color tint, const Material* material,
                          const Vertex* corners) const {
  if (const TextLook* look = m_settings.look.get()) {
    // With both limits reached, a shadow needs 0.15 + 0.15 / 2 = 0.225 of the atlas margin of
    // 0.25, which leaves a little for the smoothed edge.
    const float outline = std::clamp(look->outlineWidth, 0.0f, 0.15f);
    const float softness = std::clamp(look->shadowSoftness, 0.0f, 0.15f);
    const float alpha = tint.a;
    // A shadow neither soft nor shifted would lie wholly beneath the outline or face.
    if (look->shadowColor.a > 0 && (softness > 0 || !(look->shadowOffset == Vec2()))) {
      AddLayer(list, world, material, corners,
               {outline, softness, look->shadowOffset, true,
                look->shadowColor.WithAlpha(look->shadowColor.a * alpha)});
    }
    if (outline > 0 && look->outlineColor.a > 0) {
      AddLayer(list, world, material, corners,
               {outline, 0, {}, true, look->outlineColor.WithAlpha(look->outlineColor.a * alpha), true});
    }
  }
  AddLayer(list, world, material, corners, {0, 0, {}, false, tint});
}

void TextBlock::AddLayer(DrawList& list, const Affine& world, const Material* material,
                         const Vertex* cornersOfAll, const GlyphLayer& layer) const {
  static std::vector<Vertex>& quads = *new std::vector<Vertex>;
  quads.clear();
  // The lower limit keeps the division below from failing when the block is scaled to nothing.
  const float pixelsPerUnit = std::max(list.PixelsPerUnit() * world.up.Length(), 1e-6f);
  for (size_t i = 0; i < m_glyphs.size(); ++i) {
    const Glyph& glyph = m_glyphs[i];
    if (glyph.character >= visibleCharacters) continue;
    const Rect& uv = UvsOfLetters()[i];
    Vertex corners[4];
    std::copy_n(cornersOfAll + i * 4, 4, corners);
    const float reach = layer.reach + corners[0].more.x;
    // Most of the room around a letter stays empty; only what this layer needs is painted.
    const float needed = reach + layer.softness / 2 + 1.5f / (glyph.size * pixelsPerUnit);
    // For reach 0.05, softness 0.1 and a letter 50 pixels high, 0.05 + 0.05 + 0.03 = 0.13 is
    // needed and 0.12 is spare. A picture 1.2 font sizes wide then loses a tenth on each side.
    const float spare = std::max(0.0f, GlyphAtlas::Margin - needed);
    Shrink(corners, spare / glyph.place.x, spare / glyph.place.y);
    const Vec2 offset = layer.offset * glyph.size;
    // An outline at full alpha gives 255 and is painted whole; at 0.9 it gives about 230 and
    // leaves out the face, which would otherwise show it through.
    const bool isHollow = layer.leavesFace && layer.color.a * float(corners[0].color >> 24) < 250;
    for (Vertex& corner : corners) {
      // The offset is added before the world transform, so a shadow turns and scales with the
      // text.
      corner.position = world.Point(corner.position + Vec3(offset));
      // Corners hold uv within the letter's own picture, and the atlas place is applied only here,
      // so settled text survives a rearranged atlas.
      corner.uv = {uv.x + corner.uv.x * uv.width, uv.y + corner.uv.y * uv.height};
      corner.color = layer.hasOwnColor
                         ? layer.color.WithAlpha(layer.color.a * float(corner.color >> 24) / 255).Packed()
                         : Tinted(corner.color, layer.color);
      // The outline has no softness, so a negative second number is free to mark it as hollow.
      corner.more = {reach, isHollow ? -layer.reach : layer.softness};
      quads.push_back(corner);
    }
  }
  list.AddQuads(quads, GlyphAtlas::Picture(), material ? material : &Letters());
}

}  // namespace engine
