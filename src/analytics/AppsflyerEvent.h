#pragma once
// What the attribution service is told.
#include "analytics/OutsideServices.h"

namespace analytics::AppsflyerEvent {

void LogEvent(std::string_view name,
              const Attribution::Values& values = {});                     // nothing of players counted twice
void LogEvent_(std::string_view name, const Attribution::Values& values);  // what somebody paid

}  // namespace analytics::AppsflyerEvent
