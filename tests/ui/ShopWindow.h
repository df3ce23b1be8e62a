#pragma once
// A window that nobody has drawn, for tests.
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIList.h"
#include "ui/core/WindowList.h"

namespace tests {

struct PackParts : ui::PartGroup {
  ui::Part<engine::Image> Icon{this, "Icon"};
  ui::Part<ui::SimpleTextMeshPro> Price{this, "Price"};
  ui::Part<ui::GUIButton> BuyBtn{this, "BuyBtn", 10106};
};

struct UIViewShopForTests : ui::UIViewBase {
  ui::Part<ui::GUIButton> BlackBackBtn{this, "BlackBackBtn"}, CloseBtn{this, "CloseBtn"};
  ui::Part<ui::SimpleTextMeshPro> Title_txt{this, "Title_txt", 10096}, Hint_txt{this, "Hint_txt", 20226};
  ui::Parts<PackParts> Packs{this, "Packs", 2};
  ui::Part<ui::UIList> OfferList{this, "OfferList"};
  ui::Part<ui::GUIButton> Play_Btn{this, "Play_Btn"}, MoreBtn{this, "MoreBtn"};
  ui::Part<ui::SimpleTextMeshPro> Play_Text_simple{this, "Play_Text_simple"};
  ui::Number Discount{this, "Discount", 0.5f};
};

class UICtrlShopForTests : public ui::UICtrlBase<UIViewShopForTests> {
 public:
  void InitCtrl() override { UICtrlBase::InitCtrl(), Show(), PlayOpenAnim(); }
  void RegisterEvent() override {
    AddUIClickEvent(uiview->CloseBtn, ui::On<&UICtrlShopForTests::Destroy>(this));
    for (size_t i = 0; i < uiview->Packs.size(); ++i) {
      AddUIClickEvent(uiview->Packs[i]->BuyBtn, [this, i] { bought = int(i); });
    }
  }
  UIViewShopForTests& Parts() { return *uiview; }
  int bought = -1;
};

}  // namespace tests
