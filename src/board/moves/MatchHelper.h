#pragma once
// Does the piece of a cell stand in a match, which pieces does it take, and which special piece does it make?
//
//   a line of 3               nothing                a 2 x 2 square                  squareid
//   a row of 4                vertical               a row and a column of 3 or 4    package
//   a column of 4             horizontal             a line of 5 or more             multicolor
#include <vector>

namespace board {

class Blocker;
class Tiled;

class MatchHelper {
 public:
  // The special piece's id, or -1. The pieces to crush are appended to `matchItems`; fewer than three are no
  // match. With checkFalling, a match that a piece still on its way would extend is put off: then there are
  // none, and the cell's BeforeNoCheckMatch is set.
  static int CheckMatch(Tiled& orign, std::vector<Blocker*>& matchItems, bool checkFalling);
  static int FallingWaitCount();  // how long to wait before trying a match again that was put off
  static void GetCurrentColumnBlockerList(Blocker& piece, std::vector<Blocker*>& run);  // itself first
  static void GetCurrentRowBlockerList(Blocker& piece, std::vector<Blocker*>& run);
  static void OnQuit();  // matches are numbered anew
};

}  // namespace board
