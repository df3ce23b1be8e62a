/*
 * Starts, plays, leaves and ends levels through the level manager and checks its state after a
 * given number of steps. The fixture builds a running game first and then gives the manager a
 * stage that keeps the callback it gets, so that a test decides when, or whether, the screen
 * answers. Tests that need no such pause set a null stage. The function that picks a variant of a
 * level by the player's segment is checked apart from the fixture.
 */
#include "level/LevelManager.h"

#include "board/falling/FallingManager.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelStage.h"
#include "board/moves/FSM.h"
#include "config/ContentSource.h"
#include "config/level/LevelSource.h"
#include "core/EventDispatcher.h"
#include "engine/content/Content.h"
#include "level/LevelLoader.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::CurLevelState;
using board::Direction;
using board::LevelPlayState;

TEST(LevelVariantsTest, GroupsOfPlayersHaveTheirOwnFirstLevels) {
  // Level 7 of the first 100, in three groups; 3333 is the last segment of the first.
  for (auto [segment, number] : {std::pair{0, 500007}, {3333, 500007}, {3334, 500107}, {9999, 500207}})
    EXPECT_EQ(level::TopNLevelNumber(7, 100, 0, segment), number);
}

// Pushing the r in column 2 of the top row down makes r r r r in the second row, so the tests have
// a move that is sure to match.
constexpr const char* kBoard = "g b r y g\nr r g r b\ny b y b g\n. . . . .\n";

// Answers when the test says so.
struct WaitingStage : board::LevelStage {
  // Only stores the callback. Each new start overwrites the one before, unless the test has moved
  // it out.
  void ShowTargets(Done done) override { waiting = std::move(done); }
  void OnLevelEnd(bool won) override { ended = won ? 1 : 0; }
  Done waiting;
  // Stays at -1 until the end is told, then 0 for a lost level and 1 for a won one.
  int ended = -1;
};

struct LevelManagerTest : testing::Test {
  LevelManagerTest() : game(PlainLevel(kBoard)), level(game.Level()) {
    auto own = std::make_unique<WaitingStage>();
    // The manager owns the stage from here on; this pointer is only borrowed and must not be used
    // once another stage is set.
    stage = own.get();
    level.SetStage(std::move(own));
  }
  BoardGame game;
  level::LevelManager& level;
  WaitingStage* stage;
};

TEST_F(LevelManagerTest, WaitsForItsScreen) {
  // The game was built before the stage was set, so the level has to start again for this stage to
  // be asked.
  level.AgainGame();
  game.Step(100);
  EXPECT_EQ(level.GameState(), LevelPlayState::enFlyAnim);
  EXPECT_FALSE(level.IsReady());
  stage->waiting();
  game.Step(60);
  EXPECT_TRUE(level.IsReady());
}

TEST_F(LevelManagerTest, AnAnswerThatComesTooLateChangesNothing) {
  level.AgainGame();
  // Taken out before the second start stores its own callback, so this one belongs to a start that
  // is over. Calling it must not end the wait of the second.
  auto late = std::move(stage->waiting);
  level.AgainGame();
  late();
  EXPECT_EQ(level.GameState(), LevelPlayState::enFlyAnim);
}

// Left in the middle of a cascade, the next level starts clean.
TEST_F(LevelManagerTest, CanBeLeftAtAnyMoment) {
  level.SetStage(nullptr);
  for (int steps : {1, 5, 12, 20, 40, 70}) {
    level.AgainGame();
    game.Rest();
    // Given to the level directly, so that the steps below decide how far the move gets before the
    // level is left.
    level.OnBeginDrag(game.Map().BoardTopRow(), game.Map().BoardLeftCol() + 2, Direction::Down);
    game.Step(steps);
    level.OnQuit(false);
    // Quitting has to finish the state machine at once, without further steps, or the broken move
    // would run on into the next level.
    EXPECT_TRUE(board::FSM::Instance().IsFinished());
    game.Step(30);
    ASSERT_TRUE(level.AgainGame());
    EXPECT_TRUE(game.Rest()) << steps;
    game.Swipe(0, 2, Direction::Down);
    EXPECT_EQ(game.Faults(), "") << steps;
    // Nine moves less the one just made; the move that was broken off must not be charged to the
    // new game.
    EXPECT_EQ(level.CurrentLevelLimit(), 8) << steps;
  }
}

TEST_F(LevelManagerTest, NoMoveStartsBeforeItsTime) {
  level.AgainGame();
  // The stage hasn't answered yet, so the drag is ignored and all nine moves remain.
  level.OnBeginDrag(game.Map().BoardTopRow(), game.Map().BoardLeftCol() + 2, Direction::Down);
  game.Step(50);
  EXPECT_EQ(level.CurrentLevelLimit(), 9);
}

TEST_F(LevelManagerTest, TellsItsScreenOnceHowItEnded) {
  level.SetCurrentLevelLimit(1);
  game.Swipe(0, 2, Direction::Down);
  EXPECT_EQ(stage->ended, 0);
  // Set back so that a second call would be seen during the hundred steps that follow.
  stage->ended = -1;
  game.Step(100);
  EXPECT_EQ(stage->ended, -1);
}

TEST_F(LevelManagerTest, ABoardWithoutCellsIsRefused) {
  config::LevelScriptableData none;
  for (auto& cell : none.tiledData) cell.type = config::TiledType::None;
  level.SetLevel(level::MakeLevel(none));
  EXPECT_FALSE(level.PrepareGame(1));
}

TEST_F(LevelManagerTest, FindsItsFileByNumber) {
  // Leaves only the files added below: 3 is sound, 4 can't be read and 5 doesn't exist.
  engine::Content::Reset();
  auto file = config::EncodeContent("levels/000003.txt", ReadContent("levels/000003.txt"));
  engine::Content::AddBuiltIn(file.name, file.bytes);
  engine::Content::AddBuiltIn("levels/000004", "damaged");
  level.SetStage(nullptr);
  EXPECT_TRUE(level.StartLevel(3, 7));
  const std::string first = game.Picture();
  // The same level with the same second argument must deal the same board.
  EXPECT_TRUE(level.StartLevel(3, 7));
  EXPECT_EQ(game.Picture(), first);
  EXPECT_FALSE(level.StartLevel(4));
  EXPECT_FALSE(level.StartLevel(5));
  engine::Content::Reset();
}

}  // namespace
}  // namespace tests
