#pragma once
// Obstacles whose stages share one id and row have a picture for each: that of the row at first, then the
// icons 1, 2, 3... behind its number.
//
//   StageIcon(30352, 0), StageIcon(30352, 1)      30352, 303521
namespace board {

constexpr int StageIcon(int iconId, int stage) { return stage < 1 ? iconId : iconId * 10 + stage; }

}  // namespace board
