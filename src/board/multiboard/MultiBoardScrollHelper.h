#pragma once
// Leads a level of several boards from one that is cleared to the next. There are two ways:
//
//   the wall     below the board is blown up, and the pieces fall through onto the next one
//   the scroll   the next board shares rows with this one: they stay, with all that lies there, and move up
//
// It takes the same steps whether the board is seen or not. The level is kept as it was before the change, so
// one that is cut off in its midst begins it again.
#include "board/multiboard/WallTntBlocker.h"

namespace board {

class LevelContext;

class MultiBoardScrollHelper {
 public:
  explicit MultiBoardScrollHelper(LevelContext& level) : m_level(level) {}

  void OnBoardCreated();        // with its targets
  bool IsBoardCleared() const;  // and another one follows
  bool LeaveBoard();            // asked whenever the board rests; true: the level moves on now
  void OnQuit();
  WallTntBlocker& Wall() { return m_wall; }

 private:
  bool IsScrolled() const;  // to the next board
  void ScrollOn();
  void FallOn();
  void OpenNextBoard();
  void Settle();

  LevelContext& m_level;
  WallTntBlocker m_wall;
  Delay m_timer;
};

}  // namespace board
