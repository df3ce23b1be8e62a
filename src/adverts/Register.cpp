/*
 * Hands the registries of tables, windows and components one callback each through static objects,
 * so that this folder's device table, waiting window and reward component are added without any
 * function here being called by name.
 */
#include "core/Register.h"
#include "adverts/CommonADRewardChange.h"
#include "adverts/DeviceInfoTable.h"
#include "adverts/UICtrlADState.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"

namespace adverts {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("DeviceInfoTable", config::GameTable::DeviceInfoTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlADState>();
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<CommonADRewardChange>("CommonADRewardChange");
});

}  // namespace adverts
