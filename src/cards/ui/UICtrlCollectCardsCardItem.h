#pragma once
// A card of the album: as the player has it, as a gap, or face down in a pack. Its ground is that of its book.
//
//   PARTS(UICtrlCollectCardsCardItem, Card);          // { "use": "UICtrlCollectCardsCardItem", "name": "Card" }
//   uiview->Card->InitData(12);
//   co_await uiview->Card->TurnOver(Alive());
#include "engine/loop/Task.h"
#include "engine/ui/Image.h"
#include "home/profile/UIItemName.h"
#include "ui/core/UIItemBase.h"

namespace home {
class UIItemCommonHead;
}
namespace social {
struct SocialPlayer;
}

namespace cards {

class UICtrlCollectCardsCardItem : public ui::UIItemBase {
 public:
  void InitData(int cardId);            // a gap when the player hasn't got it
  void InitSimpleCardData(int cardId);  // as if it were there, without doubles and signs
  void RefreshCardNumber();
  void ShowAsNew();                                   // though the album has another one by now
  void ShowGiver(const social::SocialPlayer& giver);  // below it
  void Recycle(float delay = 0) override;
  void TurnDown();
  engine::Task<> TurnOver(engine::CancelToken shown);
  void BecomeStar();
  int CardId() const { return m_cardId; }
  bool IsRepeatCard() const { return m_isRepeatCard; }
  std::function<void(int cardId)> OnClickCard;  // without one, a tap shows it large

  NODES(Front, Back);
  IMAGES(Ground, Frame, Rare, CardIcon);
  TEXTS(CardNameTxt, RepeatCardNumberTxt);
  PARTS(home::UIItemName, GiverName);
  NODES(NumberRootGo, NewCardGo, Shine, Chosen, Star, Giver, GiverHeadRoot);
  LIST_OF(engine::Image, Stars);
  BUTTONS(CardBtn);

 private:
  void OnCreated() override;
  void ShowCard(bool isHeld);
  int m_cardId = 0;
  std::vector<engine::Node*> m_sticksOut;  // of the front, while it lies below
  bool m_isRepeatCard = false;
  engine::Ref<home::UIItemCommonHead> m_giverHead;
};

}  // namespace cards
