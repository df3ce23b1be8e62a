#pragma once
// Knock ball levels as people write them (content/knockball/100001.txt): a drawing of what stands on each table.
//
//   // A shop front: knock out a leg and the roof comes down.
//   balls 8
//   wins 75                       // of a hundred ordinary players; tools/knock compares
//
//   panel 0 0                     // to the right of the middle, and further away
//         j   j
//     = = = = = = =
//     b   b   b   b
//
//   panel 2 1 height 1.6 yaw 20 turn 30 slide 1.5 0.8 lift 0.5 -0.4
//     o o
//
//   obstacle 0 -3 height 4 board 2 angle 45 pivot 0.5 turn 90 slide 1 1    // it hangs from above
//
// Things, in every second column:
//   b crate   r box   s stone   o barrel   q stone ball   j k l m jars: purple, red, blue, yellow
//   = beam of wood, - of stone: as long as they stand beside each other, 2 to 7 and 2 or 3
//   I pillar: as high as they stand above each other, 2 or 3
//
// What slides or rises goes so far to both sides, at so many metres a second; below 0 it begins to the left, or down.
#include <string_view>

#include "events/knockball/game/KnockBallLevelData.h"

namespace events {

struct KnockBallLevelSource {
  KnockBallLevelData level;
  int wins = 75;
};
// Throws engine::JsonError with the file and the line.
KnockBallLevelSource ParseKnockBallLevel(std::string_view source, std::string_view file = "level");

}  // namespace events
