/*
 * Adds the bubble bar to the window list when the registration runs its function.
 */
#include "activities/merge/bubbles/UIItemMergeBubbleBar.h"
#include "core/Registration.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.AddItem<UIItemMergeBubbleBar>();
});

}  // namespace activities
