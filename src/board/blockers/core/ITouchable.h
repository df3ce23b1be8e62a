#pragma once
// Obstacles that answer a finger: they stir where one touches them, and nothing else comes of it.
namespace board {

class ITouchable {
 public:
  virtual ~ITouchable() = default;
  virtual void OnTouched() = 0;
};

}  // namespace board
