#pragma once
// Jelly around a piece, in one or two layers. It matches by the piece's colour and falls, but can't be
// swapped. With the last layer the piece is free.
#include "board/blockers/core/Blocker.h"

namespace board {

class JellyBlocker : public Blocker {
 public:
  explicit JellyBlocker(int id) : Blocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  void OnPlayDropEndAnimation(Direction dir) override;
  void StopFalling(Direction toDir) override;

  int Color() const override;
  int GetCollectTargetId() const override { return BlockerID::jelly_02; }  // once, as it goes
  void RefreshColor(int color);  // it holds another piece from now on
  bool CanMove() const override { return false; }
  bool ForbidSwitch() const override { return true; }
  bool ForbidGravity() const override { return false; }

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  void OnShown() override;

  int& Held() { return m_curParent; }
  Blocker* ReleasePiece(Tiled& tiled);      // it stands there in its place
  Blocker* DestroyWithPiece(Tiled* tiled);  // a penguin is set free even so
  bool IsAtExit() const;                    // of what is in it
  void BreakAfter(float seconds);

 private:
  Timer m_destroyTimer{*this};
};

}  // namespace board
