#pragma once
// A card for which somebody asks the team: the request in the chat, and what the player asks for himself.
#include "cards/ui/CardChoice.h"
#include "social/teams/chat/ChatItem.h"

namespace cards {

struct UIViewTeamDialogRequireCard : social::ChatBubbleView {
  PARTS(UICtrlCollectCardsCardItem, Card);
  TEXTS(Says_txt);
  BUTTONS(HelpBtn_btn, GraySendBtn);  // the latter says why not
  TEXTS(GiftsLeft_txt);
  NODES(Clock);  // in their place, while the player's own wish stands
  TEXTS(Clock_txt);
};
class UICtrlTeamDialogRequireCard
    : public social::ChatItem<UICtrlTeamDialogRequireCard, UIViewTeamDialogRequireCard> {
 public:
  static bool Shows(const social::M3ChatInfo& message);

 private:
  void RegisterEvent() override;
  void OnMessage(const social::M3ChatInfo& message) override;
  void OnSecond() override;
  static void TellWhyNot(int cardId);

  int64_t m_until = 0;  // the wish stands
};

// Which card the player asks the team for.
struct UIViewCollectCardsRequestCard : UIViewCardChoice {
  CLOSE_BUTTONS(CloseBtn, BackBtn);
};
class UICtrlCollectCardsRequestCard
    : public ui::UICtrlBase<UICtrlCollectCardsRequestCard, UIViewCollectCardsRequestCard, CardChoice> {
  void OnShow() override;
  std::vector<int> CardsOf(const CollectCardBookTableData& book) const override;
  bool Use(int cardId) override;
};

bool CanAskTeamForCard();  // today
void AskTeamForCard();     // opens that window; who can't is told why

}  // namespace cards
