#include "core/Answers.h"
#include "social/boards/UICtrlTabLeaderBoard.h"
#include "ui/core/WindowList.h"

namespace social {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlLeaderBoardPlayersCell>();
  windows.Add<UICtrlLeaderBoardTeamsCell>();
  windows.Add<UICtrlTabLeaderBoard>();
});

}  // namespace social
