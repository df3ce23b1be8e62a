#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "core/Registration.h"
#include "events/levelstreak/LevelStreakConfigTable.h"
#include "events/levelstreak/LevelStreakManager.h"
#include "events/levelstreak/LevelStreakPages.h"
#include "level/windows/ItemPanel.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("LevelStreakConfigTable", config::GameTable::LevelStreakConfigTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlLevelFirstWin>();
  windows.Add<UICtrlLevelMaxStreak>();
  windows.AddItem<UIItemLevelStreak>();
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::StreakBadge, [](level::PopPositionType position, engine::Node& place) {
    using enum UIItemLevelStreak::SourceType;
    auto badge = UIItemLevelStreak::IsDue() ? level::ItemPanel<UIItemLevelStreak>::Open(place) : nullptr;
    if (badge)
      badge->Root()->Get<UIItemLevelStreak>()->Setup(position == level::PopPositionType::Win ? Victory
                                                                                             : MenuPlay);
    return badge;
  });
  panels.AddStake(level::SaveDialogTypeEnum::LevelStreak, &LevelStreakManager::AtStake);
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<LevelStreakManager>();
});

}  // namespace events
