#pragma once
// A mint in the colour of a piece, and matched like one.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class MintSugarBlocker final : public ObstacleBlocker {
 public:
  explicit MintSugarBlocker(int id) : ObstacleBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  int Color() const override { return m_mintColor; }

 protected:
  void OnShown() override;

 private:
  int m_mintColor = 0;
};

}  // namespace board
