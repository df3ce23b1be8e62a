/*
 * Registers the survey window with the list of windows.
 */
#include "core/Registration.h"
#include "home/survey/UICtrlUserSurvey.h"
#include "ui/core/WindowList.h"

namespace home {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlUserSurvey>();
});

}  // namespace home
