/*
 * Finds event managers by activity id in the list of all activities, one family at a time.
 */
#include "activities/families/ActivityManagerController.h"

#include "activities/Activities.h"
#include "activities/families/StartAtZoneForPeriodActivityManagerBase.h"
#include "activities/families/TimeSyntaxActivityManagerBase.h"

namespace activities::ActivityManagerController {
namespace {

template <class Family>
Family* Find(int activityId) {
  for (ActivityManagerBase* manager : ActivityList::All().Everything()) {
    auto* found = dynamic_cast<Family*>(manager);
    // The first match wins; a manager of another family is passed over even if its id is the same.
    if (found && found->Def.ActivityID == activityId) return found;
  }
  return nullptr;
}

}  // namespace

ActivityManagerBase* GetActivityManager(int activityId) {
  // This family is asked first, so it takes precedence if both have the id.
  if (auto* event = Find<TimeSyntaxActivityManagerBase>(activityId)) return event;
  return Find<StartAtZoneForPeriodActivityManagerBase>(activityId);
}

bool IsActivityUpcoming(int activityId) {
  // Only this family is asked, so an event of the other one is never upcoming.
  const auto* event = Find<TimeSyntaxActivityManagerBase>(activityId);
  return event && event->IsActivityUpcoming();
}

}  // namespace activities::ActivityManagerController
