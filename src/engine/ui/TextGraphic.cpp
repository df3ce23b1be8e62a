/*
 * Lays a text out in its rectangle only when somebody needs it, and draws it. Changes merely mark
 * the block as unsettled; Block, which Draw goes through, sets it anew if it is marked or its box
 * has changed, then lets the mesh effects alter the corners. Preferred sizes are measured and kept
 * apart from this, for one width at a time.
 */
#include "engine/ui/TextGraphic.h"

#include "engine/draw/DrawList.h"

#include <algorithm>
#include <utility>

namespace engine {

TextSettings TextGraphic::Settings() const {
  return {.text = ShownText(),
          .font = font,
          .look = look,
          .color = color,
          .fontSize = fontSize,
          .autoSize = autoSize,
          .minFontSize = minFontSize,
          .maxFontSize = maxFontSize,
          .align = align,
          .verticalAlign = verticalAlign,
          .wrap = wrap,
          .overflow = overflow,
          .lineSpacing = lineSpacing,
          .letterSpacing = letterSpacing,
          .richText = richText};
}

void TextGraphic::SetDirty() {
  m_isSettled = false;
  m_block.Reset();
  Graphic::SetDirty();
}

void TextGraphic::SetEffectsDirty() {
  // The layout stays settled: only the effects run again, from the plain corners.
  m_areEffectsDirty = true;
  Graphic::SetDirty();
}

void TextGraphic::OnPropertyChanged(Effect effect) {
  // No width asked for in SizesAlong matches -1, so the next PreferredSize measures again.
  if (effect == Effect::Layout) m_preferredWidth = -1;
  Graphic::OnPropertyChanged(effect);
}

Vec2 TextGraphic::PreferredSize(float width) {
  if (m_preferredWidth != width) {
    m_preferred = TextBlock::PreferredSize(Settings(), width);
    m_preferredWidth = width;
  }
  return m_preferred;
}

TextBlock& TextGraphic::Block() {
  const Rect& box = Rectangle().LocalRect();
  // A plain field that announces no change, so it is handed over at each call.
  m_block.visibleCharacters = visibleCharacters;
  if (!m_isSettled || m_block.Box() != box) {
    m_isSettled = m_areEffectsDirty = true;
    m_block.Set(Settings(), box);
    // These belong to the former layout; ApplyEffects would otherwise put the old letters back.
    m_plainCorners.clear();
  }
  if (std::exchange(m_areEffectsDirty, false)) ApplyEffects();
  return m_block;
}

// They see the letters as one mesh of four corners each. They may move and colour these, and lay copies of
// all letters below them.
void TextGraphic::ApplyEffects() {
  // Starts from the unaltered corners, else what an effect moves would add up from run to run.
  if (!m_plainCorners.empty()) m_block.Corners() = m_plainCorners;
  for (Component* component : GetNode().AllComponents()) {
    auto* effect = dynamic_cast<MeshEffect*>(component);
    if (!effect || !effect->IsRunning()) continue;
    if (m_plainCorners.empty()) m_plainCorners = m_block.Corners();
    GraphicMesh mesh;
    mesh.vertices = m_block.Corners();
    effect->ModifyMesh(mesh);
    // Only whole copies of the letters are taken: from 32 plain corners, 64 pass and 40 are
    // dropped. The check for empty keeps the remainder from dividing by zero.
    if (!m_plainCorners.empty() && mesh.vertices.size() % m_plainCorners.size() == 0) {
      m_block.Corners() = std::move(mesh.vertices);
    }
  }
}

void TextGraphic::Draw(DrawList& list, float alpha) {
  Block().Draw(list, GetNode().World(), tint.WithAlpha(tint.a * alpha), material.get());
}

// Letters may stand over their box. While the text is out of view, a guess spares settling it.
Rect TextGraphic::DrawnRect() {
  const Rect& box = Rectangle().LocalRect();
  const float over = fontSize;
  if (m_isSettled && m_block.Box() == box) {
    const Rect lines = Around(m_block.Bounds(), box);
    return {lines.x - over, lines.y - over, lines.width + 2 * over, lines.height + 2 * over};
  }
  // Without wrapping, 20 bytes at size 50 are guessed as 700 wide; a box of 300 then grows by 400
  // on either side, whatever the alignment. Tags count as well.
  const float wide = wrap ? over : std::max(over, fontSize * 0.7f * float(text->size()) - box.width);
  return {box.x - wide, box.y - over, box.width + 2 * wide, box.height + 2 * over};
}

LayoutSizes TextGraphic::SizesAlong(int axis) {
  if (axis == 0) return {-1, PreferredSize().x, -1};
  // The height of wrapped text follows from the width the rectangle has now, so the width must be
  // laid out first.
  return {-1, PreferredSize(wrap ? Rectangle().LocalRect().width : 0).y, -1};
}

}  // namespace engine
