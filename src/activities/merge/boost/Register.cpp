/*
 * Enters the boost's windows, its badge on the home page and its manager in the program's lists.
 */
#include "activities/Activities.h"
#include "activities/merge/boost/MergeBoostManager.h"
#include "activities/merge/boost/UICtrlMergeBoostActivate.h"
#include "activities/merge/boost/UICtrlMergeBoostBadge.h"
#include "home/HomeExtras.h"
#include "ui/core/WindowList.h"

namespace activities {

// Another Register.cpp in this namespace uses the same names; that works because const objects at
// namespace scope are private to their source file.
const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlMergeBoostActivate>();
  windows.Add<UICtrlMergeBoostBadge>();
});

const core::Registration<home::HomeExtras> s_extras([](home::HomeExtras& extras) {
  extras.Add([](engine::Node& page) { UICtrlMergeBoostBadge::OpenChildUI(&page); });
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<MergeBoostManager>();
});

}  // namespace activities
