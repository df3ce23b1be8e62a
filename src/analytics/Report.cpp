/*
 * Sends each report down one of three ways: to the game's own statistics, the experiments or the
 * attribution service. A living ReportListener takes it instead, and then neither the name check
 * nor the real receiver is reached. All of it runs inside Guarded, so that an error in a report
 * doesn't break off the caller's work.
 */
#include "analytics/Report.h"

#include "analytics/AppsflyerEvent.h"
#include "analytics/ReportListener.h"
#include "analytics/reports/BuryingPointMgr.h"
#include "core/names/KnownNames.h"
#include "engine/base/Guard.h"
#include "experiments/VXEventMgr.h"

namespace analytics {

void Report(std::string_view event, const Parameters& parameters) {
  engine::Guarded(event, [&] {
    if (ReportListener* listener = ReportListener::Current()) return listener->OnReport(event, parameters);
    core::KnownNames::CheckReport(event);
    // The names of parameters are checked too, their values aren't.
    for (const auto& [name, value] : parameters) core::KnownNames::CheckReport(name);
    BuryingPointMgr::Instance().add(event, parameters);
  });
}

void ReportToTests(std::string_view event, double value) {
  engine::Guarded(event, [&] {
    if (ReportListener* listener = ReportListener::Current()) return listener->OnReportToTests(event, value);
    experiments::VXEventMgr::Instance().Tell(event, value);
  });
}

void ReportToAttribution(std::string_view event) {
  engine::Guarded(event, [&] {
    if (ReportListener* listener = ReportListener::Current()) return listener->OnReportToAttribution(event);
    AppsflyerEvent::LogEvent(event);
  });
}

}  // namespace analytics
