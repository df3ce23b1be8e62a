#pragma once
// Two pieces change places in front of the player's eyes. Owned by the state that swaps them; the cells have
// exchanged them already.
#include <functional>

#include "board/map/LevelContext.h"

namespace board {

class BaseOperate final : public IUpdateMono {
 public:
  ~BaseOperate() override { Stop(); }
  void ExchangeBlockers(Tiled& src, Tiled& dest, bool isBackMove, std::function<void()> done);
  void Stop();
  void OnFixedUpdateCustom(float seconds) override;

 private:
  Tiled* m_src = nullptr;
  Tiled* m_dest = nullptr;
  bool m_srcMoves = true;  // of two special pieces only one moves
  float m_time = 0, m_speed = 0;
  std::function<void()> m_done;
};

}  // namespace board
