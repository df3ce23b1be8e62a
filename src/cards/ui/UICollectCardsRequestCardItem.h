#pragma once
// A row of the windows in which a card is chosen: a book with its prize, how full it is, and those of its cards that
// may be had.
#include "cards/CardTables.h"
#include "cards/ui/UICtrlCollectCardsCardItem.h"
#include "rewards/ui/GUIItemNum.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/core/UICtrlBase.h"

namespace cards {

// What there is to choose from. The window has it, its rows look at it.
struct CardsToChoose {
  struct Book {
    const CollectCardBookTableData* row = nullptr;
    std::vector<int> cards;
  };
  std::vector<Book> books;
  int selected = 0;  // a card; 0: none yet
  std::function<void(int cardId)> onClick;
};

struct UIViewCollectCardsRequestCardItem : ui::UIViewBase {
  IMAGES(TitleBg, BookIcon);
  TEXTS(TitleTxt, ProgressNum);
  NODES(RewardRoot);
  LIST_OF(UICtrlCollectCardsCardItem, Cards);
};
class UICollectCardsRequestCardItem
    : public ui::UICtrlBase<UICollectCardsRequestCardItem, UIViewCollectCardsRequestCardItem,
                            ui::Shows<const CardsToChoose*, ui::GUIInfiniteScrollViewItemBase<>>> {
 public:
  static float HeightFor(const CardsToChoose::Book& book);
  void ShowChosen();

 private:
  void OnRefresh() override;
  void ShowCards(const std::vector<int>& ids);
  bool TakesTaps() const override { return true; }
  engine::Ref<rewards::GUIItemNum> m_reward;
};

}  // namespace cards
