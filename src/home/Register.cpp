#include "home/UICtrlLevelMap.h"
#include "ui/core/WindowList.h"

namespace home {

void RegisterWindows(ui::WindowList& windows) { windows.Add<UICtrlLevelMap>(); }

}  // namespace home
