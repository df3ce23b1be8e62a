#pragma once
// Obstacles of one cell and one picture that lose their stages one by one. A stage is a block id with a row
// of its own; the row's ParentId names the stage that follows, and the last one leaves the board.
//
// Most kinds are nothing but rows of the block table: MultiLayerBlocker is their class. One that does more
// derives from either and says what is its own.
#include "board/blockers/core/Blocker.h"

namespace board {

class ObstacleBlocker : public Blocker {
 protected:
  explicit ObstacleBlocker(int id) : Blocker(id) {}
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  void OnShown() override;
};

// Grass, cookies, stones, statues, ice, wood and whatever else has layers and no rule of its own.
class MultiLayerBlocker : public ObstacleBlocker {
 public:
  explicit MultiLayerBlocker(int id) : ObstacleBlocker(id) {}
  // Whether it is the class of a row that names none.
  static bool IsMultiLayerBlocker(const BlockScriptableData& row);

  void PlayFlyEndAnimation(Direction dir) override;
  void OnPlayDropEndAnimation(Direction dir) override;

  // Obstacles that make grass grow, or ribbons stronger. Only the last stage takes it.
  void UpgradeBlock(int upgradeID);
};

}  // namespace board
