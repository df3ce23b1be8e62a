/*
 * Enters the windows and row items of the boards and of the friends in ui::WindowList, through a
 * callback held by a constant at namespace scope; a further window of theirs gets its line here.
 */
#include "social/boards/UICtrlTabLeaderBoard.h"
#include "social/friends/UICtrlFriendMenu.h"
#include "social/friends/UICtrlFriendsSearch.h"
#include "social/friends/UIItemFriendState.h"
#include "ui/core/WindowList.h"

namespace social {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.AddItem<UIItemFriendState>();
  windows.Add<UICtrlFriendMenu>();
  windows.Add<UICtrlFriendsLine>();
  windows.Add<UICtrlFriendsOwnId>();
  windows.Add<UICtrlFriendsSearch>();
  windows.Add<UICtrlLeaderBoardFriend>();
  windows.Add<UICtrlLeaderBoardPlayersCell>();
  windows.Add<UICtrlLeaderBoardTeamsCell>();
  windows.Add<UICtrlTabLeaderBoard>();
});

}  // namespace social
