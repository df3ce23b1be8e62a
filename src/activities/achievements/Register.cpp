/*
 * Adds the config tables, windows and manager of the achievements to the program's lists, through
 * callbacks held by static objects.
 */
#include "activities/achievements/AchievementWindows.h"
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("AchievementTable", config::GameTable::AchievementTableAsset);
  tables.Add("AchievementPointRewardTable", config::GameTable::AchievementPointRewardTableAsset);
});

// The player's own wall and somebody else's share WallOfCups but are separate window classes, so
// each has its entry. The point bar is a part within a window and goes in through AddItem.
const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlAchievementInfo>();
  windows.Add<UICtrlAchievementInstruction>();
  windows.Add<UICtrlAchievementOpen>();
  windows.Add<UICtrlAchievementPopTips>();
  windows.Add<UICtrlAchievementUpgradePop>();
  windows.Add<UICtrlPlayerAchievementInfo>();
  windows.AddItem<UIItemAchievementPointBar>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<AchievementManager>();
});

}  // namespace activities
