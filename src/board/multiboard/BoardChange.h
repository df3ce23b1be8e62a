#pragma once
// How one board gives way to the next before the player's eyes. Made while the old one stands; it takes the
// same time whether the board is seen or not.
namespace board {

class MovableCarryPlan;

struct BoardChange {
  virtual ~BoardChange() = default;
  virtual void Begin(const MovableCarryPlan& pieces) = 0;  // the new board stands, with what it took over
  virtual bool Step(float seconds) = 0;                    // in every fixed step; false: it is over
};

}  // namespace board
