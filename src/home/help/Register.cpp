/*
 * Adds the help windows, and the four list cells that UICtrlUserFeedback creates, to the
 * WindowList, through a callback given to a Registration object at namespace level.
 */
#include "core/Registration.h"
#include "home/help/UICtrlTermsAndPrivacy.h"
#include "home/help/UICtrlUserFeedback.h"
#include "home/help/UICtrlUserSurvey.h"
#include "ui/core/WindowList.h"

namespace home {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlHelpMessage>();
  windows.Add<UICtrlHelpPicture>();
  windows.Add<UICtrlHelpRow>();
  windows.Add<UICtrlHelpText>();
  windows.Add<UICtrlTermsAndPrivacy>();
  windows.Add<UICtrlUserFeedback>();
  windows.Add<UICtrlUserSurvey>();
});

}  // namespace home
