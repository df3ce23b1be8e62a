#pragma once
// Hears what is reported, in place of those it is meant for, for as long as it lives: a test.
//
//   struct : analytics::ReportListener {
//     void OnReport(std::string_view event, const analytics::Parameters&) override { told += event; }
//     std::string told;
//   } reports;
#include "analytics/Report.h"

namespace analytics {

class ReportListener {
 public:
  ReportListener() : m_before(std::exchange(s_current, this)) {}
  virtual ~ReportListener() { s_current = m_before; }
  ReportListener(const ReportListener&) = delete;
  ReportListener& operator=(const ReportListener&) = delete;
  static ReportListener* Current() { return s_current; }

  virtual void OnReport(std::string_view /*event*/, const Parameters&) {}
  virtual void OnReportToTests(std::string_view /*event*/, double /*value*/) {}
  virtual void OnReportToAttribution(std::string_view /*event*/) {}

 private:
  ReportListener* m_before;
  static inline ReportListener* s_current = nullptr;
};

}  // namespace analytics
