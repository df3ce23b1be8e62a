#include "activities/CertainEnd.h"

#include "player/StartDays.h"
#include "player/User.h"

namespace activities {

bool IsEndCertain(const ActivityRecord& record, double longestRun) {
  if (player::User::Instance().AppTimeIsValid) return true;
  const auto days = player::StartDays::LastThree();
  return !days.empty() && days.front() > record.OpenTime().AddSeconds(longestRun);
}

OutActivityStateInfo UnlessUncertain(OutActivityStateInfo next, const ActivityRecord& record,
                                     double longestRun) {
  const bool ends = record.State() == ActivityState::ON && next.State != ActivityState::ON;
  return ends && !IsEndCertain(record, longestRun) ? OutActivityStateInfo{ActivityState::ON} : next;
}

}  // namespace activities
