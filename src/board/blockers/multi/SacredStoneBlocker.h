#pragma once
// A stone tablet under coins, one on each of its cells. Nothing hits it; with the last coin it lifts off.
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class SacredStoneBlocker final : public MultiTiledBlocker {
 public:
  explicit SacredStoneBlocker(int id) : MultiTiledBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  void LayOver(Tiled& anchor) override;
  void DecrHP() override;
  void RealDestroyComSelf() override;  // with all its coins
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;

 protected:
  Area GetArea() const override;
  void GenerateMultiTiledComBlocker(Tiled& tiled) override;
  void OnShown() override;

 private:
  void LiftOff();

  int m_startImageIndex = -1;  // what is carved into it
  bool m_isRestored = false;
};

}  // namespace board
