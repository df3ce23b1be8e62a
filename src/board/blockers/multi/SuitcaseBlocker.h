#pragma once
// A suitcase with several lids over a rectangle of pieces. Each lid wants pieces of a colour of its own; then
// it is thrown off. Under the last one the pieces are free.
#include "board/blockers/core/CoveringCollector.h"

namespace board {

class SuitcaseBlocker final : public CoveringCollector {
 public:
  explicit SuitcaseBlocker(int id) : CoveringCollector(id) {}
  void Reborn(int id, int parent) override;
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  int Color() const override { return m_color; }
  std::map<int, int> MissingByColor() const override;  // for all its lids

 protected:
  void OnShown() override;
  CollectorRank Rank() const override { return CollectorRank::Suitcase; }
  int UsualCount() const override { return 3; }
  int CountInLevel() const override;
  void SetFlight(CollectData& flight) const override;
  void OnCollected(int missing) override;
  void OnFull() override;

 private:
  void NextLid();
  void Glow();

  int m_currentLayerIndex = 0, m_totalLayerCount = 1;
  int m_color = 0;  // of the lid that is seen
  Timer m_glowTimer{*this};
};

}  // namespace board
