#pragma once
// What previews ask of the timetable: TimeActivityControllerManager, and ActivityManagerController for the
// older events. An event goes by its ActivityID.
#include <string>
#include <vector>

#include "core/ServiceBase.h"

namespace home {

class UpcomingEvents : public core::ServiceBase<UpcomingEvents> {
 public:
  virtual bool IsUpcoming(int /*activity*/) { return false; }  // closed, and its next round is known
  virtual double SecondsToOpening(int /*activity*/) { return 0; }
  virtual std::string ThemeId(int /*activity*/) { return {}; }         // of its next round
  virtual std::vector<int> Excluding(int /*activity*/) { return {}; }  // the events that can't run beside it
};

}  // namespace home
