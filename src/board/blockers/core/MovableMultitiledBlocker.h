#pragma once
// An obstacle over two cells, one above the other, that falls as one piece. Its own cell is the lower one;
// while it stands, both hold it in the movable slot and a part in their lists, through which it is hit. A
// fall takes it off both, and where it lands it stands in two cells again.
//
//   FallingManager → CheckCanFalling → BeginFallRemoveBlock → ... → StopFalling
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class MovableMultitiledBlocker : public MultiTiledBlocker {
 public:
  void OnCreated(const config::LevelBlockData* saved) override;
  void LayOver(Tiled& anchor) override;
  void OnDestroyObj(bool isQuit) override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;

  bool IsMovableMultiTiledBlk() const final { return true; }
  bool IsEndFall() const final { return m_isEndFall; }  // it stands
  bool CheckCanFalling() const override;
  void BeginFallRemoveBlock() override;
  void StopFalling(Direction toDir) override;
  // It goes elsewhere in one step: off its cells, and into its new one and the one above.
  std::vector<Tiled*> LeaveCells();
  void Stand();

 protected:
  explicit MovableMultitiledBlocker(int id) : MultiTiledBlocker(id) {}
  Area GetArea() const final { return {2, 1}; }

 private:
  void StandIn(Tiled* tiled);

  bool m_isEndFall = true;
};

}  // namespace board
