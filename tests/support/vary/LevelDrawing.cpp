/*
 * Takes the text of a level apart, lets the parts be changed and writes them as text again. The
 * constructor reads cells, ways and rules of each board, then begins a game to learn which
 * obstacles cover several cells. Their blocks and lines of data are lifted out of cells and rules
 * into records with a place of their own, so that Mirror, TurnOver, Double and Drop need to change
 * only a few numbers. Write puts them back where they lie by then, and works out the cell numbers
 * in the data anew.
 */
#include "support/vary/LevelDrawing.h"

#include <algorithm>
#include <map>
#include <set>
#include <sstream>

#include "config/level/BoardLetters.h"
#include "config/level/LevelSource.h"
#include "engine/base/Format.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using engine::Format;

// A cell's number in the data is its row times this, plus its column, however narrow the board is
// drawn. Kept rows count as well.
constexpr int kGuidsInRow = config::LevelScriptableData::MAX_COL;

std::string Join(const std::vector<std::string>& words) {
  std::string line;
  for (const std::string& word : words) line += (line.empty() ? "" : " ") + word;
  return line;
}

// --- lines of data: {"TiledGuid": 12, "Direction": 3} ---

size_t FindNumber(const std::string& data, std::string_view name) {
  const size_t at = data.find(Format("\"{}\":", name));
  // The name with its two quotes and the colon is three characters longer than the name alone. The
  // value has to be a number, else the search would run on into a later one.
  return at == data.npos ? at : data.find_first_of("-0123456789", at + name.size() + 3);
}

int NumberIn(const std::string& data, std::string_view name) {
  // A name that is missing reads as -1, which callers take as a sign that the line has no such
  // number.
  const size_t at = FindNumber(data, name);
  return at == data.npos ? -1 : std::atoi(data.c_str() + at);
}

void SetNumber(std::string& data, std::string_view name, int value) {
  const size_t at = FindNumber(data, name);
  if (at == data.npos) return;
  data.replace(at, data.find_first_not_of("-0123456789", at) - at, std::to_string(value));
}

// Lines of logs, loaves and ribbons name their first cell "Index"; elsewhere that is a mere number.
const char* NameOfCell(const std::string& data) {
  return NumberIn(data, "TotalCount") < 0 ? "TiledGuid" : "Index";
}

// --- reading ---

std::string TakeLine(std::string_view& source) {
  const size_t end = std::min(source.find('\n'), source.size());
  const std::string line(source.substr(0, end));
  // The last line may lack its newline; the limit keeps the view from being cut beyond its end.
  source.remove_prefix(std::min(end + 1, source.size()));
  return line;
}

Cells TakeCells(std::string_view& source) {
  Cells cells;
  while (!source.empty()) {
    std::vector<std::string> words = WordsOf(TakeLine(source));
    // An empty line ends the table, and so does one that holds nothing but a comment. It is used
    // up with the table.
    if (words.empty()) break;
    cells.push_back(std::move(words));
  }
  return cells;
}

// What the game finds over several cells as the board begins.
std::vector<LargeObstacle> FindLarge(const config::LevelScriptableData& data, int keptRows) {
  BoardGame game(data, 1);
  std::map<const board::Blocker*, std::set<std::pair<int, int>>> found;
  for (const auto& cell : game.Map().TiledArray()) {
    for (board::Blocker* blocker : cell->BlockerList) {
      // Blockers of one obstacle share an entity, so its cells gather in one set. Rows are counted
      // from the first drawn one, which makes those of kept rows negative.
      if (blocker->IsMultiTiledCom()) found[&blocker->Entity()].insert({cell->Row() - keptRows, cell->Col()});
    }
  }
  std::vector<LargeObstacle> obstacles;
  // The map is ordered by address, which may differ from run to run; TakeData sorts the obstacles
  // afterwards.
  for (const auto& [obstacle, cells] : found) {
    LargeObstacle large{.row = 99, .col = 99};
    int lastRow = 0, lastCol = 0;
    for (const auto& [row, col] : cells) {
      large.row = std::min(large.row, row), large.col = std::min(large.col, col);
      lastRow = std::max(lastRow, row), lastCol = std::max(lastCol, col);
    }
    if (large.row < 0) continue;  // it was kept
    large.rows = lastRow - large.row + 1, large.cols = lastCol - large.col + 1;
    // The own cell is kept relative to the upper left corner: an obstacle on rows 2 to 3 whose own
    // cell is in row 3 gets 1 here. Moving it then takes just a new corner.
    large.ownRow = obstacle->SelfTiled->Row() - keptRows - large.row;
    large.ownCol = obstacle->SelfTiled->Col() - large.col;
    large.block = config::DrawBlock(obstacle->Id());
    obstacles.push_back(std::move(large));
  }
  return obstacles;
}

