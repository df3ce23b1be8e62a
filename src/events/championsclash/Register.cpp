/*
 * Enters the event in the game's lists: its tables, its windows and items, its panel in levels,
 * and the manager with its icon. Each list gets a constant of its own whose lambda fills it, and
 * nothing else here refers to these constants. As constants at namespace scope they are local to
 * this file, so other files can use the same names.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "events/championsclash/ChampionsClashWindows.h"
#include "events/championsclash/UICtrlChampionsClashGameBanner.h"
#include "events/championsclash/UICtrlChampionsClashMain.h"
#include "level/windows/EventPanels.h"
#include "level/windows/WindowPanel.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  // Each text key repeats the name of its table, so the two have to be changed together.
  tables.Add("ChampionsClashRobotAbility", ChampionsClashRobotAbility);
  tables.Add("ChampionsClashRobotEscort", ChampionsClashRobotEscort);
  tables.Add("ChampionsClashRobotGlobal", ChampionsClashRobotGlobal);
  tables.Add("ChampionsClashRobotLevelAttr", ChampionsClashRobotLevelAttr);
  tables.Add("ChampionsClashRobotLevelEffect", ChampionsClashRobotLevelEffect);
  tables.Add("ChampionsClashRobotOpponent", ChampionsClashRobotOpponent);
  tables.Add("ChampionsClashRobotRoundStrategy", ChampionsClashRobotRoundStrategy);
  tables.Add("ChampionsClashRobotTier", ChampionsClashRobotTier);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlChampionsClashFinalReward>();
  windows.Add<UICtrlChampionsClashGameBanner>();
  windows.Add<UICtrlChampionsClashInstruction>();
  windows.Add<UICtrlChampionsClashMain>();
  windows.Add<UICtrlChampionsClashMatch>();
  windows.Add<UICtrlChampionsClashStageSettle>();
  windows.Add<UICtrlChampionsClashStart>();
  windows.Add<UICtrlIconChampionsClash>();
  // These two aren't windows of their own: they are placed under a node of a window that is open,
  // hence the separate call.
  windows.AddItem<UIItemChampionsClashPlayer>();
  windows.AddItem<UIItemChampionsClashScore>();
});

const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.Add(level::EventPanelKind::ChampionsClash, [](level::PopPositionType, engine::Node& place) {
    // Asked each time a panel is wanted and not at registration, so the answer follows the event.
    // Null means there is no banner in this level.
    const bool isOpen = ChampionsClashActivityManager::Instance().IsActivityOpen();
    return isOpen ? level::WindowPanel<UICtrlChampionsClashGameBanner>::Open(place) : nullptr;
  });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<ChampionsClashActivityManager, UICtrlIconChampionsClash>();
});

}  // namespace events
