/*
 * Enters the pinata event in three lists: its config table, its windows and its manager. Each
 * file-level registration holds a lambda that fills the list it is given. The icon goes in with
 * both windows and manager.
 */
#include "activities/Activities.h"
#include "activities/pinata/PinataTable.h"
#include "activities/pinata/PinataWindows.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("PinataTable", config::GameTable::PinataTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconPinata>();
  windows.Add<UICtrlPinataMain>();
  windows.Add<UICtrlPinataReward>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<PinataManager, UICtrlIconPinata>();
});

}  // namespace activities