void Sort(std::vector<LargeObstacle>& obstacles) {
  std::sort(obstacles.begin(), obstacles.end(), [](const LargeObstacle& a, const LargeObstacle& b) {
    return std::pair(a.row, a.col) < std::pair(b.row, b.col);
  });
}

// Ways may be drawn smaller than their board.
std::string WordAt(const Cells& cells, int row, int col) {
  return size_t(row) < cells.size() && size_t(col) < cells[size_t(row)].size()
             ? cells[size_t(row)][size_t(col)]
             : ".";
}

std::string& OwnCell(BoardDrawing& board, const LargeObstacle& large) {
  return board.cells.at(size_t(large.row + large.ownRow)).at(size_t(large.col + large.ownCol));
}

// Large ones are lifted off their cells, so that these can be moved by themselves. Some are drawn by another stage than
// they begin with.
void LiftOff(BoardDrawing& board, LargeObstacle& large) {
  std::string& cell = OwnCell(board, large);
  const std::vector<std::string> blocks = BlocksOf(cell);
  // If the cell doesn't show the block that the game names, the last one drawn there is taken for
  // it.
  if (std::find(blocks.begin(), blocks.end(), large.block) == blocks.end()) large.block = blocks.back();
  cell.erase(cell.find(large.block), large.block.size());
  // Marks a cell that was emptied here, other than one drawn as empty. A cell "{364}" becomes "_",
  // and Write makes it "{364}" again.
  if (cell.empty()) cell = "_";
  for (const auto& [kind, cells] : board.ways) {
    large.isLine |=
        kind.starts_with("path") && WordAt(cells, large.row + large.ownRow, large.col + large.ownCol) != ".";
  }
}

// Cows, dogs and bars of ice go to the right or down, whatever their line says.
bool HasFixedWay(const LargeObstacle& large) {
  return large.block.starts_with("{1004") || large.block == "{10017}" || large.block == "{10030}";
}

// Moves each line of data that names a cell to the obstacle whose own cell that is. Other rules,
// and data without a cell, stay where they are.
void TakeData(BoardDrawing& board) {
  for (auto line = board.rules.begin(); line != board.rules.end();) {
    const int guid = line->starts_with("data") ? NumberIn(*line, NameOfCell(*line)) : -1;
    if (guid < 0) {
      ++line;
      continue;
    }
    const int row = guid / kGuidsInRow - board.keptRows, col = guid % kGuidsInRow;
    auto large = std::find_if(board.obstacles.begin(), board.obstacles.end(), [&](const LargeObstacle& each) {
      return each.row + each.ownRow == row && each.col + each.ownCol == col;
    });
    // Where no obstacle lies, a new record carries the line, so that it moves along with the board
    // too. Inserting can move the whole list, so the iterator is taken from the result.
    if (large == board.obstacles.end()) large = board.obstacles.insert(large, {.row = row, .col = col});
    // Lines with a total run from a first cell to a last one. A mirror has to put their beginning
    // at the other end, unless their way is fixed.
    large->isLine |= NumberIn(*line, "TotalCount") >= 0 && !HasFixedWay(*large);
    large->data = *line;
    line = board.rules.erase(line);
  }
  Sort(board.obstacles);
}

// --- writing ---

void Write(std::string& text, const Cells& cells) {
  // Each column is as wide as its longest word: below "{364}" a single letter gets four blanks.
  // Blanks at the end of a line are cut off.
  std::vector<size_t> widths;
  for (const auto& row : cells) {
    widths.resize(std::max(widths.size(), row.size()));
    for (size_t col = 0; col < row.size(); ++col) widths[col] = std::max(widths[col], row[col].size());
  }
  for (const auto& row : cells) {
    std::string line = " ";
    for (size_t col = 0; col < row.size(); ++col)
      line += ' ' + row[col] + std::string(widths[col] - row[col].size(), ' ');
    text += line.substr(0, line.find_last_not_of(' ') + 1) + '\n';
  }
}

