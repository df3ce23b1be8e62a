#pragma once
// The player chooses one of his missing cards: those of the fullest book first, nine on a page.
#include "cards/CardTables.h"
#include "cards/ui/UICtrlCollectCardsCardItem.h"
#include "ui/core/UICtrlBase.h"

namespace cards {

struct UIViewCardChoice : ui::UIViewBase {
  BUTTONS(UseBtn, LastPageBtn, NextPageBtn);
  TEXTS(CurrentPageTxt);
  NODES(CardContent, NoCardTipsRoot);  // one of them
  LIST_OF(UICtrlCollectCardsCardItem, Cards);
};

class CardChoice : public ui::IUICtrlBase {
 public:
  void RegisterEvent() override;
  void OnShow() override;

 protected:
  virtual std::vector<int> CardsOf(const CollectCardBookTableData& book) const = 0;  // that may be chosen
  virtual bool Use(int cardId) = 0;  // false: it can't be had any more
  virtual void OnSelected(int) {}
  virtual void FindCards();  // again, when the album changes

 private:
  UIViewCardChoice& Parts() const { return static_cast<UIViewCardChoice&>(*View()); }
  void ShowPage(int page);
  void Select(int cardId);
  std::vector<int> m_ids;
  int m_page = 0, m_selected = 0;
};

}  // namespace cards
