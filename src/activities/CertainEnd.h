#pragma once
// A phone whose date is ahead ends no event: what was won would be settled too early, and the event stay closed for the
// rest of its true time. So one that runs waits until the server has told the time. For who is never online, three starts
// on different days after its end will do.
#include "activities/ActivityRecord.h"

namespace activities {

// `longestRun`: seconds from its opening after which it is over in any case.
bool IsEndCertain(const ActivityRecord& record, double longestRun);
// Where the event goes next, or that it runs on.
OutActivityStateInfo UnlessUncertain(OutActivityStateInfo next, const ActivityRecord& record,
                                     double longestRun);

}  // namespace activities
