#pragma once
// Firecrackers on a string over several cells. One that goes off sets off those beside it, and so on until
// the whole string is gone.
#include "board/blockers/core/PicturedSheetBlocker.h"

namespace board {

class RibbonsBlocker final : public PicturedSheetBlocker {
 public:
  explicit RibbonsBlocker(int id) : PicturedSheetBlocker(id, {"sheet_ribbons"}) {}

 protected:
  int GroupId() const override;
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;

 private:
  void SetOffNeighbours(const Tiled& tiled) const;
  void DelayDestroySelf();

  Timer m_delayDestroySelfTimer{*this};
};

}  // namespace board
