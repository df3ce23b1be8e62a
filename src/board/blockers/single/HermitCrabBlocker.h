#pragma once
// A hermit crab that has come out of the sand and sits in a piece's place. A hit sends it back in for good;
// while it comes out or goes in it feels nothing.
#include "board/blockers/core/Blocker.h"
#include "board/blockers/core/IdleClips.h"

namespace board {

class HermitCrabBlocker final : public Blocker {
 public:
  explicit HermitCrabBlocker(int id) : Blocker(id) {}
  void Reborn(int id, int parent) override;
  void OnBoardBuilt() override { Idle(); }
  void ComeOut();

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override { return DestroyStage(tiled); }

 private:
  void GoIn();
  void Idle();
  void ShowSand(std::string_view effect);

  bool m_isChangingState = false;
  Timer m_stepTimer{*this}, m_endTimer{*this};
  IdleClips m_idle{*this};
};

}  // namespace board