// The board comes as a copy, because blocks are put back into its cells and data into its rules;
// the drawing itself keeps them apart.
void Write(std::string& text, BoardDrawing board) {
  for (const LargeObstacle& large : board.obstacles) {
    std::string& cell = OwnCell(board, large);
    // A block takes the place of an empty mark; otherwise it goes behind what the cell still has.
    if (!large.block.empty()) cell = (cell == "_" || cell == "." ? "" : cell) + large.block;
    if (large.data.empty()) continue;
    std::string& data = board.rules.emplace_back(large.data);
    // Undoes what TakeData did: kept rows are added again before the number is formed.
    const int row = large.row + large.ownRow + board.keptRows;
    SetNumber(data, NameOfCell(data), row * kGuidsInRow + large.col + large.ownCol);
  }
  for (const std::string& rule : board.rules) text += rule + '\n';
  text += "\nboard\n";
  Write(text, board.cells);
  for (const auto& [kind, cells] : board.ways) {
    text += '\n' + kind + '\n';
    Write(text, cells);
  }
}

// --- moving ---

// Two blocks, ways or words that a mirror turns into each other.
using Twins = std::vector<std::pair<std::string, std::string>>;

void Swap(std::string& word, const Twins& twins) {
  for (const auto& [a, b] : twins) {
    if (word == a || word == b) {
      word = word == a ? b : a;
      return;
    }
  }
}

// Walls stand at the left or the upper edge of a cell: after a mirror at that of the next one.
void MoveWalls(Cells& cells, const std::set<std::string>& walls, int rowStep, int colStep) {
  // Walls are gathered in a table of their own, so that none is moved twice. It is as wide as the
  // first row, so the rows must be equally long. On nine columns a wall left of column 2 lies
  // right of column 6 once the row is reversed, which is the left edge of column 7.
  Cells found(cells.size(), std::vector<std::string>(cells[0].size()));
  for (size_t row = 0; row < cells.size(); ++row) {
    for (size_t col = 0; col < cells[row].size(); ++col) {
      std::string rest;
      for (const std::string& block : BlocksOf(cells[row][col])) {
        if (!walls.contains(block)) {
          // A wall that stood on the outer edge has no next cell and is left out.
          rest += block;
        } else if (row + size_t(rowStep) < cells.size() && col + size_t(colStep) < cells[row].size()) {
          found[row + size_t(rowStep)][col + size_t(colStep)] += block;
        }
      }
      cells[row][col] = rest.empty() ? "." : rest;
    }
  }
  for (size_t row = 0; row < cells.size(); ++row) {
    for (size_t col = 0; col < cells[row].size(); ++col) {
      const std::string& wall = found[row][col];
      if (!wall.empty()) cells[row][col] = cells[row][col] == "." ? wall : cells[row][col] + wall;
    }
  }
}

// Swaps the two numbers of a direction: Mirror gives 3 and 4, TurnOver 1 and 2. Data without a
// direction stays as it is.
void SwapDirection(LargeObstacle& large, int a, int b) {
  if (HasFixedWay(large)) return;
  const auto turn = [=](int way) { return way == a ? b : way == b ? a : way; };
  SetNumber(large.data, "Direction", turn(NumberIn(large.data, "Direction")));
  if (large.block != "{364}") return;  // the vacuum cleaner's way is the last digit of its number
  const int packed = NumberIn(large.data, "StartRandomIndex");
  // Just the last digit is turned: with 3 and 4, 123 becomes 124.
  SetNumber(large.data, "StartRandomIndex", packed / 10 * 10 + turn(packed % 10));
}

// "drop penguin every 3 at 1 9": the columns.
void MirrorDrops(std::string& rule, int cols) {
  // Columns count from 1 here, so on nine columns 3 and 5 become 7 and 5, written as "5 7". Drops
  // that name no columns are left alone.
  std::vector<std::string> words = WordsOf(rule);
  const auto at = std::find(words.begin(), words.end(), "at");
  if (words[0] != "drop" || at == words.end()) return;
  for (auto column = at + 1; column != words.end(); ++column)
    *column = std::to_string(cols + 1 - std::stoi(*column));
  std::sort(at + 1, words.end());
  rule = Join(words);
}

