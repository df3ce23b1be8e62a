#pragma once
// A candy machine with up to four arms of glass, each along a path of cells and full of candies. A hit
// empties the far end of an arm into the machine; arms that are hit together empty side by side. With the
// last candy it bursts, and its juice runs along its row and its column.
#include <array>

#include "board/blockers/core/HitQueue.h"
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/blockers/multi/CandiesPipe.h"

namespace board {

class CandiesBlocker final : public MultiTiledBlocker {
 public:
  explicit CandiesBlocker(int id) : MultiTiledBlocker(id) {}
  void Reborn(int id, int parent) override;
  void Remember(BlockerMemory& memory) override;
  void LayOver(Tiled& anchor) override;
  void DecrHP() override { MarkHit(); }  // its hit points are the cells of its arms
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override { return DestroyCom(part); }
  void OnDestroyObj(bool isQuit) override;
  bool IsCandiesComBlkTail(const MultiTiledComBlocker& part) const;  // the next of its arm to go

 protected:
  Area GetArea() const override { return {1, 1}; }
  int HitGroupOf(const MultiTiledComBlocker& part) const override;  // its arm
  void OnShown() override;

 private:
  struct Arm {
    explicit Arm(CandiesBlocker& machine) : drains(machine) {}
    std::vector<MultiTiledComBlocker*> parts;  // from the machine outwards
    int left = 0;                              // hits that it can still take
    int cells = -1;                            // that it has; -1: as the level says
    HitQueue drains;
    CandiesPipe pipe;
  };
  void LayArm(Arm& arm, const std::vector<Tiled*>& cells);
  void HitMachine();
  void HitArm(Arm& arm);
  float BeginDrain(Arm& arm);
  void EndDrain(Arm& arm);
  void ShowJuice();
  void Burst();
  void PourRing(int distance);

  std::array<Arm, 4> m_arms{{Arm(*this), Arm(*this), Arm(*this), Arm(*this)}};  // up, down, left, right
  int m_cells = 0;                                                              // of all arms at the start
  int m_machineHits = 0;  // which wait to see whether the same match hits an arm
  Timer m_machineTimer{*this}, m_juiceTimer{*this};
};

}  // namespace board
