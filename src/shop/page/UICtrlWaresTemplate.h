#pragma once
// The place of a ware on the shop's page, as large as its tile. It keeps the room from the start; the tile pops in
// when its turn comes.
#include "shop/page/UICtrlWares.h"

namespace shop {

struct UIViewWaresTemplate : ui::UIViewBase {
  PARTS(engine::RectTransform, root_Rect);  // holds the tile
};

class UICtrlWaresTemplate
    : public ui::UICtrlBase<UICtrlWaresTemplate, UIViewWaresTemplate, ui::Shows<WaresShown>> {
 public:
  void OnShow() override;
  const Ware& Info() const { return m_data.info; }
  bool IsEmpty() const { return !m_tile; }  // its style has no tile
  void SetActive(bool active);              // whether it takes room on the page; the tile waits
  bool IsAvailable() const { return uiview && uiview->GetNode().IsActive(); }
  void ShowOpen();
  void ShowSold() const {
    if (m_tile) m_tile->ShowSold();
  }

 private:
  engine::Ref<UICtrlWaresBase> m_tile;
};

}  // namespace shop
