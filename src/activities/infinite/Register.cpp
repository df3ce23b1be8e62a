/*
 * Registers the three tables of the infinite levels and their windows, so that each can be found
 * through its list.
 */
#include "activities/infinite/InfiniteLevelTables.h"
#include "activities/infinite/InfiniteLevelWindows.h"
#include "config/TableFormat.h"
#include "core/Registration.h"
#include "ui/core/WindowList.h"

namespace activities {

// A const at namespace scope belongs to its own source file, so the festivals can have an s_tables
// in the same namespace.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("InfiniteLevelProgressRewardTable", InfiniteLevelProgressRewardTableAsset);
  tables.Add("InfiniteLevelContestRewardTable", InfiniteLevelContestRewardTableAsset);
  tables.Add("InfiniteLevelDefaultLevelTable", InfiniteLevelDefaultLevelTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlInfiniteLevelAnim>();
  windows.Add<UICtrlInfiniteLevelBegin>();
  windows.Add<UICtrlInfiniteLevelContest>();
  // Not a window of its own: the contest's slider opens one for each place.
  windows.Add<UICtrlInfiniteLevelContestItem>();
  windows.Add<UICtrlInfiniteLevelUpgrade>();
});

}  // namespace activities
