#pragma once
// Shows a possible move when the player hesitates, then the next one, and so on. Owned by the board, which
// starts it when it rests and stops it when a move begins.
#include "board/falling/Delay.h"
#include "board/moves/PossibleMoves.h"
#include "board/view/HintLineEffectDrawer.h"

namespace board {

// Pairs of special pieces, then matches that make one, those near others first; plain matches only when there is
// nothing better. Each swap once.
std::vector<MatchTipsData> WorthHinting(const std::vector<MatchTipsData>& moves);

class MatchTipsManager {
 public:
  explicit MatchTipsManager(TiledMap& map) : m_map(map) {}
  void Start();  // the first hint comes in a while
  void Stop();

 private:
  void BuildCycle();
  void ShowHint();
  void EndHint();
  void StartDirectionTips();

  TiledMap& m_map;
  std::vector<MatchTipsData> m_cycle;
  size_t m_cycleIndex = 0;
  bool m_isClearAllTip = false;  // the one move that ends the level
  BlockerRefs m_shown;
  Delay m_timer, m_directionTimer;
  HintLineEffectDrawer m_hintLine;
};

}  // namespace board
