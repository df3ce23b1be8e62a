#pragma once
// A level played by a test, step by step and unseen:
//
//   BoardGame game("moves 5 ...", 7);           // a level in letters (config/level/LevelSource.h), a seed
//   game.Swipe(2, 3, Direction::Up);            // and on until the board rests
//   EXPECT_EQ(game.Picture(), ...);
//
// Rows and columns are those of the picture: from its upper left corner.
#include <gtest/gtest.h>

#include <map>
#include <string>
#include <string_view>

#include "board/blockers/core/BlockerManager.h"
#include "board/map/TiledMap.h"
#include "level/LevelManager.h"
#include "support/Content.h"

namespace tests {

struct PlayOptions {
  int stepsEach = 1;     // with each drawn frame; 0: two frames for each step
  bool isShown = false;  // on a board that is seen
  board::BlockerManager::Reuse reuse = board::BlockerManager::Reuse::AfterRest;
};

class BoardGame {
 public:
  explicit BoardGame(std::string_view source, int seed = 1, PlayOptions options = {});
  BoardGame(config::LevelScriptableData data, int seed, PlayOptions options = {});
  ~BoardGame();

  level::LevelManager& Level() { return level::LevelManager::Instance(); }
  board::TiledMap& Map() { return Level().Map(); }
  board::Tiled& At(int row, int col) {
    return *Map().GetTiled(row + Map().BoardTopRow(), col + Map().BoardLeftCol());
  }

  void Swipe(int row, int col, board::Direction way);
  void Tap(int row, int col);
  bool Rest();  // plays on until the board rests; false when it doesn't
  void Step(int count = 1);
  void Refill(std::string_view picture);  // puts these pieces onto the board, "." where one may stay

  // Puts the level away, as the game does when it is closed, and goes on with it.
  std::string Leave();
  void GoOn(const std::string& record);

  int Missing(int target);        // what the level still wants of it
  int Count(bool (*is)(int id));  // obstacles and pieces of these kinds
  int Count(int id);              // and of this one
  // One line for each row that holds cells: each piece and what lies on it, as the level's source draws them;
  // "." for none, "-" where there is no cell.
  std::string Picture();
  std::string Faults();  // what must not be while the board rests; empty when all is well

 private:
  void Begin(config::LevelScriptableData data, int seed);
  PlayOptions m_options;
};

std::string PlainLevel(std::string_view board);  // nine moves, four colours, nothing to be reached
void LoadBoardTables();                          // as they are in content/
bool HasLevel(int number);
config::LevelScriptableData ReadLevel(int number);
bool IsDrawnByHand(int number);  // not made of another one by tools/vary
// The trials, and those of the path: all that were drawn by hand, every tenth of the others.
std::map<std::string, config::LevelScriptableData> AllLevels();

}  // namespace tests
