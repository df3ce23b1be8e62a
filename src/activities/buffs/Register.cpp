/*
 * Hands the window list the bubble and its item through the callback of a static object.
 */
#include "activities/buffs/UICtrlBuffToast.h"
#include "core/Registration.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBuffToast>();
  windows.AddItem<UICtrlBuffToastItem>();
});

}  // namespace activities
