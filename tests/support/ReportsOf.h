#pragma once
// What one report has told, each time:
//
//   tests::ReportsOf ends("game_end");
//   ...
//   EXPECT_EQ(ends.told.at(0).at("game_remain_step"), "8");
#include <map>

#include "analytics/ReportListener.h"

namespace tests {

struct ReportsOf : analytics::ReportListener {
  explicit ReportsOf(std::string_view event) : event(event) {}
  void OnReport(std::string_view name, const analytics::Parameters& parameters) override {
    if (name == event) told.emplace_back(parameters.begin(), parameters.end());
  }
  std::string_view event;
  std::vector<std::map<std::string, std::string>> told;
};

}  // namespace tests
