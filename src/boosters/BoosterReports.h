#pragma once
// What the reports of a level tell of boosters: "booster_tnt_number" is how many the player has,
// "booster_tnt_use" how many were used in this level, "booster_use" whether any was; "booster_unlimited_rockets_number"
// for how many seconds they are free. Empty for any other parameter.
#include <string>
#include <string_view>

namespace boosters {
std::string ReportValue(std::string_view parameter);
}
