#pragma once
// The gravity of the board. It keeps the cells that may have become empty, finds the piece or the entry that
// feeds each, starts one FallingAnimation for each moving piece, spaces out those of one column, and knows
// when the board rests. Runs once in every fixed step, after the level's own.
//
//   FallingManager::Instance().TriggerFalling(cell);   the cell may have become empty
//   FallingHold hold = FallingHold::Take();            not at rest before this is gone
#include <memory>
#include <vector>

#include "board/cells/Direction.h"
#include "core/SingletonBase.h"

namespace board {

class Blocker;
class FallingAnimation;
class FSBase;
class Tiled;
class TiledMap;

bool IsMovableMulti(const Blocker* piece);  // there is one, and it falls as one over several cells

class FallingManager : public core::SingletonBase<FallingManager> {
 public:
  FallingManager();
  ~FallingManager();

  void TriggerFalling(Tiled* tiled);
  // The state that waits for the board to rest. The first one is kept and finished then; a further one is
  // finished at once.
  void StartFalling(FSBase& state);
  void PauseFalling() { ++m_pauses; }
  void ResumeFalling() { --m_pauses; }

  void OnFixedUpdate(float seconds);
  bool IsStopFalling() const;  // nothing moves, nothing is checked, nobody holds
  void OnQuit();

  // Checks on single cells that still run (FSAdpater).
  void AddAdapter(FSBase* state) { m_adapters.push_back(state); }
  void RemoveAdapter(FSBase* state);
  int DelayCount() const { return m_delayCount; }
  int Session() const { return m_session; }  // changes when a level is left

 private:
  friend class FallingHold;
  friend class FallingAnimation;
  struct Wait {
    Tiled* tiled;
    float time = 0;
  };
  void Tick(float seconds);
  void Settle(float seconds);
  bool Examine(Tiled& empty);  // false: look at it again in the next step
  void SpawnInto(Tiled& empty);
  Tiled* PopEmptyTiled();
  Tiled* FindPrevMoveBlockerTiled(Tiled& empty);
  bool CheckValidEnterPoint(Tiled& tiled);
  bool CheckEmptyTiledCouldMakeSpawnerFall(Tiled& tiled, Tiled* previous);
  void StartFall(Tiled& from, Tiled& to);
  void OnFallingEnd(Tiled& tiled, Direction toDirection);
  void PushEmptyTiled(Tiled* tiled);
  bool IsWaiting(const Tiled* tiled) const;
  void WaitAnew(Tiled* tiled);

  std::vector<std::unique_ptr<FallingAnimation>> m_anims, m_animPool;
  std::vector<Tiled*> m_emptyQueue, m_cachedList;
  size_t m_queueHead = 0;
  std::vector<Wait> m_waitList;
  std::vector<FSBase*> m_adapters;
  FSBase* m_lastState = nullptr;
  bool m_isStart = false;
  int m_pauses = 0, m_delayCount = 0, m_session = 1;
};

}  // namespace board
