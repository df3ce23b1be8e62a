/*
 * Makes the list and tab components known by name, so that layout data can ask for them with a
 * string.
 */
#include "core/Register.h"
#include "ui/widgets/lists/FlowLayout.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/lists/GUIInfiniteScrollViewCompanions.h"
#include "ui/widgets/lists/GUIRankAnimBehaviour.h"
#include "ui/widgets/lists/GUIScrollRect.h"
#include "ui/widgets/lists/HeldRowTray.h"
#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/lists/RankedList.h"
#include "ui/widgets/lists/TabGroupController.h"
#include "ui/widgets/lists/TabSliderSwitch.h"

namespace ui {

// The constructor takes the lambda during static initialization, so nothing here has to be called
// by hand. Being const at namespace scope, the object has internal linkage, and other files can
// have an s_components of their own.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  // The string is the key: whoever changes it has to change the layouts that use it.
  components.Add<FlowLayout>("FlowLayout");
  components.Add<GUIInfiniteScrollMoveAniHelper>("GUIInfiniteScrollMoveAniHelper");
  components.Add<GUIInfiniteScrollView>("GUIInfiniteScrollView");
  components.Add<GUIInfiniteScrollViewExtraButton>("GUIInfiniteScrollViewExtraButton");
  components.Add<GUIInfiniteScrollViewItemAnim>("GUIInfiniteScrollViewItemAnim");
  components.Add<GUIRankAnimBehaviour>("GUIRankAnimBehaviour");
  components.Add<GUIScrollRect>("GUIScrollRect");
  components.Add<HeldRowTray>("HeldRowTray");
  components.Add<PageView>("PageView");
  components.Add<RankedList>("RankedList");
  components.Add<TabGroupController>("TabGroupController");
  components.Add<TabItemComponent>("TabItemComponent");
  components.Add<TabSliderSwitch>("TabSliderSwitch");
});

}  // namespace ui
