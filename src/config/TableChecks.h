#pragma once
// Mistakes that several tables make together, or that only their feature sees. It says in the Register.cpp of its folder
// how they are found, and tools/pack refuses such content:
//
//   const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
//     checks.Add({"TimeActivityControllerTable", "TimeActivityOpenConfigTable"}, &FindTimetableMistakes);
//   });
#include <string>
#include <vector>

#include "core/Registration.h"

namespace config {

class TableChecks {
 public:
  struct Check {
    std::vector<std::string> tables;     // loaded before; the first is named with each mistake
    std::vector<std::string> (*find)();  // a line for each
  };
  void Add(std::vector<std::string> tables, std::vector<std::string> (*find)()) {
    all.push_back({std::move(tables), find});
  }
  std::vector<Check> all;
};

}  // namespace config
