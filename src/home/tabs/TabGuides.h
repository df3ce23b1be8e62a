#pragma once

namespace home {

class UICtrlTab;

// Points at the tab of a page on which something is new, once home stands still. A tap there leads to it.
void StartTabGuide(UICtrlTab& shell);

}  // namespace home
