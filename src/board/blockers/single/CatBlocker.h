#pragma once
// A kitten wound up in a ball of wool, which two hits unroll. With the third it flies to the panel.
#include "board/blockers/core/IdleClips.h"
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class CatBlocker final : public ObstacleBlocker {
 public:
  explicit CatBlocker(int id) : ObstacleBlocker(id) {}
  void PlayFlyEndAnimation(Direction dir) override;
  bool IsSpecialMatchTarget(int targetId) const override { return targetId == BlockerID::cat_a_id; }
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  void OnShown() override;

 private:
  IdleClips m_idle{*this};
};

}  // namespace board
