/*
 * Builds a small shop window for the tests: the view names its parts, and the controller wires
 * their buttons in RegisterEvent. A click on a buy button leaves its pack's number in bought,
 * where a test can read it, and the button for more answers through onMore.
 */
#pragma once
// A window of the tests' own.
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIList.h"
#include "ui/core/WindowList.h"

namespace tests {

struct PackParts : ui::PartGroup {
  IMAGES(Icon);
  TEXTS(PriceText);
  BUTTONS(BuyBtn);
};

struct UIViewShopForTests : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBackBtn, CloseBtn);
  TEXTS(HeadTxt, Hint_txt);
  LIST_OF(PackParts, Packs);
  PARTS(ui::UIList, OfferList);
  BUTTONS(Play_Btn, MoreBtn);
  TEXTS(Play_Text_simple, SoldOutText);
  NODES(SoldOut_obj);
  NUMBER(Discount, 0.5f);
};

struct ShopDataForTests {
  int firstPack = 0;
};

class UICtrlShopForTests
    : public ui::UICtrlBase<UICtrlShopForTests, UIViewShopForTests, ui::Shows<ShopDataForTests>> {
 public:
  void RegisterEvent() override {
    for (size_t i = 0; i < uiview->Packs.size(); ++i) {
      // m_data is read at the click, not here: with a firstPack of 10, the button at i = 2 stores
      // 12.
      AddUIClickEvent(uiview->Packs[i]->BuyBtn, [this, i] { bought = m_data.firstPack + int(i); });
    }
    AddUIClickEvent(uiview->MoreBtn, [this] { Answer(onMore); });
  }
  // Stays -1 until a buy button is clicked.
  int bought = -1;
  std::function<void()> onMore;
};

}  // namespace tests
