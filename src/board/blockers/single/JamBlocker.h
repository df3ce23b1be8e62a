#pragma once
// Jam in the place of a piece. After each move in which none of it was eaten, some of it flows on over a
// piece beside it; the move says where (FSM).
#include "board/blockers/core/Blocker.h"

namespace board {

class JamBlocker final : public Blocker {
 public:
  explicit JamBlocker(int id) : Blocker(id) {}
  void Reborn(int id, int parent) override;
  void OnDestroyObj(bool isQuit) override;
  bool SpreadTo(Tiled& dest, Direction way) override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;

 private:
  void UpdateToJam();

  Tiled* m_destTiled = nullptr;  // where it flows to, while it does
  Timer m_waitSplitAniBeforeTimer{*this}, m_waitSplitAniTimer{*this};
};

}  // namespace board
