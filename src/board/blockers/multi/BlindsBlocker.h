#pragma once
// A roller blind over a rectangle of cells. Each hit rolls it up by one line of cells, the farthest from its
// roll first: what lies there is seen again and plays on.
#include "board/blockers/core/HitQueue.h"
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class BlindsBlocker final : public MultiTiledBlocker {
 public:
  explicit BlindsBlocker(int id) : MultiTiledBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  bool HidesCell() const override { return true; }
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override { return DestroyCom(part); }
  int HitsUntilFree(const Tiled& tiled) const;  // a cell under it

 protected:
  Area GetArea() const override { return m_area; }
  void GenerateMultiTiledComBlocker(Tiled& tiled) override;
  void OnShown() override;

 private:
  int Lines() const;
  int LineOf(const Tiled& tiled) const;  // 0 lies next to the roll
  float RollUpLine();
  void EndLine();
  void ShowLength(int lines, float seconds);
  void PlayTheCrushParticle();

  Area m_area;
  Direction m_direction = Direction::Up;  // where the roll is
  int m_totalUsefulCompTime = 0;          // lines that no hit has reached yet
  Parts m_rolling;                        // the line that is on its way
  HitQueue m_hits{*this};
};

}  // namespace board
