#pragma once
// Takes what waits on the phone to its server: of players who have agreed, while the phone is online. What fails is
// tried again, later and later, and for three months at most. Who hasn't been asked keeps it for a week, who refuses keeps
// nothing.
#include <string>

#include "analytics/reports/WaitingRows.h"
#include "engine/loop/Task.h"

namespace analytics {

class Outbox {
 public:
  explicit Outbox(Waiting& waiting) : m_waiting(waiting) {}
  virtual ~Outbox() = default;
  engine::Task<> KeepSending(engine::CancelToken run);
  static bool MaySend();  // now

  // Seconds between two requests; each failure doubles it, up to five minutes.
  static inline double Pause = 1;

 protected:
  enum class Sent { Nothing, Some, All };
  virtual engine::Task<Sent> SendSome(engine::CancelToken run) = 0;
  virtual std::string Address() const = 0;  // empty: there is no server

 private:
  Waiting& m_waiting;
};

}  // namespace analytics
