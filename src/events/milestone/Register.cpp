/*
 * Enters the milestone track's table, windows, banner and activity into the game's lists, each by
 * a static Registration whose function fills the list it is given.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "core/Registration.h"
#include "events/milestone/MilestoneBanner.h"
#include "events/milestone/MilestoneTable.h"
#include "events/milestone/MilestoneWindows.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("MilestoneTable", config::GameTable::MilestoneTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffBannerMilestone>();
  windows.Add<UICtrlIconMilestone>();
  windows.Add<UICtrlMilestoneMain>();
  windows.Add<UICtrlMilestoneReward>();
});

const core::Registration<home::ActBannerList> s_banners([](home::ActBannerList& banners) {
  // The position is ignored: the banner may show wherever it is asked for, as long as the track is
  // open. That is asked at each call, so it disappears once the last prize is claimed.
  banners.Add<UICtrlBuffBannerMilestone>(
      {.Type = home::ActBannerType::Milestone,
       .IsShown = [](level::PopPositionType) { return MilestoneManager::Instance().IsOpen(); }});
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<MilestoneManager, UICtrlIconMilestone>();
});

}  // namespace events
