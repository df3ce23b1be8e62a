/*
 * Enters this directory's windows, list items and tables in the program's lists. Two constants at
 * namespace scope do it, each built from a lambda that works only on the list it is handed.
 * Nothing here has to be called by name: the constants are set up with the program's other static
 * objects, in the order written within this source file, but in no fixed order towards those of
 * others.
 */
#include "core/Register.h"
#include "config/TableFormat.h"
#include "level/windows/end/AddFiveRewards.h"
#include "level/windows/end/AddMovesManager.h"
#include "level/windows/end/SaveDialogTable.h"
#include "level/windows/end/UICtrlAddFive.h"
#include "level/windows/end/UICtrlGameComplete.h"
#include "level/windows/end/UICtrlGameCompleteFly.h"
#include "level/windows/end/UICtrlGameFailed.h"
#include "level/windows/end/UICtrlGameRestart.h"
#include "level/windows/end/UICtrlHalfWayQuit.h"
#include "level/windows/end/UICtrlLevelPass.h"
#include "level/windows/end/UICtrlOutOfMove.h"
#include "level/windows/end/UICtrlSaveDialog.h"
#include "level/windows/end/UICtrlSkipComplete.h"
#include "ui/core/WindowList.h"

namespace level {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlAddFive>();
  windows.Add<UICtrlAddFiveRewardsGroup>();
  windows.Add<UICtrlAddFiveRewardsVerticalGroup>();
  windows.Add<UICtrlGameComplete>();
  windows.Add<UICtrlGameCompleteFly>();
  windows.Add<UICtrlGameFailed>();
  windows.Add<UICtrlGameRestart>();
  windows.Add<UICtrlHalfWayQuit>();
  windows.Add<UICtrlLevelPass>();
  windows.Add<UICtrlOutOfMove>();
  windows.Add<UICtrlSaveDialog>();
  windows.Add<UICtrlSaveDialogAbyssalQuest>();
  windows.Add<UICtrlSaveDialogOneHitWin>();
  windows.Add<UICtrlSaveDialogOneShot>();
  windows.Add<UICtrlSaveDialogSuperCard>();
  windows.Add<UICtrlSkipComplete>();
  windows.AddItem<AddFiveRewardItem>();
  windows.AddItem<SaveDialogCommonAsset>();
});

// SaveDialogTableAsset is an inline variable, so the object named here is the same one that
// SaveDialogManager reads.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("AddMovesTable", config::GameTable::AddMovesTableAsset);
  tables.Add("SaveDialogTable", config::GameTable::SaveDialogTableAsset);
});

}  // namespace level
