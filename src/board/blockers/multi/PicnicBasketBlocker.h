#pragma once
// A picnic basket over a rectangle of pieces. It wants pieces of its colour; then its lids fly open.
#include "board/blockers/core/CoveringCollector.h"

namespace board {

class PicnicBasketBlocker final : public CoveringCollector {
 public:
  explicit PicnicBasketBlocker(int id) : CoveringCollector(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;

 protected:
  void OnShown() override;
  CollectorRank Rank() const override { return CollectorRank::PicnicBasket; }
  int UsualCount() const override { return 3; }
  int CountInLevel() const override;
  void SetFlight(CollectData& flight) const override { FlyOneByOne(flight); }
  void OnCollected(int missing) override;
  void OnFull() override;

 private:
  void BurstBetweenLids(int row);
};

}  // namespace board
