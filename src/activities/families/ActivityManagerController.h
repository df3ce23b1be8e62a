#pragma once
// Finds the older events and offers. Their ids overlap, so each family has its own.
// TimeActivityControllerManager runs them, like all others.
#include "activities/ActivityManagerBase.h"

namespace activities::ActivityManagerController {

// The event of this id, or else the offer; null when there is neither.
ActivityManagerBase* GetActivityManager(int activityId);
bool IsActivityUpcoming(int activityId);  // an event that is closed, and will open again

}  // namespace activities::ActivityManagerController
