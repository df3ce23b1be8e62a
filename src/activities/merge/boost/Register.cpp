#include "activities/Activities.h"
#include "activities/merge/boost/MergeBoostManager.h"
#include "activities/merge/boost/UICtrlMergeBoostActivate.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlMergeBoostActivate>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<MergeBoostManager>();
});

}  // namespace activities
