#pragma once
// A window that nobody has drawn, for tests.
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIList.h"
#include "ui/core/WindowList.h"

namespace tests {

struct PackParts : ui::PartGroup {
  IMAGES(Icon);
  TEXTS(PriceText);
  BUTTON(BuyBtn, 10106);
};

struct UIViewShopForTests : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBackBtn, CloseBtn);
  TEXT(HeadTxt, 10096);
  TEXT(Hint_txt, 20226);
  LIST_OF(PackParts, Packs, 2);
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
      AddUIClickEvent(uiview->Packs[i]->BuyBtn, [this, i] { bought = m_data.firstPack + int(i); });
    }
    AddUIClickEvent(uiview->MoreBtn, [this] { Answer(onMore); });
  }
  int bought = -1;
  std::function<void()> onMore;
};

}  // namespace tests
