#include "core/Register.h"
#include "config/TableFormat.h"
#include "ui/core/UICtrlConfigTable.h"
#include "ui/core/UIList.h"
#include "ui/core/ViewData.h"
#include "ui/core/WindowList.h"

namespace ui {

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<UIList>("UIList");
  ViewData::Register();
  core::Registration<WindowList>::FillAll(WindowList::All());
});

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("UICtrlConfig", config::GameTable::UICtrlConfigTableAsset);
});

}  // namespace ui
