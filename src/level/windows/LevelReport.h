#pragma once
// What analytics is told about the windows of a level. A parameter's value follows from its name: those of
// the level and the player are known here, the others are rows of ReportRows.h.
//
//   ReportLevel("Add5steps_First_Show", {"game_current_level", "level_difficulty"});
//   ReportLevel("add5steps_success", names, {{"addsteps_type", "coin"}});      // said by the caller
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace level {

int CompletionRate();  // of the level's targets, in percent

void ReportLevel(std::string_view event, const std::vector<std::string_view>& parameters,
                 const std::map<std::string_view, std::string>& said = {});

}  // namespace level
