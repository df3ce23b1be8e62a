#pragma once
// A strongbox over four cells: a chain, then a door in three steps. Its rows say all there is to say.
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class SafeBlocker final : public MultiTiledBlocker {
 public:
  explicit SafeBlocker(int id) : MultiTiledBlocker(id) {}
};

}  // namespace board
