#pragma once
// The player chooses one of his missing cards: a row for each book, the fullest first.
#include "cards/ui/UICollectCardsRequestCardItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace cards {

struct UIViewCardChoice : ui::UIViewBase {
  BUTTONS(UseBtn);
  NODES(CardContent, NoCardTipsRoot);  // one of them
  PARTS(ui::GUIInfiniteScrollView, Books);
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
  engine::Node* FirstCard() const;

 private:
  UIViewCardChoice& Parts() const { return static_cast<UIViewCardChoice&>(*View()); }
  void Select(int cardId);
  void OnSeasonChanged();
  CardsToChoose m_choice;
};

}  // namespace cards
