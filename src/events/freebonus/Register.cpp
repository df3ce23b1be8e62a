/*
 * Makes the free present known to the game: its page, its icon, and its manager paired with that
 * icon among the activities.
 */
#include "activities/Activities.h"
#include "events/freebonus/FreeRewardManager.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlFreeReward>();
  windows.Add<UICtrlIconFreeReward>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<FreeRewardManager, UICtrlIconFreeReward>();
});

}  // namespace events
