/*
 * Adds the one-hit-win instruction window and the table that IsWhitelistLevel asks for levels up
 * to 7000 to the lists the game keeps of them.
 */
#include "core/Register.h"
#include "config/TableFormat.h"
#include "level/onehit/OneHitWinData.h"
#include "level/onehit/UICtrlOneHitWinInstruction.h"
#include "ui/core/WindowList.h"

namespace level {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlOneHitWinInstruction>();
});

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("OneHitWinLevelTable", config::GameTable::OneHitWinLevelTableAsset);
});

}  // namespace level
