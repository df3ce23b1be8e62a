/*
 * Enters the Dragon Nest event into the program's shared lists: its config tables, windows, chat
 * kind, boss component, activity and collect-stake panel. Each entry is a constant at namespace
 * scope whose constructor is given a callback for one list type, so nothing here is called by
 * name. No entry reads what another has added.
 */
#include "core/Register.h"
#include "activities/Activities.h"
#include "activities/CollectStake.h"
#include "config/TableFormat.h"
#include "events/nest/DragonNestBoss.h"
#include "events/nest/DragonNestWindows.h"
#include "events/nest/UICtrlDragonNestInvite.h"
#include "events/nest/UICtrlDragonNestMain.h"
#include "events/nest/UICtrlDragonNestWheel.h"
#include "events/nest/UICtrlTeamDialogDragonInvite.h"
#include "ui/core/WindowList.h"

namespace events {

// The string is the name a table is listed under, beside the asset object that code can also read
// directly, as the wheel does with the two slot weight tables.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("DragonNestBossTable", config::GameTable::DragonNestBossTableAsset);
  tables.Add("DragonNestBoxRewardTable", config::GameTable::DragonNestBoxRewardTableAsset);
  tables.Add("DragonNestWheelSlotWeightTable", config::GameTable::DragonNestWheelSlotWeightTableAsset);
  tables.Add("DragonNestWheelStrikeSlotWeightTable",
             config::GameTable::DragonNestWheelStrikeSlotWeightTableAsset);
  tables.Add("DragonNestRobotConfigTable", config::GameTable::DragonNestRobotConfigTableAsset);
  tables.Add("NewDragonNestRobotConfigTable", config::GameTable::NewDragonNestRobotConfigTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlDragonNestAnimation>();
  windows.Add<UICtrlDragonNestInstruction>();
  windows.Add<UICtrlDragonNestInvite>();
  windows.Add<UICtrlDragonNestMain>();
  windows.Add<UICtrlDragonNestStart>();
  windows.Add<UICtrlDragonNestWheel>();
  windows.Add<UICtrlIconDragonNest>();
  windows.Add<UICtrlTeamDialogDragonInvite>();
  windows.Add<UIDragonNestInviteItem>();
});

// The team invitation stands in the window list above and here as well, because it is also a kind
// of chat entry.
const core::Registration<social::ChatKinds> s_chat([](social::ChatKinds& kinds) {
  kinds.Add<UICtrlTeamDialogDragonInvite>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<DragonNestBoss>("DragonNestBoss");
});

// Manager and icon are added as a pair; the icon needs its place in the window list, too.
const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<DragonNestMgr, UICtrlIconDragonNest>();
});

const core::Registration<level::EventPanelList> s_panels(
    &activities::AddCollectStake<DragonNestMgr, level::SaveDialogTypeEnum::DragonNest>);

}  // namespace events
