#pragma once
// Cards between team mates: a request in the chat, and whom a double is given to.
#include "cards/ui/UICtrlCollectCardsCardItem.h"
#include "social/PlayerRow.h"
#include "social/teams/chat/ChatItem.h"
#include "social/teams/TeamRecords.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace cards {

struct UIViewTeamDialogRequireCard : social::ChatBubbleView {
  PARTS(UICtrlCollectCardsCardItem, Card);
  TEXTS(Says_txt);
  BUTTONS(HelpBtn_btn);
};
class UICtrlTeamDialogRequireCard
    : public social::ChatItem<UICtrlTeamDialogRequireCard, UIViewTeamDialogRequireCard> {
 public:
  static bool Shows(const social::M3ChatInfo& message);

 private:
  void RegisterEvent() override;
  void OnMessage(const social::M3ChatInfo& message) override;
};

struct UIViewCollectCardsSendCardItem : ui::UIViewBase {
  PARTS(social::PlayerRow, Row);
  BUTTONS(GiveBtn);
};
class UICollectCardsSendCardItem
    : public ui::UICtrlBase<UICollectCardsSendCardItem, UIViewCollectCardsSendCardItem,
                            ui::GUIInfiniteScrollViewItemBase<>> {
 private:
  void RegisterEvent() override;
  void OnRefresh() override;
  void OnDestroy() override { Destroy(); }
  void OnEnd() override { uiview->Row->Recycle(); }
  bool TakesTaps() const override { return true; }
};

struct UIViewCollectCardsSendCard : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BackBtn);
  PARTS(UICtrlCollectCardsCardItem, Card);
  TEXTS(LimitTxt);
  PARTS(ui::GUIInfiniteScrollView, FriendList);
};
class UICtrlCollectCardsSendCard
    : public ui::UICtrlBase<UICtrlCollectCardsSendCard, UIViewCollectCardsSendCard, ui::Shows<int>> {
 public:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  int CardId() const { return m_data; }
  static std::vector<const social::M3UnionMember*> Mates();  // all but the player

 private:
  void OnSent() { Destroy(); }
};

}  // namespace cards
