#pragma once
// Where something flies to crush what is there. While it is reserved others look elsewhere; whoever was given one
// releases it on arrival.
namespace board {

class Blocker;
class Tiled;

struct SquareTarget {
  Tiled* tiled = nullptr;      // null: nothing was found
  Blocker* blocker = nullptr;  // what it will hit; null: whatever is there by then
  int blockerGuid = 0;
  bool isReachReserved = false;  // all that the special piece clears which goes off there (RemoveSuperSquareForbidSelect)

  explicit operator bool() const { return tiled != nullptr; }
  static SquareTarget Reserve(Tiled& tiled, Blocker* blocker);
  void Release();
};

}  // namespace board
