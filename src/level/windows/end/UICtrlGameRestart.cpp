/*
 * Reports a stuck board and starts the level anew when the player taps the only button.
 */
#include "level/windows/end/UICtrlGameRestart.h"

#include "analytics/Report.h"
#include "app/LevelEntry.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"

namespace level {

void UICtrlGameRestart::RegisterEvent() {
  AddUIClickEvent(uiview->RestartBtn, [this] { OnClickRestart(); });
}

// The board goes when the screen has closed over it.
void UICtrlGameRestart::OnClickRestart() {
  const player::User& user = player::User::Instance();
  // The level number and both stuck counts are read before the restart is announced, so the report
  // tells of the board that is being left.
  analytics::Report("Game_Restart",
                    {{"game_current_level", std::to_string(LevelManager::Instance().OpenLevel)},
                     {"stuck_times_currentlevel", std::to_string(user.CurLevelGameStuckTimes.Get())},
                     {"stuck_times_lifetime", std::to_string(user.TotalGameStuckTimes.Get())}});
  // Nothing after this line uses the window's members, so the restart doesn't depend on the window
  // still being there.
  Destroy();
  core::EventDispatcher::Notify(event::GameRestart);
  app::RetryLevel();
}

}  // namespace level
