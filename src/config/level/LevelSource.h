#pragma once
// Levels as people write them: a drawing of the board below a few lines of rules.
//
//   // Two colours at once, and a lake in the middle.
//   moves 24
//   colors red green blue yellow
//   target red 20
//   target grass                  // as many as the board holds
//   drop penguin every 3 most 2 total 6 at 1 9
//   drop red blue at 4 5          // these columns bring nothing else
//   difficulty hard
//   wins 60                       // of a hundred ordinary players; tools/balance compares
//   lesson grass                  // begins with its card; the hand shows the move that drawn pieces plan
//
//   board
//     .   .   .   .   .   .
//     .   r   r   b   .   .
//     .   1,  -   -   1,  .
//     .   .#  .   .   |.  .
//
// The drawing ends with an empty line. A cell is written without spaces: a piece or obstacle by its letter
// (BoardLetters.cpp), then what lies under, over or beside it. These have no letter there:
//   .  a piece drawn by lot       _  a cell that starts empty
//   -  no cell                    +  new pieces come in here too; else in the top cell of each column
//   {275}  any block, by its id      {132:green}  a wizard, and its colour; else it is drawn by lot
//
// What drops comes "every" so many moves, "count" pieces each time, "total" in the whole level, "each" in one
// column; at "least" and at "most" so many are on the board; "from" a move "until" so many are left; "at"
// columns.
//
// Cells may lie on belts; these are drawn once more below the board (Belts.h):
//
//   belts
//     .   >   >   .
//
// So are portals, and cells out of which pieces fall another way than down (FallingWays.h):
//
//   portals         falls
//     a   .   .   A     .   >   .   .
//
// So are the ways of ice-cream balls, ivy, mint, cows and saucers ("path ivy") and the cells that belong together
// ("groups ribbons"): CellPaths.h.
//
// What single obstacles need to know stands in lines of data, each a record of one of the level's lists or,
// with a guid before the name, what that cell knows (LevelRecords.h and LevelTiledData.h have the names):
//
//   data RomanColumnList {"Index": 12, "Direction": 4, "TotalCount": 4}
//   data 12 CreamIdx 1
//
// Further lines: "seed 7" plays the same game each time; "stars 100 200 300".
//
// A level may have up to five boards, cleared one after the other. "next" begins another one. Moves, colours
// and the like hold for the whole level; targets and drops that a board doesn't name are those of the one
// before.
//
//   next
//   target cookie 12
//   keep 3                        // the view scrolls on: the lowest 3 rows stay, as this board's top ones
//
//   board
//     .   .   .   .   .   .       // what comes below them
#include <string_view>

#include "config/level/LevelScriptableData.h"

namespace config {

// Throws engine::JsonError with the file and the line.
LevelScriptableData ParseLevel(std::string_view source, std::string_view file = "level");

}  // namespace config
