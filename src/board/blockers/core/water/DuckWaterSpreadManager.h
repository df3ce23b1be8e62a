#pragma once
// Water floods every cell that nothing closes, ring by ring: from a cell that holds it to those beside it,
// each of which is a source of the next ring. It never recedes. Whatever leaves a cell for good wakes it, and
// the move waits until it has come to rest.
//
//   floor, cover, obstacle       keep it out, and covers also in
//   pieces                       lie on it
//   IWaterSpreadInteractable     lets it in: a duck swims away
#include <functional>
#include <map>
#include <vector>

#include "board/falling/Delay.h"

namespace board {

class Blocker;
class Tiled;

class DuckWaterSpreadManager {
 public:
  static DuckWaterSpreadManager& Instance();  // of the running level

  void RequestCheck(Tiled& tiled);  // something has left it
  void RequestFullBoardCheck();     // a new board has come to its water
  bool IsBusy() const { return bool(m_timer); }
  void WaitForIdle(std::function<void()> onIdle);  // at once when it rests
  void OnQuit();                                   // the board goes; nobody is called any more

 private:
  using Cells = std::map<int, Tiled*>;  // by guid
  struct Move {
    Tiled* source;
    Tiled* destination;
  };
  void Schedule(Cells& cells, Tiled& tiled);
  std::vector<Move> BuildWave();
  void StartWave();
  void OnWaveArrived(const std::vector<Move>& wave);
  void Complete();

  Cells m_dirtyTileds;         // without water, and something there has given way
  Cells m_pendingWaveSources;  // with water that hasn't tried its neighbours yet
  std::vector<std::function<void()>> m_idleCallbacks;
  Delay m_timer;  // to its next step; runs until it rests
  bool m_isMoving = false, m_isSoundPlayed = false;
  float m_tail = 0;  // seconds that the last ring still splashes
};

}  // namespace board
