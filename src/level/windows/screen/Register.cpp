/*
 * Enters the windows of this folder in the window list, and UICtrlGameStateHandle in the component
 * list, through two constants that are set up with the program's other globals.
 */
#include "core/Register.h"
#include "level/windows/screen/UICtrlGame.h"
#include "level/windows/screen/UICtrlGameLite.h"
#include "level/windows/screen/UICtrlGameStateHandle.h"
#include "level/windows/screen/UICtrlSettings.h"
#include "level/windows/screen/UICtrlTarget.h"
#include "ui/core/WindowList.h"

namespace level {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlGame>();
  windows.Add<UICtrlGameLite>();
  windows.Add<UICtrlSettings>();
  windows.Add<UICtrlTarget>();
});

// The component is entered under a string, so renaming the class alone leaves that name as it was.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<UICtrlGameStateHandle>("UICtrlGameStateHandle");
});

}  // namespace level
