/*
 * Puts the opening movie's window on the window list through a registration constant.
 */
#include "app/movie/UICtrlOpeningMovie.h"
#include "core/Registration.h"
#include "ui/core/WindowList.h"

namespace app {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlOpeningMovie>();
});

}  // namespace app
