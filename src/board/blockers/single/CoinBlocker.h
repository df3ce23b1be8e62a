#pragma once
// A coin between the pieces. It flies to its counter, spinning.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class CoinBlocker final : public ObstacleBlocker {
 public:
  explicit CoinBlocker(int id) : ObstacleBlocker(id) {}
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;
};

}  // namespace board
