/*
 * Adds the reward table, the gift page and its day cell to the lists of tables and windows,
 * through callbacks given to two namespace-scope objects.
 */
#include "config/TableFormat.h"
#include "core/Registration.h"
#include "events/welcomeback/RewardBackManager.h"
#include "events/welcomeback/UICtrlBackGift.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("RewardBackTable", config::GameTable::RewardBackTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBackGift>();
  windows.AddItem<UIItemBackGiftReward>();
});

}  // namespace events
