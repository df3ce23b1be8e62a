#pragma once
// What a wild card shall become. It can only be left with a choice, or when there is nothing to choose.
#include "activities/EventWindow.h"
#include "cards/ui/CardChoice.h"

namespace cards {

struct UIViewCollectCardsWildCardSelection : UIViewCardChoice {
  BUTTONS(ContinueBtn, InfoBtn);
  IMAGES(WildCard);
};

class UICtrlCollectCardsWildCardSelection
    : public ui::UICtrlBase<UICtrlCollectCardsWildCardSelection, UIViewCollectCardsWildCardSelection,
                            CardChoice> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  bool AndroidBackPressed() override { return true; }

 private:
  void FindCards() override;
  std::vector<int> CardsOf(const CollectCardBookTableData& book) const override;
  bool Use(int cardId) override;
  void OnSelected(int cardId) override;
};

// Which cards a silver and a golden one may become.
class UICtrlCollectCardsWildCardInstruction
    : public activities::EventRulesOf<UICtrlCollectCardsWildCardInstruction> {};

}  // namespace cards
