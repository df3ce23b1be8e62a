#pragma once
// A loaf in paper over two cells, lying or upright. Out of its paper it throws two breads.
#include "board/blockers/core/MultiTiledSpoutBlocker.h"

namespace board {

class WrappedBreadBlocker final : public MultiTiledSpoutBlocker {
 public:
  explicit WrappedBreadBlocker(int id) : MultiTiledSpoutBlocker(id) {}
  void Reborn(int id, int parent) override;
  void Remember(BlockerMemory& memory) override;

  // Puts one over two free cells; `way` leads from the first to the second.
  static void LayOnto(Tiled& first, Direction way);
  static int LoafIcon(bool isVertical);

 protected:
  Area GetArea() const override { return m_isVertical ? Area{2, 1} : Area{1, 2}; }
  void ShowStage() override;
  const Style& GetStyle() const override;
  std::vector<Tiled*> ChooseTargets() override;

 private:
  bool m_isVertical = false;
};

}  // namespace board
