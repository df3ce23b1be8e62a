#pragma once
// One piece on its way down. It already belongs to the cell it falls into, and goes on from there, straight
// or sliding, until nothing lets it pass. Owned by the FallingManager.
#include "board/blockers/core/BlockerRef.h"
#include "board/cells/Direction.h"
#include "engine/base/Math.h"

namespace board {

class Tiled;

class FallingAnimation {
 public:
  void Init(Tiled& from, Tiled& to);
  void Step(float seconds);
  bool IsFinish() const { return !m_isStart; }

 private:
  void StartLeg(Tiled& from, Tiled& to);
  void ContinueInto(Tiled& next);
  void Move(float seconds);
  void Arrive();
  bool WaitFor(Tiled& next);  // true: a piece is still on its way out of there
  static bool IsCanArrived(const Tiled* waiting, const Tiled* start);
  void Finish(bool landed);

  Tiled* m_startTiled = nullptr;
  Tiled* m_destTiled = nullptr;
  BlockerRef m_pausePiece;  // held at its cell while whole-board effects run: m_isPaused
  engine::Vec3 m_startPos, m_dir;
  float m_time = 0, m_catchTime = 0;
  Direction m_toDirection = Direction::Down;
  bool m_isStart = false, m_isPaused = false;
};

}  // namespace board
