#pragma once
// A jar full of little bears. It cracks, and when it breaks they jump out.
#include "board/blockers/core/MultiTiledSpoutBlocker.h"

namespace board {

class CandyJarBlocker final : public MultiTiledSpoutBlocker {
 public:
  explicit CandyJarBlocker(int id) : MultiTiledSpoutBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
  std::vector<Tiled*> ChooseTargets() override;
  int FullHits() const override { return 3; }  // some are cracked from the start
};

}  // namespace board
