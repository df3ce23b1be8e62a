#pragma once
// What the attribution service is told, of those who agree.
#include "analytics/OutsideServices.h"

namespace analytics::AppsflyerEvent {

// Nothing of players counted twice.
void LogEvent(std::string_view name, const Attribution::Values& values = {});
// What somebody paid.
void LogEvent_(std::string_view name, const Attribution::Values& values);

}  // namespace analytics::AppsflyerEvent
