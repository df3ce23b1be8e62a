#pragma once
// What stands in a cell and lets spreading water in, and what it does then. Anything else in the place of a
// piece keeps the water out.

namespace board {

class IWaterSpreadInteractable {
 public:
  virtual ~IWaterSpreadInteractable() = default;
  virtual bool CanAcceptWaterSpread() const = 0;
  virtual void OnWaterSpreadArrived() = 0;
};

}  // namespace board
