#pragma once
// What a wild card shall become: the missing cards, book by book, those of the fullest book first. It can only be left
// with a choice, or when there is nothing to choose.
#include "cards/CardTables.h"
#include "cards/ui/UICtrlCollectCardsCardItem.h"
#include "ui/core/UICtrlBase.h"

namespace cards {

struct UIViewCollectCardsWildCardSelection : ui::UIViewBase {
  BUTTONS(UseBtn, ContinueBtn, LastPageBtn, NextPageBtn);
  IMAGES(WildCard, TitleBg);
  TEXTS(BookTxt, CurrentPageTxt);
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
  void FindBooks();
  void ShowBook(int index);
  void Select(int cardId);
  void Use();
  std::vector<const CollectCardBookTableData*> m_books;
  int m_index = 0, m_selected = 0;
};

}  // namespace cards
