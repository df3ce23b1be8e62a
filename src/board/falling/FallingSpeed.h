#pragma once
// How fast pieces fall, in the board's units (a cell is 1.16 wide). From the build settings.

namespace board {

struct FallingSpeed {
  float initial = 1.0f;       // units a second
  float acceleration = 0.2f;  // more of them each second
  float max = 2.0f;
  float interval = 1.0f;  // seconds from one piece of a column to the next
  static const FallingSpeed& Current();
};

}  // namespace board
