#pragma once
// Takes the waiting reports to the server, 20 at a time, and deletes them once it has them. What goes wrong is
// tried again, later and later; the server knows each report by its id.
#include <string>
#include <string_view>
#include <vector>

#include "analytics/reports/ESTableData.h"
#include "engine/base/Json.h"
#include "engine/loop/Task.h"

namespace analytics {

class ESSQLiteDB;

class EventUpload {
 public:
  static engine::Task<> Run(ESSQLiteDB& waiting, engine::CancelToken run);
  static inline double Pause =
      1;  // seconds between two requests; each failure doubles it, up to five minutes

  static constexpr char Comma = '\x1f';                    // for one within a parameter
  static bool IsForbidReport(std::string_view eventName);  // too many, and told elsewhere

  // What the server gets: the facts that are true now, and the reports. Empty when none of them is worth sending.
  static std::string Body(const std::vector<ESTableData>& reports, const engine::Json& facts);
};

}  // namespace analytics
