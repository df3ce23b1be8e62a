#pragma once
// Which plain piece a special one may replace: one that no match needs, if there is any, and else one that a
// poor match would miss. Each cell is ranked by the best match that a single swap could still make with its
// piece, and by how much that match rests on it.
//
//   CellRanking ranking;
//   board::Tiled* tiled = ranking.Take();      // null when all cells are taken
#include <map>
#include <vector>

#include "board/cells/Direction.h"
#include "board/moves/ComposeMode.h"

namespace board {
class Blocker;
class Tiled;
}  // namespace board

namespace boosters {

class CellRanking {
 public:
  // Spares lollipops alone: every other match counts as none.
  void SetOnlySameColor(bool only) { m_onlySameColor = only; }
  board::Tiled* Take();  // drawn among the best; by the level's generator
  void Take(board::Tiled& tiled) { m_taken.push_back(&tiled); }
  std::vector<board::Tiled*> FreeCells() const;    // plain pieces in cells that nobody has taken
  std::vector<board::Tiled*> CellsWithoutMatch();  // of these

 private:
  using Mode = board::ComposeMode;
  using Matches = std::vector<board::Blocker*>;
  struct Rank {
    Mode mode = Mode::none;
    int priority = 0;
  };
  void SortTiledByPriviority();
  bool TrySwap(board::Tiled& tiled, board::Direction way);
  Mode MatchOf(board::Tiled& from, board::Tiled& to, Matches& matches) const;
  void AddMatch(Mode mode, Matches& matches, board::Tiled& to, board::Direction way, board::Tiled& from);
  void AddEnds(Mode mode, Matches& matches, board::Tiled& to, board::Direction way);
  void Check(board::Tiled* tiled, int priority, Mode mode, Matches& matches);
  void Record(const board::Tiled& tiled, Rank rank);

  bool m_onlySameColor = false;
  std::vector<board::Tiled*> m_taken;
  std::map<const board::Tiled*, Rank> m_ranks;
};

}  // namespace boosters
