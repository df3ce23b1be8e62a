#pragma once
// What analytics is told about the windows of a level. A parameter's value follows from its name: those of
// the level and the player are known here, for the others their owner is asked.
//
//   ReportLevel("Add5steps_First_Show", {"game_current_level", "level_difficulty"});
//   ReportLevel("add5steps_success", names, {{"addsteps_type", "coin"}});      // said by the caller
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/ServiceBase.h"

namespace level {

class ReportValues : public core::ServiceBase<ReportValues> {
 public:
  virtual std::string Value(std::string_view /*parameter*/) { return {}; }
  // What the owner of a parameter says, or what holds while there is none.
  static std::string ValueOr(std::string_view parameter, std::string_view otherwise) {
    std::string value = Current().Value(parameter);
    return value.empty() ? std::string(otherwise) : value;
  }
};

int CompletionRate();  // of the level's targets, in percent

void ReportLevel(std::string_view event, const std::vector<std::string_view>& parameters,
                 const std::map<std::string_view, std::string>& said = {});

}  // namespace level
