#pragma once
// What the reports of a level tell of events, boosters and others: a row for each parameter, by whoever knows
// it, in the Register.cpp of its folder:
//
//   const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
//     rows.Add("super_card_state", [] { return ActivitySuperCardBuffMgr::Instance().GetSuperCardState(); });
//   });
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/Registration.h"

namespace level {

class ReportRows {
 public:
  using Tell = std::string (*)();
  // Where several folders know one, that of the lowest order which isn't empty is told.
  void Add(std::string_view parameter, Tell tell, int order = 0) {
    m_rows[parameter].emplace(order, Row{tell, false});
  }
  // Joined to what those of a lower order have told.
  void AddPart(std::string_view parameter, Tell tell, int order) {
    m_rows[parameter].emplace(order, Row{tell, true});
  }
  // Parameters whose names follow a rule; empty for all others.
  void AddFamily(std::string (*tell)(std::string_view parameter)) { m_families.push_back(tell); }

  static const ReportRows& All();  // everybody's
  std::string Value(std::string_view parameter) const;
  // What holds while its owner says nothing.
  std::string ValueOr(std::string_view parameter, std::string_view otherwise) const;

 private:
  struct Row {
    Tell tell = nullptr;
    bool isPart = false;
  };
  std::map<std::string_view, std::multimap<int, Row>> m_rows;
  std::vector<std::string (*)(std::string_view)> m_families;
};

}  // namespace level
