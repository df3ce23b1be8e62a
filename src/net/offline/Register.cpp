/*
 * Puts the pop-up about a missing connection on the list of windows.
 */
#include "core/Registration.h"
#include "net/offline/UICtrlConnectionLost.h"
#include "ui/core/WindowList.h"

namespace net {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlConnectionLost>();
});

}  // namespace net
