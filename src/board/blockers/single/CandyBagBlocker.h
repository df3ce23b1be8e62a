#pragma once
// A bag around whatever lies on its cell: a piece, which can still be matched, or a candy. Bags beside each
// other are sewn together. Each hit opens one of up to five wrappings; with the last one the candy goes too.
#include "board/blockers/core/PicturedSheetBlocker.h"

namespace board {

class CandyBagBlocker final : public PicturedSheetBlocker {
 public:
  explicit CandyBagBlocker(int id) : PicturedSheetBlocker(id, {"sheet_candy_bag", 900}) {}
  void UpgradeCandyBag();                // one wrapping more
  void PlayUpdateEffect(bool isCenter);  // jam has made it

 protected:
  int PictureIcon() const override;
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;

 private:
  Blocker* Open(Tiled& tiled);
};

}  // namespace board
