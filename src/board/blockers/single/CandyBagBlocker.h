#pragma once
// A bag around whatever lies on its cell: a piece, which can still be matched, or a candy. Bags beside each
// other are sewn together. Each hit opens one of up to five wrappings; with the last one the candy goes too.
#include "board/blockers/core/JoinedBackgroundBlocker.h"

namespace board {

class CandyBagBlocker final : public JoinedBackgroundBlocker {
 public:
  explicit CandyBagBlocker(int id) : JoinedBackgroundBlocker(id) {}
  void UpgradeCandyBag();                // one wrapping more
  void PlayUpdateEffect(bool isCenter);  // jam has made it

 protected:
  std::string PrefabName() const override { return "PicturedSheet"; }
  std::string_view SheetSprite() const override { return "sheet_candy_bag"; }
  DrawnAt GetDrawnAt() const override { return {"Block", 900}; }
  void OnShown() override;
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;

 private:
  Blocker* Open(Tiled& tiled);
};

}  // namespace board
