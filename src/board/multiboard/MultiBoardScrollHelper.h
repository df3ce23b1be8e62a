#pragma once
// Leads a level of several boards from one that is cleared to the next. There are two ways:
//
//   the wall     below the board is blown up, and the pieces fall through onto the next one
//   the scroll   the view moves on over one long board: rows that both share stay, with all that lies there.
//                So it is where ducks are to be brought home; what else still stands then is cleared away
//                first
//
// The level is kept as it was before the change, so one that is cut off in its midst begins it again.
#include <memory>

#include "board/map/BoardEvents.h"
#include "board/multiboard/BoardChange.h"
#include "board/multiboard/WallTntBlocker.h"

namespace config {
struct LevelScriptableData;
}

namespace board {

namespace event {
inline constexpr Event<> OnNextBoardStands{"OnNextBoardStands"};  // with targets of its own
}

class IntroBoardPreviewPresentation;
class DuckMultiBoardProgressController;
class LevelContext;

class MultiBoardScrollHelper {
 public:
  explicit MultiBoardScrollHelper(LevelContext& level);
  ~MultiBoardScrollHelper();

  static bool HasWall(const config::LevelScriptableData& board);  // below it
  void OnBoardCreated();                                          // with its targets
  bool IsBoardCleared() const;                                    // and another one follows
  bool LeaveBoard();  // asked whenever the board rests; true: the level moves on now
  void OnQuit();
  WallTntBlocker& Wall() { return m_wall; }

  // A long board is shown whole before the first move.
  void PreparePreview();                         // before the first board is built
  void ShowPreview();                            // it stands: the last part is in sight
  void PlayPreview(std::function<void()> then);  // and back to the first

 private:
  void ClearAway();
  void GoOn();
  template <class Picture>  // a BoardChange
  void Change();
  bool StepChange();
  MovableCarryPlan OpenNextBoard();
  void Settle();

  LevelContext& m_level;
  DuckMultiBoardProgressController* m_ducks = nullptr;  // of the board in play
  WallTntBlocker m_wall;
  std::unique_ptr<BoardChange> m_change;
  std::unique_ptr<IntroBoardPreviewPresentation> m_preview;
  int m_clearings = 0;
  Delay m_timer;
};

}  // namespace board
