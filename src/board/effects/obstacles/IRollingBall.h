#pragma once
// What rolls along a path of the level and crushes whatever is in its way: the ice-cream ball. It lies on its
// cell's middle layer.

namespace board {

class Tiled;
enum class Direction : int;

class IRollingBall {
 public:
  virtual ~IRollingBall() = default;
  virtual bool IsRolling() const = 0;        // it may roll on
  virtual void DecrRollingTimes() = 0;       // by one cell
  virtual void SetDir(Direction way) = 0;    // it looks where it rolls
  virtual void OnRollEnd(Tiled& tiled) = 0;  // it has come to rest there
};

}  // namespace board
