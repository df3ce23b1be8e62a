#pragma once
// What the player has just scored for a race, over the board: "+1".
#include <string_view>

namespace activities {

void ShowRacePoints(std::string_view name, int guid, int points);  // a template with the text Number; a cell

}  // namespace activities
