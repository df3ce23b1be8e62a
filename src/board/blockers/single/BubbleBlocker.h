#pragma once
// A soap bubble over a piece. One that pops takes those beside it along, faster and faster.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class BubbleBlocker final : public ObstacleBlocker {
 public:
  explicit BubbleBlocker(int id) : ObstacleBlocker(id) {}
  void Reborn(int id, int parent) override;
  void OnCreated(const config::LevelBlockData* saved) override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  void OnShown() override;

 private:
  void CheckAroundBubble(const Tiled* neighbour) const;
  void SetCurrentLevels(int levels);

  int m_currentLevels = 0;  // how many popped before it in its chain
  Timer m_destroyTimer{*this};
};

}  // namespace board
