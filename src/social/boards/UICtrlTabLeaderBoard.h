#pragma once
// The page of home with the boards: players and teams, of the world or of the region, and the player's friends. His own
// row is green, and stays at the edge of the list while it lies beyond. When he has climbed, he sees it pass the others.
#include "home/HomePages.h"
#include "social/boards/EventBoard.h"
#include "social/boards/LeaderBoardManager.h"
#include "social/PlayerRow.h"
#include "ui/widgets/lists/RankedList.h"
#include "ui/widgets/lists/TabGroupController.h"

namespace social {

class UICtrlFriendsSearch;

// A board as it is shown. The server may send newer rows at any time.
struct BoardRows {
  std::vector<PlayerLeaderboardCellData> players;
  std::vector<TeamsLeaderboardCellData> teams;
  int own = -1;  // his own row, or that of his team; below 0: not on it
  int Count() const { return int(players.size() + teams.size()); }
};

struct BoardShown {
  LeaderboardType type = LeaderboardType::enPlayerGlobal;
  const BoardRows* rows = nullptr;  // the page has them
};

struct UIViewLeaderBoardPlayersCell : ui::UIViewBase {
  PARTS(PlayerRow, Row);
  BUTTONS(ResponseArea_btn);
};
class UICtrlLeaderBoardPlayersCell
    : public ui::UICtrlBase<UICtrlLeaderBoardPlayersCell, UIViewLeaderBoardPlayersCell,
                            ui::Shows<BoardShown, ui::RankedRow>> {
 public:
  void RefreshWithOldIndex(int oldIndex) override;

 private:
  void RegisterEvent() override;
  bool TakesTaps() const override { return true; }
  const PlayerLeaderboardCellData* Player() const;
  void OnRefresh() override;
};

struct UIViewLeaderBoardTeamsCell : ui::UIViewBase {
  NODES(OtherGround, SelfGround, Gold);
  IMAGES(Rank_img, Badge_img);
  TEXTS(Rank_txt, TeamName_txt, MembersProgress_txt, Level_txt);
  BUTTONS(ResponseArea_btn);
};
class UICtrlLeaderBoardTeamsCell
    : public ui::UICtrlBase<UICtrlLeaderBoardTeamsCell, UIViewLeaderBoardTeamsCell,
                            ui::Shows<BoardShown, ui::GUIInfiniteScrollViewItemBase<>>> {
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
  const TeamsLeaderboardCellData* Team() const;
};

struct UIViewTabLeaderBoard : ui::UIViewBase {
  PARTS(engine::RectTransform, Column);
  PARTS(ui::TabGroupController, TabGroupCtrl, SwitchMono);  // who; of the world or of the region
  PARTS(ui::TabGroupController, FriendSwitch);              // those he has, or where to find some
  TEXTS(Local_txt, LocalSelected_txt, SeasonTime_txt);
  LIST_OF(ui::RankedList, Lists);  // by their LeaderboardType
  NODES(WaitSymbol_obj, Nobody_obj);
  NODES(Own, OwnGround, SignInBar);
  PARTS(PlayerRow, OwnRow);  // while he isn't among the others
  NODES(EmptyFriend_obj, FriendsSearch, FriendRedPointObj, AddRedPointObj);
  LIST_OF(engine::RectTransform, EventBoards);  // where each event shows its own
  BUTTONS(FindFriendsBtn);
  BUTTONS(SignInBtn);  // where friends may be, too
};
class UICtrlTabLeaderBoard
    : public ui::UICtrlBase<UICtrlTabLeaderBoard, UIViewTabLeaderBoard, home::TabPage> {
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnJump2Page() override;
  void OnLeavePage() override;
  void ScreenAdapter(const home::PageRoom& room) override;
  bool TakesTaps() const override { return true; }
  LeaderboardType Shown() const;
  bool IsOnEvent() const;
  void Tick() override;
  void OnTab(int) { Refresh(); }
  void ShowEventTabs();
  void TrySwitchToTab(EventTab event);
  void ShowWantedEvent();
  void ShowEvent();
  void OnAnswer(LeaderboardType type);
  void OnFriends();
  void Refresh();
  void AskForRows();
  bool IsFindingFriends() const;
  void ShowFriendSigns();
  void ShowSignIn();
  void ShowRows(LeaderboardType type, bool atOwn = false);
  void ShowOwnRow(bool isShown, int listed);
  void Report(LeaderboardType type) const;
  void Climb(LeaderboardType type);
  std::array<BoardRows, 5> m_rows;  // by their LeaderboardType
  bool m_areRowsOld = false;        // newer ones came while his own climbed
  std::array<engine::Ref<ui::IUICtrlBase>, size_t(EventTab::Count)> m_eventBoards;
  engine::Ref<UICtrlFriendsSearch> m_friendsSearch;  // once the player has looked for some
  EventTab m_wantedEvent = EventTab::Count;          // none
  bool m_isHere = false;
  float m_toRetry = 0;
};

}  // namespace social
