/*
 * Shows a toast with the race's title when a round ends during a level that is not yet won.
 */
#include "activities/race/RoundIsOver.h"

#include "app/AppStateManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "level/LevelManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace activities {

using config::GameTable::GetStr;

void SayRoundIsOver(int title) {
  constexpr int kIsOver = 914708;
  const bool isInLevel = app::AppStateManager::Instance().CurrentStateType() == app::ENState::enGamePlay;
  // The level's state is asked for only in the game play state; anywhere else the first test
  // already returns.
  if (!isInLevel || level::LevelManager::Instance().State == board::CurLevelState::Win) return;
  ui::UICtrlCommonToast::OpenUI(engine::FormatText(GetStr(kIsOver), GetStr(title)));
}

}  // namespace activities
