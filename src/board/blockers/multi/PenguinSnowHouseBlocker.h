#pragma once
// A house of snow with penguins in it. It loses its door, its ice and its water, and then they fly out.
#include "board/blockers/core/MultiTiledSpoutBlocker.h"

namespace board {

class PenguinSnowHouseBlocker final : public MultiTiledSpoutBlocker {
 public:
  explicit PenguinSnowHouseBlocker(int id) : MultiTiledSpoutBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
  std::vector<Tiled*> ChooseTargets() override;
  int FullHits() const override { return 4; }  // some stand there without a door from the start
  int HitSound(int hitsLeft) const override;
  engine::Vec3 StartOf(size_t number) const override;
  engine::Node* FigureFor(const Tiled& to) override;
};

}  // namespace board