// Whether a line can be taken twice, or away, without tearing anything.
bool IsLoose(const BoardDrawing& board, Line line, int at) {
  const bool isRow = line == Line::Row;
  const auto isAcross = [&](const LargeObstacle& large) {
    const int first = isRow ? large.row : large.col, count = isRow ? large.rows : large.cols;
    return at >= first && at < first + count;
  };
  // Any obstacle that the line crosses forbids the change, even one of a single cell that is
  // recorded for its data.
  if (std::any_of(board.obstacles.begin(), board.obstacles.end(), isAcross)) return false;
  const int count = isRow ? board.Cols() : board.Rows();
  const auto wordAt = [&](const Cells& cells, int i) {
    return isRow ? WordAt(cells, at, i) : WordAt(cells, i, at);
  };
  for (int i = 0; i < count; ++i) {
    for (const auto& [kind, cells] : board.ways) {
      const std::string word = wordAt(cells, i);
      if (word == "." || word == "-") continue;
      // A way may pass straight through: in a row "^" and "v" can be repeated or taken out and the
      // way still joins up. Any other word would be torn or doubled. Of the groups, just the
      // ribbons stand in the way.
      if (kind.starts_with("groups") ? kind == "groups ribbons"
                                     : word != (isRow ? "^" : "<") && word != (isRow ? "v" : ">"))
        return false;
    }
    for (const std::string& block : BlocksOf(wordAt(board.cells, i))) {
      // A wall would be doubled or lost together with its line.
      if (block == "^" || block == "|") return false;
    }
  }
  return true;
}

// The change gets the list of rows when a row is meant, and each row by itself when it is a
// column, so it must cope with both types. Obstacles beyond the line move by the shift; IsLoose
// must have ruled out any that lie across it.
template <class Change>
void ChangeLine(BoardDrawing& board, Line line, int at, int shift, Change change) {
  const auto inCells = [&](Cells& cells) {
    if (line == Line::Row) return change(cells);
    for (auto& row : cells) change(row);
  };
  inCells(board.cells);
  for (auto& [kind, cells] : board.ways) inCells(cells);
  for (LargeObstacle& large : board.obstacles) {
    int& first = line == Line::Row ? large.row : large.col;
    if (first > at) first += shift;
  }
}

}  // namespace

// A block is a single character or everything from one brace to the other: "a{364}." gives "a",
// "{364}" and ".". Without a closing brace the rest of the cell is one block.
std::vector<std::string> BlocksOf(const std::string& cell) {
  std::vector<std::string> blocks;
  for (size_t at = 0; at < cell.size();) {
    const size_t end = cell[at] == '{' ? std::min(cell.find('}', at), cell.size() - 1) : at;
    blocks.push_back(cell.substr(at, end + 1 - at));
    at = end + 1;
  }
  return blocks;
}

std::vector<std::string> WordsOf(const std::string& line) {
  std::istringstream in(line.substr(0, line.find("//")));
  return {std::istream_iterator<std::string>(in), {}};
}

LevelDrawing::LevelDrawing(std::string_view source) {
  // The whole text is parsed first, since reading it line by line below uses it up.
  const config::LevelScriptableData data = config::ParseLevel(source);
  if (source.starts_with("//")) idea = TakeLine(source).substr(3);
  boards.emplace_back();
  while (!source.empty()) {
    // Gaps shrink to one blank and comments fall away, so names of sections can be compared as a
    // whole.
    const std::string line = Join(WordsOf(TakeLine(source)));
    BoardDrawing& board = boards.back();
    if (line == "next") {
      boards.emplace_back();
    } else if (line == "board") {
      board.cells = TakeCells(source);
    } else if (line == "belts" || line == "portals" || line == "falls" || line.starts_with("path") ||
               line.starts_with("groups")) {
      board.ways.emplace_back(line, TakeCells(source));
    } else if (!line.empty()) {
      // The line stays among the rules as well, so that it is written again.
      if (line.starts_with("keep")) board.keptRows = std::stoi(line.substr(5));
      board.rules.push_back(line);
    }
  }
  // Boards and parsed levels are walked in step, one "next" for each link of the chain. Obstacles
  // must be found and lifted off before the data is taken, which looks for them by their own cells
  // and asks for their blocks.
  const config::LevelScriptableData* played = &data;
  for (BoardDrawing& board : boards) {
    board.obstacles = FindLarge(*played, board.keptRows);
    for (LargeObstacle& large : board.obstacles) LiftOff(board, large);
    TakeData(board);
    played = played->NextLevelData.get();
  }
}

