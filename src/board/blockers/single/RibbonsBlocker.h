#pragma once
// Firecrackers on a string over several cells. One that goes off sets off those beside it, and so on until
// the whole string is gone.
#include "board/blockers/core/JoinedBackgroundBlocker.h"

namespace board {

class RibbonsBlocker final : public JoinedBackgroundBlocker {
 public:
  explicit RibbonsBlocker(int id) : JoinedBackgroundBlocker(id) {}

 protected:
  std::string PrefabName() const override { return "PicturedSheet"; }
  std::string_view SheetSprite() const override { return "sheet_ribbons"; }
  DrawnAt GetDrawnAt() const override { return {"Block", int(Layer())}; }
  int GroupId() const override;
  void OnShown() override;
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;

 private:
  void SetOffNeighbours(const Tiled& tiled) const;
  void DelayDestroySelf();

  Timer m_delayDestroySelfTimer{*this};
};

}  // namespace board
