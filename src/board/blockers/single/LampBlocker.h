#pragma once
// Lanterns in a row. A hit puts one out; once the whole row is dark it leaves the board.
#include "board/blockers/core/PicturedSheetBlocker.h"

namespace board {

class LampBlocker final : public PicturedSheetBlocker {
 public:
  explicit LampBlocker(int id) : PicturedSheetBlocker(id, {"sheet_lamp"}) {}
  void Reborn(int id, int parent) override;
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  bool CheckSquareTarget() const override { return !m_isOut; }
  bool TakesBoosters() const override { return !m_isOut && PicturedSheetBlocker::TakesBoosters(); }
  bool IsRemindable() const override { return !m_isOut; }
  bool IsDecrTargetCountOnDestroy() const override { return false; }  // it counts when it goes out

 protected:
  int GroupId() const override;
  void OnShown() override;
  int PictureIcon() const override;
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;

 private:
  void CheckGroup();

  bool m_isOut = false;
};

}  // namespace board
