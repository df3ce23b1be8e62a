#pragma once
// What a wild card shall become: the missing cards, those of the fullest book first. It can only be left with a choice,
// or when there is nothing to choose.
#include "cards/CardTables.h"
#include "cards/ui/UICtrlCollectCardsCardItem.h"
#include "ui/core/UICtrlBase.h"

namespace cards {

struct UIViewCollectCardsWildCardSelection : ui::UIViewBase {
  BUTTONS(UseBtn, ContinueBtn, LastPageBtn, NextPageBtn);
  IMAGES(WildCard);
  TEXTS(CurrentPageTxt);
  NODES(CardContent, NoCardTipsRoot);
  LIST_OF(UICtrlCollectCardsCardItem, Cards, 9);
};

class UICtrlCollectCardsWildCardSelection
    : public ui::UICtrlBase<UICtrlCollectCardsWildCardSelection, UIViewCollectCardsWildCardSelection> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  bool AndroidBackPressed() override { return true; }

 private:
  void FindCards();
  void ShowPage(int page);
  void Select(int cardId);
  void Use();
  std::vector<int> m_ids;
  int m_page = 0, m_selected = 0;
};

}  // namespace cards