std::string LevelDrawing::Write() const {
  std::string text = "// " + idea + '\n';
  for (size_t i = 0; i < boards.size(); ++i) {
    if (i > 0) text += "\nnext\n";
    // Needs the namespace: within the class the plain name would find the member.
    tests::Write(text, boards[i]);
  }
  return text;
}

void Mirror(LevelDrawing& level) {
  for (BoardDrawing& board : level.boards) {
    const int cols = board.Cols();
    for (auto& row : board.cells) std::reverse(row.begin(), row.end());
    ChangeBlocks(board, [](std::string& block) {
      Swap(block, {{"{44}", "{45}"}, {"{49}", "{50}"}});
    });  // bottles
    // Comes after the rows were reversed, as it moves each wall on from the cell's new place.
    MoveWalls(board.cells, {"|", "{203}"}, 0, 1);
    for (auto& [kind, cells] : board.ways) {
      for (auto& row : cells) {
        // Short rows are filled up first; three words on nine columns would otherwise land in
        // columns 0 to 2 instead of 6 to 8.
        row.resize(size_t(cols), ".");
        std::reverse(row.begin(), row.end());
        for (std::string& word : row) Swap(word, {{"<", ">"}});
      }
    }
    for (LargeObstacle& large : board.obstacles) {
      // On nine columns an obstacle over columns 1 and 2 comes to begin at 9 - 1 - 2 = 6. A line's
      // first cell goes to its other end, while the rest keep their own cell where it is in the
      // rectangle.
      large.col = cols - large.col - large.cols;
      if (large.isLine) large.ownCol = large.cols - 1 - large.ownCol;
      SwapDirection(large, 3, 4);
    }
    for (std::string& rule : board.rules) MirrorDrops(rule, cols);
    Sort(board.obstacles);
  }
}

// Works as Mirror does, with rows for columns. Rules about drops name columns and so stay valid.
void TurnOver(LevelDrawing& level) {
  for (BoardDrawing& board : level.boards) {
    const int rows = board.Rows();
    std::reverse(board.cells.begin(), board.cells.end());
    ChangeBlocks(board, [](std::string& block) { Swap(block, {{"{42}", "{43}"}, {"{47}", "{48}"}}); });
    MoveWalls(board.cells, {"^", "{204}"}, 1, 0);
    for (auto& [kind, cells] : board.ways) {
      // Ways drawn with fewer rows are filled up below before they are turned. Each needs at least
      // one row, which gives the width.
      cells.resize(size_t(rows), std::vector<std::string>(cells[0].size(), "."));
      std::reverse(cells.begin(), cells.end());
      for (auto& row : cells) {
        for (std::string& word : row) Swap(word, {{"^", "v"}});
      }
    }
    for (LargeObstacle& large : board.obstacles) {
      large.row = rows - large.row - large.rows;
      if (large.isLine) large.ownRow = large.rows - 1 - large.ownRow;
      SwapDirection(large, 1, 2);
    }
    Sort(board.obstacles);
  }
}

// The copy is put in at the same index, so what lay beyond moves on by one. Ways that don't reach
// so far keep their size. When the line isn't loose, nothing changes.
bool Double(BoardDrawing& board, Line line, int at) {
  if (!IsLoose(board, line, at)) return false;
  ChangeLine(board, line, at, 1, [at](auto& cells) {
    if (size_t(at) >= cells.size()) return;
    const auto twin = cells[size_t(at)];
    cells.insert(cells.begin() + at, twin);
  });
  return true;
}

// The counterpart of Double: what lies beyond moves back by one, under the same conditions.
bool Drop(BoardDrawing& board, Line line, int at) {
  if (!IsLoose(board, line, at)) return false;
  ChangeLine(board, line, at, -1, [at](auto& cells) {
    if (size_t(at) < cells.size()) cells.erase(cells.begin() + at);
  });
  return true;
}

}  // namespace tests
