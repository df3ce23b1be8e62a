/*
 * Adds the notification guide to the window list through a static registration object.
 */
#include "core/Registration.h"
#include "home/permissions/UICtrlNotificationGuide.h"
#include "ui/core/WindowList.h"

namespace home {

const core::Registration<ui::WindowList> s_permissionWindows([](ui::WindowList& windows) {
  windows.Add<UICtrlNotificationGuide>();
});

}  // namespace home
