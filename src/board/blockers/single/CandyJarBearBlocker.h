#pragma once
// A gummy bear in a lump of sugar, as they jump out of the candy jar. A hit cracks the sugar, the next one
// frees it.
#include "board/blockers/core/HitCountBlocker.h"

namespace board {

class CandyJarBearBlocker final : public HitCountBlocker {
 public:
  explicit CandyJarBearBlocker(int id) : HitCountBlocker(id) {}

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
};

}  // namespace board
