/*
 * Enters the piñata's table, windows, activity and stake panel in the program's lists, by static
 * objects that each hand over a function to fill one list.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/pinata/PinataTable.h"
#include "events/pinata/PinataWindows.h"
#include "level/windows/EventPanels.h"
#include "ui/core/WindowList.h"

namespace events {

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

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  // The stake is worked out whenever the panel calls this, so it follows the current streak.
  panels.AddStake(level::SaveDialogTypeEnum::Pinata, [] { return PinataManager::Instance().AtStake(); });
});

}  // namespace events
