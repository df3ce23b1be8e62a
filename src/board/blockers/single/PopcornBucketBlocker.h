#pragma once
// Pops some popcorn with each hit, until it is empty and goes.
#include "board/blockers/core/SpoutBaseBlocker.h"

namespace board {

class PopcornBucketBlocker final : public SpoutBaseBlocker {
 public:
  explicit PopcornBucketBlocker(int id) : SpoutBaseBlocker(id) {}
  void DecrHP() override {
    if (!MarkMatch()) SpoutBaseBlocker::DecrHP();  // hits that come together pop once
  }

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  const Style& GetStyle() const override;
  void OnPlayPopSuccessEffect() override;
  void OnPopSuccessEnd() override;
  void OnPopFailCallBack() override;
};

}  // namespace board
