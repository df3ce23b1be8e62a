#pragma once
// The pictures of the areas, where they come while the game runs: those of the current area, the next and the last one
// are fetched ahead.
#include <string>

namespace areas::AreaContent {

inline constexpr int FirstArea = 1;  // came with the game, and stands in for one that is still on its way

std::string GroupOf(int areasId);
bool IsCurrentHere();  // else its download starts
void OnAreaCame(int areasId);
void OnAreaDone();  // the next one should be here by now

}  // namespace areas::AreaContent
