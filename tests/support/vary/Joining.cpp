/*
 * Lays one drawn level onto another and gives back a new drawing, or nothing when they don't fit.
 * Join compares the levels as a whole, merges colors and goals, then lays cell on cell and at last
 * brings the large obstacles. It works on a copy, so a refusal halfway leaves both levels as they
 * were. HasWall is a check of its own on a board that has been put together.
 */
#include "support/vary/Joining.h"

#include <algorithm>

#include "support/vary/Roles.h"

namespace tests {
namespace {

constexpr size_t kMostGoals = 3;

std::vector<std::string> GoalsOf(const BoardDrawing& board) {
  std::vector<std::string> goals;
  for (const std::string& rule : board.rules) {
    if (rule.starts_with("target")) goals.push_back(rule);
  }
  return goals;
}

// It has no ways, no drops and no board below.
bool NeedsOnlyItsCells(const LevelDrawing& level) {
  const BoardDrawing& board = level.boards[0];
  return level.boards.size() == 1 && board.ways.empty() &&
         std::none_of(board.rules.begin(), board.rules.end(), [](const std::string& rule) {
           return rule.starts_with("drop") || rule.starts_with("data");
         });
}

// Both may know some by name.
void TakeMoreColors(BoardDrawing& board, const BoardDrawing& other) {
  const auto isColors = [](const std::string& rule) { return rule.starts_with("colors"); };
  const auto mine = std::find_if(board.rules.begin(), board.rules.end(), isColors);
  const auto its = std::find_if(other.rules.begin(), other.rules.end(), isColors);
  // The line with more characters wins as a whole; nothing is merged. Both boards must have such a
  // line, since neither search is checked.
  if (its->size() > mine->size()) *mine = *its;
}

// Goals are the same when their second words are, whatever else the lines say. So each goal needs
// at least two words.
bool AsksForTheSame(const std::vector<std::string>& goals, const std::string& goal) {
  return std::any_of(goals.begin(), goals.end(),
                     [&](const std::string& each) { return WordsOf(each)[1] == WordsOf(goal)[1]; });
}

bool IsFloor(const std::string& block) {
  const auto found = FindKind(block);
  // Compares addresses, so the role found must be the very first entry of that list and not a copy
  // of it.
  return found && found->role == &Roles()[0];
}

bool IsOnlyFloor(const std::string& cell) {
  const std::vector<std::string> blocks = BlocksOf(cell);
  return std::all_of(blocks.begin(), blocks.end(),
                     [](const std::string& block) { return block == "." || IsFloor(block); });
}

// Boxes and covers may stand on a floor; what nobody knows may not.
bool CanStandOnFloor(const std::string& cell) {
  const std::vector<std::string> blocks = BlocksOf(cell);
  return std::all_of(blocks.begin(), blocks.end(), [](const std::string& block) {
    return block == "." || (FindKind(block) && !IsFloor(block));
  });
}

bool IsWithin(const LargeObstacle& large, int row, int col) {
  return row >= large.row && row < large.row + large.rows && col >= large.col && col < large.col + large.cols;
}

bool IsLarge(const BoardDrawing& board, int row, int col) {
  return std::any_of(board.obstacles.begin(), board.obstacles.end(),
                     [&](const LargeObstacle& large) { return IsWithin(large, row, col); });
}

// Belts and paths pass there, or something large lies there.
bool IsTaken(const BoardDrawing& board, int row, int col) {
  for (const auto& [kind, cells] : board.ways) {
    if (size_t(row) >= cells.size() || size_t(col) >= cells[size_t(row)].size()) continue;
    const std::string& word = cells[size_t(row)][size_t(col)];
    if (word != "." && word != "-") return true;
  }
  return IsLarge(board, row, col);
}

// The floor is written behind what stands on it, whichever of the two was there first. A
// comparison serves as the number of characters to skip: a leading dot is cut off, as the cell
// isn't empty any more. Two floors, or two things that need one, don't go together, and the cell
// is left unchanged.
bool LayOnto(std::string& cell, const std::string& other) {
  if (cell == ".") {
    cell = other;
  } else if (IsOnlyFloor(other) && CanStandOnFloor(cell)) {
    cell += other.substr(other[0] == '.');
  } else if (IsOnlyFloor(cell) && CanStandOnFloor(other)) {
    cell = other + cell.substr(cell[0] == '.');
  } else {
    return false;
  }
  return true;
}

}  // namespace

std::optional<LevelDrawing> Join(const LevelDrawing& level, const LevelDrawing& other, int rowsDown) {
  const BoardDrawing& from = other.boards[0];
  if (level.boards.size() > 1 || !NeedsOnlyItsCells(other)) return {};
  LevelDrawing joined = level;
  BoardDrawing& board = joined.boards[0];
  // The middles meet only when the widths differ by an even number: 7 columns on 9 move 1 to the
  // right, 9 on 7 move by -1, and 8 on 9 are refused.
  if ((board.Cols() - from.Cols()) % 2 != 0) return {};
  const int colsRight = (board.Cols() - from.Cols()) / 2;

  TakeMoreColors(board, from);
  for (const std::string& goal : GoalsOf(from)) {
    // The list is read anew for each goal, so one that was just added counts as well.
    if (AsksForTheSame(GoalsOf(board), goal)) return {};
    board.rules.push_back(goal);
  }
  if (GoalsOf(board).size() > kMostGoals) return {};

  for (int row = 0; row < from.Rows(); ++row) {
    for (int col = 0; col < from.Cols(); ++col) {
      const std::string& brought = from.cells[size_t(row)][size_t(col)];
      const bool isTaken = IsTaken(from, row, col);
      // Empty cells may hang over the edge. Those below a large obstacle or on a way may not,
      // though they can look empty: the block was lifted off.
      if (!isTaken && (brought == "." || brought == "-")) continue;
      const int toRow = row + rowsDown, toCol = col + colsRight;
      if (toRow < 0 || toRow >= board.Rows() || toCol < 0 || toCol >= board.Cols()) return {};
      std::string& cell = board.cells[size_t(toRow)][size_t(toCol)];
      // What comes with something large or a way needs a cell that is quite empty; the rest may
      // share it as LayOnto allows.
      if (IsTaken(level.boards[0], toRow, toCol) || (isTaken && cell != ".") || !LayOnto(cell, brought))
        return {};
    }
  }
  for (LargeObstacle large : from.obstacles) {
    large.row += rowsDown, large.col += colsRight;
    board.obstacles.push_back(std::move(large));
  }
  return joined;
}

bool HasWall(const BoardDrawing& board) {
  // The first and the last row are passed over. In the others a cell counts as open when it is
  // empty or has just floor, so one such cell beside the large obstacle is enough to keep the row
  // from being a wall.
  for (int row = 1; row + 1 < board.Rows(); ++row) {
    int large = 0, open = 0;
    for (int col = 0; col < board.Cols(); ++col) {
      if (IsLarge(board, row, col)) {
        ++large;
      } else {
        open += IsOnlyFloor(board.cells[size_t(row)][size_t(col)]);
      }
    }
    if (large > 0 && open == 0) return true;
  }
  return false;
}

}  // namespace tests
