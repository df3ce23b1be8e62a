#pragma once
// Used up, it pours cream over other cells and is gone. The new machine (306) falls like a piece and pours at
// once, over the square around it. The others have stages and wait until the board has settled; the level
// says which cells are theirs.
#include "board/blockers/core/SpoutBaseBlocker.h"

namespace board {

class CreamMachineBlocker final : public SpoutBaseBlocker {
 public:
  explicit CreamMachineBlocker(int id) : SpoutBaseBlocker(id) {}
  void Reborn(int id, int parent) override;
  void Remember(BlockerMemory& memory) override;
  void OnBoardBuilt() override;
  bool ChoosePopTargets() override;
  int CreamIdx() const { return m_creamIdx; }  // of the cells that are its own, in the level; -1: none

 protected:
  void OnShown() override;
  Blocker* DestroyStage(Tiled* tiled) override;
  const Style& GetStyle() const override;
  void OnPlayPopSuccessEffect() override;
  void OnPopSucCallBack(Tiled& tiled, int childId) override;
  void OnPopSuccessEnd() override;
  void OnPopLanded() override;
  void OnPopFailEnd() override;

 private:
  void CheckPop();
  bool IsValidCreamMachineTarget(const Tiled* tiled) const;
  int m_creamIdx = -1;
};

}  // namespace board
