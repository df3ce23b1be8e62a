#pragma once
// The game doesn't use this yet: events build on activities/BaseTimeActivityManager.h.
// A countdown to a moment that is given as digits, for activities that a server opens and closes.
#include <string>

namespace activities {

class BasicActivityManager {
 public:
  virtual ~BasicActivityManager() = default;
  virtual void OnActivityOpen(std::string closeTime);  // "202612241800"
  void Tick();                                         // in every step
  const std::string& RemainTimeUIString() const { return m_remainTime; }

 protected:
  virtual void OnActivityClose() {}  // the time is up
  virtual void OnRefreshRemainTimeUIString() {}

 private:
  std::string m_closeTime, m_remainTime;
  float m_timeRefreshInterval = 0;  // seconds to the next change of the text
  bool m_isRunning = false;
};

}  // namespace activities
