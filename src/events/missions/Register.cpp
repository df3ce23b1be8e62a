/*
 * Enters the mission events into the lists of components, windows and activities. Each
 * registration is a constant at namespace scope that hands over a function to fill its list.
 */
#include "core/Register.h"
#include "activities/Activities.h"
#include "events/missions/UICtrlMissionControlMain.h"
#include "events/missions/UICtrlMissionPursuitMain.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<MissionStateHandle>("MissionStateHandle");
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconMissionControl>();
  windows.Add<UICtrlIconMissionPursuit>();
  windows.Add<UICtrlMissionControlInstruction>();
  windows.Add<UICtrlMissionControlMain>();
  windows.Add<UICtrlMissionControlToast>();
  windows.Add<UICtrlMissionPursuitInstruction>();
  windows.Add<UICtrlMissionPursuitMain>();
  windows.Add<UICtrlMissionPursuitToast>();
  // Parts that sit inside a window go in through AddItem, the windows themselves through Add.
  windows.AddItem<UIItemMission>();
  windows.AddItem<UIItemMissionPrize>();
  windows.AddItem<UIItemMissionStage>();
});

// Pairs each manager with the window of its icon, which is also in the window list above.
const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<MissionControlActivityManager, UICtrlIconMissionControl>();
  activities.Add<MissionPursuitActivityManager, UICtrlIconMissionPursuit>();
});

}  // namespace events
