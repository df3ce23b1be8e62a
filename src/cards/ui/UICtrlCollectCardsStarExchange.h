#pragma once
// What doubles buy: three boxes, by their price in stars.
#include "cards/CardTables.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/core/UICtrlBase.h"

namespace cards {

class UIItemStarExchangeBox : public ui::UIItemBase {
 public:
  void InitShow(const CollectCardStarBoxTableData& row);
  std::function<void()> OnExchange;

  PARTS(rewards::PrizeBox, Box);
  BUTTONS(GreenBtn, GrayBtn);
  TEXTS(GreenStarNumTxt, GrayStarNumTxt);

 private:
  void OnCreated() override;
};

struct UIViewCollectCardsStarExchange : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BackBtn);
  TEXTS(CurStarNumTxt);
  LIST_OF(UIItemStarExchangeBox, StarExchangeBoxList);
};

class UICtrlCollectCardsStarExchange
    : public ui::UICtrlBase<UICtrlCollectCardsStarExchange, UIViewCollectCardsStarExchange> {
 public:
  void OnShow() override;

 private:
  void Exchange(const CollectCardStarBoxTableData& row);
};

}  // namespace cards
