#pragma once
// A long roll of mints on a path of cells. Wherever it is hit, its open end pops: mints fly onto the board,
// and the roll is a cell shorter.
#include "board/blockers/core/SpoutBaseBlocker.h"

namespace board {

class MintSugarBagBlocker final : public SpoutBaseBlocker {
 public:
  explicit MintSugarBagBlocker(int id) : SpoutBaseBlocker(id) {}
  void OnBoardBuilt() override;
  bool IsTop() const { return !Neighbour(true); }  // the open end
  int GetMintCount() const;                        // cells of its roll
  MintSugarBagBlocker& Head();                     // its open end

 protected:
  const Style& GetStyle() const override;
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override { return DestroyStage(tiled); }
  void OnShown() override;
  void OnPlayPopSuccessEffect() override;
  void OnPopSucCallBack(Tiled& tiled, int childId) override;
  void OnPopSuccessEnd() override { End(); }

 private:
  MintSugarBagBlocker* Beside(bool isBefore) const;     // on its path
  MintSugarBagBlocker* Neighbour(bool isBefore) const;  // likewise, unless it pops
  void CheckPop();
  void ShowShape();
};

}  // namespace board
