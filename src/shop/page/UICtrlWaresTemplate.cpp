/*
 * Opens a ware's tile under root_Rect and takes the tile's size plus a margin, so that the page
 * has its room before ShowOpen reveals the tile.
 */
#include "shop/page/UICtrlWaresTemplate.h"

#include "shop/page/StoreWares.h"

namespace shop {

void UICtrlWaresTemplate::OnShow() {
  constexpr float HEIGHT_OFFSET = 24;
  engine::Node& root = uiview->root_Rect->GetNode();
  m_tile = StoreWares::Open(&root, m_data);
  if (!m_tile) return;
  const engine::Vec2 board = m_tile->BoardSize();
  engine::RectTransform::Ensure(uiview->GetNode()).SetSize({board.x, board.y + HEIGHT_OFFSET});
}

void UICtrlWaresTemplate::SetActive(bool active) {
  uiview->GetNode().SetActive(active);
  // Hidden at every call, whatever the argument, so ShowOpen has to come after SetActive.
  uiview->root_Rect.SetActive(false);
}

void UICtrlWaresTemplate::ShowOpen() {
  uiview->root_Rect.SetActive(true);
  if (m_tile) m_tile->PlayOpenAni();
}

}  // namespace shop
