/*
 * Registers the settings window of home with the list of windows.
 */
#include "core/Registration.h"
#include "home/settings/UICtrlTabSetting.h"
#include "ui/core/WindowList.h"

namespace home {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlTabSetting>();
});

}  // namespace home
