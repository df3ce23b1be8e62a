#pragma once
// Ways on the board. Row 0 is the top row and column 0 the left one.

namespace board {

enum class Direction : int {
  None = 0,
  Down = 1,
  Up = 2,
  Left = 3,
  Right = 4,
  LeftDown = 5,
  LeftUp = 6,
  RightDown = 7,
  RightUp = 8,
  DownLeft = 9,  // 9 to 12: into a cell one way and out of it another, on belts
  UpLeft = 10,
  DownRight = 11,
  UpRight = 12,
  Center = 13,
  Middle = 14,
};

constexpr Direction kSides[] = {Direction::Up, Direction::Down, Direction::Left, Direction::Right};

constexpr Direction Opposite(Direction d) {
  switch (d) {
    case Direction::Down:
      return Direction::Up;
    case Direction::Up:
      return Direction::Down;
    case Direction::Left:
      return Direction::Right;
    case Direction::Right:
      return Direction::Left;
    default:
      return d;
  }
}

}  // namespace board
