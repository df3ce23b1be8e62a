#pragma once
// How long a window stands open, for those that report it.
#include <string>

#include "engine/loop/Time.h"

namespace ui {

class StandingTimeCollector {
 public:
  void Start() { m_start = engine::Time::Real(), m_isRunning = true, m_seconds = 0; }
  void Stop() { m_seconds = StandingSeconds(), m_isRunning = false; }
  float StandingSeconds() const { return m_isRunning ? float(engine::Time::Real() - m_start) : m_seconds; }

 private:
  double m_start = 0;
  float m_seconds = 0;
  bool m_isRunning = false;
};

// A controller that derives from this as well has its time on the screen reported.
class ICollectStandingTimeUI {
 public:
  virtual std::string EventName() const = 0;
  virtual std::string PageFrom() const = 0;  // where it was opened from

 protected:
  ~ICollectStandingTimeUI() = default;
};

}  // namespace ui
