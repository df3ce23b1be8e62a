/*
 * Measuring and drawing both hand the current settings to the text block first, with a box centred
 * on the node, then use the node's world transform.
 */
#include "engine/text/TextRenderer.h"

#include "engine/draw/DrawList.h"
#include "engine/scene/Node.h"

namespace engine {

TextBlock& TextRenderer::Block() const {
  m_block.Set(*this, {-size.x / 2, -size.y / 2, size.x, size.y});
  m_block.visibleCharacters = visibleCharacters;
  return m_block;
}

Rect TextRenderer::Bounds() const { return WorldBounds(GetNode().World(), Block().Bounds()); }

void TextRenderer::Draw(DrawList& list) { Block().Draw(list, GetNode().World(), {}, material.get()); }

}  // namespace engine
