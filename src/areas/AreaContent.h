#pragma once
// The pictures of the areas, where they come while the game runs: those of the current area, the next and the last one
// are fetched ahead, and those of areas finished before it leave the phone.
#include <string>

namespace areas::AreaContent {

std::string GroupOf(int areasId);
std::string CardsOf(int areasId);  // its pictures in the list of areas: small, so all of them are fetched
bool IsCurrentHere();              // else its download starts
void OnAreaCame(int areasId);
void OnAreaDone();  // the next one should be here by now

}  // namespace areas::AreaContent
