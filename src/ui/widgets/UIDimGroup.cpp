/*
 * Changes the look of pictures and texts and gives it back later, from what was saved when it
 * changed. SetDim replaces colours; SetGray uses an effect, other sprites and another look of
 * letters. Both act only when the state really changes.
 */
#include "ui/widgets/UIDimGroup.h"

#include "core/effects/GrayEffect.h"

namespace ui {

void UIDimGroup::SetDim(bool isDimmed) {
  // A second dimming would otherwise save DimColor as the original colour.
  if (std::exchange(m_isDimmed, isDimmed) == isDimmed) return;
  if (!isDimmed) {
    for (const Original& original : std::exchange(m_originals, {})) {
      if (original.graphic) original.graphic->color = original.color;
    }
    return;
  }
  const auto dim = [this](engine::Graphic* graphic) {
    if (!graphic) return;
    m_originals.push_back({graphic, graphic->color});
    graphic->color = DimColor;
  };
  for (const auto& image : m_images) dim(image.Get());
  for (const auto& text : m_texts) dim(text.Get());
  for (const auto& root : m_rootNodes) {
    if (!root) continue;
    // Hidden children are included too, judging by the flag that Head in UIItemSelfInfo.cpp also
    // passes.
    for (auto* image : root->AllInChildren<engine::Image>(true)) dim(image);
    for (auto* text : root->AllInChildren<SimpleTextMeshPro>(true)) dim(text);
  }
}

void UIGrayGroup::SetGray(bool isGray) {
  if (std::exchange(m_isGray, isGray) == isGray) return;
  for (const auto& image : m_images) {
    if (!image) continue;
    auto& effect = *image->GetNode().GetOrAdd<core::GrayEffect>();
    effect.IsGray = true;
    // The effect stays on the node and is only switched on and off.
    effect.SetEnabled(isGray);
  }
  // Saved sprites share the index of their entry, so entries that are skipped keep an empty place.
  m_originalSprites.resize(m_spriteSwapImages.size());
  for (size_t i = 0; i < m_spriteSwapImages.size(); ++i) {
    const auto& [target, graySprite] = m_spriteSwapImages[i];
    if (!target || !graySprite) continue;
    if (isGray) m_originalSprites[i] = *target->sprite;
    target->sprite = isGray ? graySprite : m_originalSprites[i];
  }
  m_originalLooks.resize(m_texts.size());
  for (size_t i = 0; i < m_texts.size(); ++i) {
    SimpleTextMeshPro* text = m_texts[i].Get();
    if (!text) continue;
    if (isGray) {
      m_originalLooks[i] = *text->look;
      text->SetMaterial(GRAY_TEXT_MATERIAL);
    } else {
      text->look = m_originalLooks[i];
    }
  }
}

}  // namespace ui
