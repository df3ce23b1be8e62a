#pragma once
// A boxing glove on two cells. Full of pieces of its colour, it punches: all that stands between it and the
// far edge of the board is cleared.
#include "board/blockers/core/CollectorBlocker.h"

namespace board {

class BoxingGloveBlocker final : public CollectorBlocker {
 public:
  explicit BoxingGloveBlocker(int id) : CollectorBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void OnBoardBuilt() override;
  void OnDestroyObj(bool isQuit) override;
  int Color() const override { return m_color; }

 protected:
  Area GetArea() const override;
  void OnShown() override;
  CollectorRank Rank() const override { return CollectorRank::BoxingGlove; }
  int UsualCount() const override { return 3; }
  int CountInLevel() const override;
  void SetFlight(CollectData& flight) const override { FlyOneByOne(flight); }
  void OnCollected(int missing) override;
  void OnFull() override;

 private:
  std::vector<Tiled*> Path() const;  // from the fist on, holes included, to the last cell
  void ClearFloor();
  void Punch();
  void HitNext();
  void Arrive();

  Direction m_direction = Direction::Up;
  int m_color = 0;
  std::vector<Tiled*> m_path;
  size_t m_next = 0;               // of the path
  const Tiled* m_juicy = nullptr;  // the first cell with juice: it flows on behind the fist
  std::vector<Tiled*> m_forbidSquareTiledList;
  Timer m_waitTimer{*this};
};

}  // namespace board
