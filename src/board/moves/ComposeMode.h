#pragma once

namespace board {

// What a move yields, the most valuable first.
enum class ComposeMode : int {
  UseLess = -1,
  none = 0,
  Comp_SameColor = 1,  // it makes a lollipop
  Comp_Area = 2,
  Comp_Line = 3,
  Comp_Square = 4,
  SameColorAndSameColor = 20,  // two special pieces go off together
  SameColorAndOther = 21,
  LineAndArea = 22,
  DoubleLineOrArea = 23,
  SquareAndOther = 24,
  DoubleSquare = 25,
  NormalThreeMatchTarget = 39,  // a line of three that reaches a target
  NormalThreeMatch = 40,
  SpecialAndNormal = 60,
  SingleSpecial = 80,  // a special piece is tapped
};

}  // namespace board
