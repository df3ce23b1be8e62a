#pragma once
// A level's drawing whose cells can be moved. Belts, paths and groups, large obstacles and what the lines of data say
// of single cells go along:
//
//   LevelDrawing level(source);  // as config/level/LevelSource.h explains it
//   Mirror(level);
//   level.Write();
//
// Rows and columns are counted from the drawing's upper left corner.
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace tests {

using Cells = std::vector<std::vector<std::string>>;  // row by row

// One that covers several cells, or of which a line of data speaks.
struct LargeObstacle {
  int row = 0, col = 0, rows = 1, cols = 1;
  int ownRow = 0, ownCol = 0;  // the cell among these by which the level knows it
  bool isLine = false;         // its cells lead away from its own
  std::string block = {};      // as its own cell draws it
  std::string data = {};       // the line that speaks of it
};

struct BoardDrawing {
  std::vector<std::string> rules;  // lines above the board: targets, drops and the like
  int keptRows = 0;                // of the board before, which lie above these
  Cells cells;
  // What is drawn below it: "belts", "path ivy", "groups lamps"
  std::vector<std::pair<std::string, Cells>> ways;
  std::vector<LargeObstacle> obstacles;
  int Rows() const { return int(cells.size()); }
  int Cols() const { return int(cells[0].size()); }
};

struct LevelDrawing {
  LevelDrawing() = default;
  explicit LevelDrawing(std::string_view source);  // throws when the level can't be read
  std::string Write() const;

  std::string idea;  // its first line
  std::vector<BoardDrawing> boards;
};

std::vector<std::string> BlocksOf(const std::string& cell);  // ".,{335}": ".", "," and "{335}"
std::vector<std::string> WordsOf(const std::string& line);

// Calls `change` with each block of the board, large ones too; what it makes of it lies there then.
template <class Change>
void ChangeBlocks(BoardDrawing& board, Change change) {
  for (auto& row : board.cells) {
    for (std::string& cell : row) {
      std::string changed;
      for (std::string& block : BlocksOf(cell)) change(block), changed += block;
      cell = changed.empty() ? "." : changed;
    }
  }
  for (LargeObstacle& large : board.obstacles) {
    if (!large.block.empty()) change(large.block);
  }
}
template <class Visit>
void EachBlock(const BoardDrawing& board, Visit visit) {
  BoardDrawing copy = board;
  ChangeBlocks(copy, [&](const std::string& block) { visit(block); });
}

void Mirror(LevelDrawing& level);    // left and right change places
void TurnOver(LevelDrawing& level);  // top and bottom do

// A row or column twice, or not at all. False, and nothing done, where that would tear something apart.
enum class Line { Row, Column };
bool Double(BoardDrawing& board, Line line, int at);
bool Drop(BoardDrawing& board, Line line, int at);

}  // namespace tests
