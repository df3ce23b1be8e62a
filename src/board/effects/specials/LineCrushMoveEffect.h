#pragma once
// Two rockets that fly from one cell in opposite ways, far beyond the edges of the board. They crush each
// cell as they come to it. Owned by the line effects; the same flight with and without a picture.
#include <functional>
#include <string_view>
#include <vector>

#include "board/blockers/core/BlockerRef.h"
#include "board/cells/Direction.h"
#include "board/effects/views/EffectView.h"
#include "board/falling/Delay.h"

namespace board {

class Tiled;

class LineCrushMoveEffect {
 public:
  // Puts what is to be crushed on a cell into the list; false when the cell is left alone. A rocket that
  // carries juice pours it there.
  using CheckMatch = std::function<bool(Tiled&, BlockerRefs&, bool pours)>;
  using Arrived = std::function<void(const BlockerRefs& crushed)>;

  // `way` is the first rocket's; the second flies the other way. Without juice from the start each takes up
  // the first that it crosses.
  void ShowEffects(std::string_view viewName, Tiled& origin, Direction way, bool carriesJuice,
                   CheckMatch check, Arrived arrived);
  void Recycle();  // ends at once, without a word
  bool IsFlying() const { return bool(m_timer); }

  static bool IsDiagonal(Direction way) { return way > Direction::Right; }
  struct Step {
    int rows, cols;
  };
  static Step StepOf(Direction way);  // from cell to cell

 private:
  struct Rocket {
    Step step{};
    bool carriesJuice = false;
    int next = 0;                   // cells from the origin
    const Tiled* spared = nullptr;  // the juice jumps over it
  };
  bool Fly();  // one step; false once it is over
  void Crush(Tiled& tiled, Rocket& rocket);
  void PushNeighbors(const Rocket& rocket);
  void Place(const Rocket& rocket, float distance);

  Rocket m_rockets[2];
  int m_originRow = 0, m_originCol = 0;
  float m_time = 0;  // seconds of flight
  CheckMatch m_checkMatch;
  Arrived m_arrived;
  BlockerRefs m_removeList, m_destroyList;  // on this cell; in this flight
  Delay m_timer;
  EffectView m_view;
};

}  // namespace board
