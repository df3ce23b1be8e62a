#pragma once
// What the player scores for a race with his moves, and how it is seen over the board: "+1".
#include <string_view>

namespace activities {

bool DoMovesScore();  // not those of the bonus after a win, and not in the levels of a house

void ShowRacePoints(std::string_view name, int guid, int points);  // a template with the text Number; a cell

}  // namespace activities
