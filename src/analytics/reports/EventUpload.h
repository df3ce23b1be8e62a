#pragma once
// Sends the reports, 20 at a time. The server knows each by its id, so one that comes twice counts once.
#include <string>
#include <string_view>
#include <vector>

#include "analytics/reports/ESSQLiteDB.h"
#include "analytics/reports/Outbox.h"
#include "engine/base/Json.h"

namespace analytics {

class EventUpload : public Outbox {
 public:
  explicit EventUpload(ESSQLiteDB& waiting) : Outbox(waiting), m_waiting(waiting) {}

  static constexpr char Comma = '\x1f';                    // for one within a parameter
  static bool IsForbidReport(std::string_view eventName);  // too many, and told elsewhere

  // What the server gets: the facts that are true now, and the reports. Empty when none of them is worth sending.
  static std::string Body(const std::vector<ESTableData>& reports, const engine::Json& facts);

 private:
  engine::Task<Sent> SendSome(engine::CancelToken run) override;
  std::string Address() const override;

  ESSQLiteDB& m_waiting;
};

}  // namespace analytics
