#pragma once
// Who gets a double: friends and members of the team, the one whose name the player looks for. Before it goes he sees
// once more what he gives, and to whom; so he does with a request in the team's chat.
#include "cards/ui/UICtrlCollectCardsCardItem.h"
#include "engine/ui/InputField.h"
#include "social/LeaderboardCells.h"
#include "social/PlayerRow.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/lists/TabGroupController.h"

namespace cards {

std::string GiftsLeftToday();  // "2 of 3 gifts left today"

struct CardReceivers {
  int cardId = 0;
  const std::vector<social::PlayerLeaderboardCellData>* players = nullptr;  // the window has them
};

struct UIViewCollectCardsSendCardItem : ui::UIViewBase {
  PARTS(social::PlayerRow, Row);
  BUTTONS(ClickArea_btn, GiveBtn);
};
class UICollectCardsSendCardItem
    : public ui::UICtrlBase<UICollectCardsSendCardItem, UIViewCollectCardsSendCardItem,
                            ui::Shows<CardReceivers, ui::GUIInfiniteScrollViewItemBase<>>> {
 private:
  const social::PlayerLeaderboardCellData* Player() const;
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
};

struct UIViewCollectCardsSendCard : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BackBtn);
  PARTS(UICtrlCollectCardsCardItem, Card);
  TEXTS(LimitTxt, PlaceHolder, NobodyTxt);
  PARTS(ui::TabGroupController, TabGroup);  // friends, team
  PARTS(engine::InputField, Search);
  PARTS(ui::GUIInfiniteScrollView, FriendList);
};
class UICtrlCollectCardsSendCard
    : public ui::UICtrlBase<UICtrlCollectCardsSendCard, UIViewCollectCardsSendCard, ui::Shows<int>> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnSent() { Destroy(); }
  void OnTab(int tab);
  void OnTyped(std::string) { ShowPlayers(); }
  void ShowPlayers();
  std::vector<social::PlayerLeaderboardCellData> m_players;
};

// ---------------------------------------------------------------- once more, before it goes

struct CardGift {
  int cardId = 0;
  social::SocialPlayer receiver;
  bool isFriend = false;
  std::function<void()> give;
};
struct UIViewCollectCardsSendCardConfirm : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, CloseBgBtn);
  BUTTONS(ContinueBtn);
  PARTS(UICtrlCollectCardsCardItem, Card);
  NODES(HeadRoot);
  TEXTS(SendCardDesc);
};
class UICtrlCollectCardsSendCardConfirm
    : public ui::UICtrlBase<UICtrlCollectCardsSendCardConfirm, UIViewCollectCardsSendCardConfirm,
                            ui::Shows<CardGift>> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnAnswer() { Destroy(); }
  bool m_isUnderWay = false;
  engine::Ref<home::UIItemCommonHead> m_head;
};

}  // namespace cards
