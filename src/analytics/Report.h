#pragma once
// What the player does, told to those who learn from it. A report that fails is no affair of the caller's, who may
// have taken the player's coins just before.
//
//   analytics::Report("Booster_Gain", {{"booster_from", "shop"}});
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace analytics {

using Parameters = std::vector<std::pair<std::string, std::string>>;

void Report(std::string_view event, const Parameters& parameters = {});  // how the game is played
void ReportToTests(std::string_view event, double value);                // to the experiments
void ReportToAttribution(std::string_view event);  // to the one that knows the campaigns

}  // namespace analytics
