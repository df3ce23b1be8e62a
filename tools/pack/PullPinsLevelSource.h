#pragma once
// Levels of pins as people write them (content/pins/1021.txt): a drawing, and what is wanted.
//
//   // Gold must reach the silver before any of it falls into the chest.
//   wants gold 60                  // or water, fire: so many of a hundred that there are have to arrive; or less is lost
//   wins 12                        // the shortest order of pulling that wins; tools/pins finds it
//   loses 21
//   ##########
//   ##ggg#####
//   ##111#####
//   ##   #####
//   ##sss##ww#
//   ##222##33#
//   #\      /#
//   ##\    /##
//   ###UUUU###
//   ##########
//
//   # earth  \ / slopes  w water  g s coins of gold and silver  k f coals, cold and burning  i ice  U what is to be filled
//   1 to 9 a pin as long as it is drawn, lying or upright   A to C one that slides back again, a to c one that is open at first
//   x a hole
//
//   Without a U, silver has to turn gold, or coals have to burn, wherever they are.
//
//   locks 1 2                      // pin 1 holds pin 2 fast until it is out
//   ground 2                       // 0 to 3: sand, clay, stone, soil
//   hand 1                         // points at this pin, when the player hesitates
//
// All is lost once too much has arrived in a wrong state, and when nothing more can happen.
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

namespace minigames {

struct PullPinsLevel {
  std::vector<std::string> rows;
  std::string wants;  // "gold", "water" or "fire"
  int share = 60;
  std::string wins, loses;
  std::vector<std::pair<char, char>> locks;  // the first holds the second
  char hand = 0;
  int ground = 0;
};

// Throws engine::JsonError with the file and the line.
PullPinsLevel ParsePullPinsLevel(std::string_view source, std::string_view file = "level");
// What the game makes of it.
engine::Json TemplateOf(const PullPinsLevel& level, const std::string& name);

}  // namespace minigames
