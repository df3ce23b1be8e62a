/*
 * Puts the guide's window on the list of windows and its table among those loaded on demand, while
 * static objects are built.
 */
#include "core/Register.h"
#include "config/TableFormat.h"
#include "level/guides/UICtrlNewGuide.h"
#include "ui/core/WindowList.h"

namespace level {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlNewGuide>();
});

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.AddOnDemand("NewbieGuideTable", config::GameTable::NewbieGuideTableAsset);
});

}  // namespace level
