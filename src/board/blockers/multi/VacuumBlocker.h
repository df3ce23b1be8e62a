#pragma once
// A vacuum cleaner on a strip of cells. Full of dust balls, it sucks in all that lies before its nozzle.
#include "board/blockers/core/CollectorBlocker.h"

namespace board {

class VacuumBlocker final : public CollectorBlocker {
 public:
  explicit VacuumBlocker(int id) : CollectorBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  bool CollectsPieces() const override { return false; }              // planes have no dust to bring
  bool IsDecrTargetCountOnDestroy() const override { return false; }  // it counts when it starts
  bool IsSpecialMatchTarget(int /*targetId*/) const override { return false; }

 protected:
  Area GetArea() const override;
  void OnShown() override;
  CollectorRank Rank() const override { return RankInLevel(); }
  bool Takes(const Blocker& piece) const override;
  int UsualCount() const override { return 3; }
  int CountInLevel() const override;
  void SetFlight(CollectData& flight) const override;
  void OnCollected(int missing) override;
  void OnFull() override;

 private:
  void Run();

  Direction m_direction = Direction::Left;
  int m_length = 2;
};

}  // namespace board
