#pragma once
// An obstacle that throws things onto other cells once the board has settled. It registers with
// FSM::AddSecondStageBlockers when it is hit, and is then given its target cells and asked to pop.
#include <functional>
#include <vector>

namespace board {

class Tiled;

class ISpoutBlocker {
 public:
  virtual ~ISpoutBlocker() = default;
  std::vector<Tiled*> PopTiledList;  // where to; empty: it fails
  virtual int SpoutId() const = 0;   // its block id
  virtual int NormalPopCount() const = 0;
  // Takes part in the choice of its targets; false: the plain pieces serve.
  virtual bool ChoosePopTargets() { return false; }
  // Calls `done` exactly once, when the last thing has landed; true when pieces must fall now.
  virtual void Pop(std::function<void(bool needFalling)> done) = 0;
};

}  // namespace board
