#pragma once
// Where something flies to crush what is there. While it is reserved others look elsewhere; whoever was given
// one releases it on arrival.
#include "board/blockers/core/BlockerRef.h"

namespace board {

class Tiled;

struct SquareTarget {
  Tiled* tiled = nullptr;  // null: nothing was found
  BlockerRef blocker;      // what it will hit; empty: whatever is there by then
  // What a special piece clears that goes off there is reserved as well: its id, and from where. Whoever sets
  // it off takes this over.
  int reachOf = 0;
  Tiled* reachFrom = nullptr;

  explicit operator bool() const { return tiled != nullptr; }
  static SquareTarget Reserve(Tiled& tiled, Blocker* blocker);
  void Release();
};

}  // namespace board
