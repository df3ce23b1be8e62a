/*
 * Makes the endless levels known to the rest of the game: their tables, windows, background
 * component, activity and collect panel. Each constant hands its registration a function that
 * fills the list it is given. Being const at namespace scope, these names stay private to this
 * source file, so the one-hit-win registrations can use s_tables and s_windows in the same
 * namespace without a clash.
 */
#include "core/Register.h"
#include "activities/Activities.h"
#include "activities/CollectStake.h"
#include "config/TableFormat.h"
#include "level/infinite/InfiniteLevelBg.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/infinite/InfiniteLevelWindows.h"
#include "ui/core/WindowList.h"

namespace level {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("InfiniteLevelProgressRewardTable", InfiniteLevelProgressRewardTableAsset);
  tables.Add("InfiniteLevelContestRewardTable", InfiniteLevelContestRewardTableAsset);
  tables.Add("InfiniteLevelDefaultLevelTable", InfiniteLevelDefaultLevelTableAsset);
  tables.Add("InfiniteLevelOpenLevelTable", InfiniteLevelOpenLevelTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlInfiniteLevelAnim>();
  windows.Add<UICtrlInfiniteLevelBegin>();
  windows.Add<UICtrlInfiniteLevelContest>();
  windows.Add<UICtrlInfiniteLevelContestItem>();
  windows.Add<UICtrlInfiniteLevelInstruction>();
  windows.Add<UICtrlInfiniteLevelReward>();
  windows.Add<UICtrlInfiniteLevelRewardItem>();
  windows.Add<UICtrlInfiniteLevelSave>();
  windows.Add<UICtrlInfiniteLevelSettle>();
  windows.Add<UICtrlInfiniteLevelUpgrade>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<InfiniteLevelBg>("InfiniteLevelBg");
});

const core::Registration<activities::ActivityList> s_activities([](activities::ActivityList& list) {
  list.Add<InfiniteLevelsManager>();
});

// No lambda here: the function template itself is handed over, filled in with the manager and its
// save dialog type, so its signature must fit what a registration of EventPanelList takes.
const core::Registration<EventPanelList> s_panels(
    &activities::AddCollectStake<InfiniteLevelsManager, SaveDialogTypeEnum::InfiniteLevel>);

}  // namespace level
