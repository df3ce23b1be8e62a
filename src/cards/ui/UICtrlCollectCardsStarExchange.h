#pragma once
// What doubles buy: three boxes, by their price in stars. It also comes by itself as an album ends, with the boxes that
// the stars can still buy.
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
  TEXTS(Title, CurStarNumTxt, Says);
  LIST_OF(UIItemStarExchangeBox, StarExchangeBoxList);
  NODES(Purse);
  NODES(Album);  // in their place when the stars buy nothing more
};

struct StarExchangeData {
  std::string lastWords = {};  // of the album that ends
};

class UICtrlCollectCardsStarExchange
    : public ui::UICtrlBase<UICtrlCollectCardsStarExchange, UIViewCollectCardsStarExchange,
                            ui::Shows<StarExchangeData>> {
 public:
  void OnShow() override;
  void OnClickClose() override;
  bool IsLast() const { return !m_data.lastWords.empty(); }

 private:
  void Exchange(const CollectCardStarBoxTableData& row);
};

}  // namespace cards
