// Levels of several boards: one that is cleared leads on to the next.
#include "app/LevelRecord.h"
#include "board/moves/FSM.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "board/view/TiledMapMono.h"
#include "engine/base/JsonFields.h"
#include "level/FeaturesInLevel.h"
#include "level/MachinePlayer.h"
#include "level/RecordLevelData.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using namespace board;

// Three reds make a line and clear the first board.
constexpr const char* kFirst = R"(moves 9
colors red green blue yellow
target red 3
board
  g  b  g  b  y
  r  r  b  r  y
  b  g  r  y  b
  y: g  b  O  g
)";
// The same opening for the same swipe, but 40 reds are wanted, so the first match doesn't end this
// board.
constexpr const char* kMany = R"(moves 9
colors red green blue yellow
target red 40
board
  g  b  g  b  y
  r  r  b  r  y
  b  g  r  y  b
  y  g  b  y  g
)";
constexpr const char* kFall = R"(
next
target green 20
board
  .  .  .  .  .
  .  1  .  .  .
  .  .  .  .  .
  .  .  1  .  .
)";
// With keep 2, the lower two of the first board's four rows become the upper two of this one, and
// the rows written here come in below them. kFall keeps none.
constexpr const char* kScroll = R"(
next
target green 20
keep 2
board
  .  .  .  .  .
  .  .  .  1  .
)";

// The red at row 2, column 2 goes up into the gap of "r r b r" and makes four in a row: enough for
// kFirst, far too few for kMany. Only one step is made, so the caller has to step or rest until
// the match has had its effect.
void Clear(BoardGame& game) {
  game.Level().OnBeginDrag(2, 2, Direction::Up);
  game.Step();
}

// It stands until the target is reached, however much a buff lets each piece count for.
TEST(MultiBoardTest, WallCountsAsTheTargetDoes) {
  struct Twice : LevelFeatures {
    int CountsFor(int) override { return 2; }
  };
  BoardGame game(std::string(kMany) + kFall, 3);
  game.Level().SetFeatures(std::make_unique<Twice>());
  Clear(game);
  game.Step(100);  // until the sparks have arrived
  const int left = game.Level().MultiBoardScroll().Wall().NeedCollectCount();
  // At least three reds at two each are gone, which leaves 34 at most. Falling pieces may match
  // further, so it is a bound and no exact number; but whatever comes off comes off in twos.
  EXPECT_LE(left, 40 - 3 * 2);
  EXPECT_EQ(left % 2, 0);
  // The usual features go back in, so that nothing played later counts double. The checks above
  // are EXPECTs, which don't return, so this line is reached even when they fail.
  game.Level().SetFeatures(std::make_unique<level::FeaturesInLevel>());
}

TEST(MultiBoardTest, WallCountsWhatIsStillToBeCollected) {
  BoardGame game(std::string(kFirst) + kFall, 3);
  const WallTntBlocker& wall = game.Level().MultiBoardScroll().Wall();
  EXPECT_EQ(wall.NeedCollectCount(), 3);
  // The wall has to follow a target that grows, too. The extra red is taken back before the move,
  // so that the board still needs 3.
  game.Map().ChangeTargetCount(BlockerID::baseredid, 1);
  EXPECT_EQ(wall.NeedCollectCount(), 4);
  game.Map().ChangeTargetCount(BlockerID::baseredid, -1);
  Clear(game);
  while (!game.Level().InMapChanging) game.Step();
  EXPECT_GT(wall.NeedCollectCount(), 0) << "the sparks are on their way";
  EXPECT_FALSE(game.Level().IsReady());
  game.Rest();
  EXPECT_FALSE(wall.IsBuilt()) << "below the last board there is none";
  EXPECT_EQ(game.Level().UnlockMapIndex, 1);
  // Only the swipe was paid for, 9 - 1; the change of boards costs no move, and what is left
  // carries over.
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 8);
  EXPECT_TRUE(game.Level().IsReady());
  EXPECT_EQ(game.Faults(), "");
}

TEST(MultiBoardTest, SharedRowsStayAsTheyAre) {
  BoardGame game(std::string(kFirst) + kScroll, 3);
  Clear(game);
  while (!game.Level().InMapChanging) game.Step();
  const std::string before = game.Picture();
  while (game.Level().UnlockMapIndex == 0) game.Step();
  // Taken in the very step in which the index goes up, before anything can move on the new board.
  // The lower half of the first picture has to be the upper half of this one.
  const std::string after = game.Picture();
  EXPECT_EQ(before.substr(before.size() / 2), after.substr(0, before.size() - before.size() / 2))
      << before << after;
}

// Its next boards would lie over the first one. Who has just played it knows the way.
TEST(MultiBoardTest, ALongLevelIsSeenFromItsEndOnlyAsItIsNew) {
  BoardGame game(std::string(kMany) + kScroll, 3, {.isShown = true});
  // How far the shown board stands above its own place; 0 once it is there.
  const auto above = [&] { return game.Map().Mono()->GetNode().LocalPosition().y - game.Map().Position().y; };
  ASSERT_TRUE(game.Level().PrepareGame(3));
  EXPECT_GT(above(), Tiled::HEIGHT);
  game.Level().PlayGame();
  game.Step(300);
  EXPECT_EQ(above(), 0);
  EXPECT_TRUE(game.Level().IsReady());
  ASSERT_TRUE(game.Level().AgainGame());
  EXPECT_EQ(above(), 0);
}

// The panel shows the next one's targets by then.
TEST(MultiBoardTest, WhatStillFliesCountsForItsOwnBoard) {
  BoardGame game(std::string(kMany) + kScroll, 3, {.isShown = true});
  game.Map().OnGetTargetPos(*game.Level().TargetDataList, {});
  struct Panel {
    void OnCount(int, int count, bool) { counted += count; }
    int counted = 0;
  } panel;
  // Kept in a variable, since the same listener must be handed back for removal. That has to
  // happen before the panel goes out of scope, as the listener points to it.
  const auto heard = engine::On<&Panel::OnCount>(&panel);
  core::EventDispatcher::AddListener(event::TargetCountChange, heard);
  Clear(game);
  while (game.Missing(BlockerID::baseredid) == 40) game.Step();
  const int there = panel.counted;
  // Raised by hand while other reds are still flying, as if the next board had already taken over.
  // What arrives in the 200 steps after that must not reach the panel.
  ++game.Level().UnlockMapIndex;
  game.Step(200);
  core::EventDispatcher::RemoveListener(event::TargetCountChange, heard);
  EXPECT_EQ(panel.counted, there);
}

TEST(MultiBoardTest, NobodyMovesBeforeTheNextBoardRests) {
  for (const char* next : {kFall, kScroll}) {
    BoardGame game(std::string(kFirst) + next, 3);
    Clear(game);
    while (game.Level().UnlockMapIndex == 0 || game.Level().InMapChanging) game.Step();
    int steps = 0;
    for (; !FSM::Instance().IsFinished(); ++steps) {
      ASSERT_FALSE(FSM::Instance().IsContinueMatch()) << steps;
      game.Step();
    }
    // Had the loop not run at all, the check inside it would have proved nothing.
    EXPECT_GT(steps, 0);
    EXPECT_TRUE(FSM::Instance().IsContinueMatch());
  }
}

// Stands in for the stored level: it makes itself the current record for as long as it lives, and
// each Save replaces the text, so the latest state is what remains. Declared before the game, it
// is destroyed after it.
struct CutOffLevel : app::LevelRecord {
  CutOffLevel() { SetCurrent(this); }
  ~CutOffLevel() override { SetCurrent(nullptr); }
  void Save(int /*movesToCome*/) override {
    text = engine::ToJson(level::LevelManager::Instance().Record()).Dump();
  }
  std::string text;
};

// Takes up the level from the kept text alone, by way of JSON, so a field that isn't written or
// read back shows up as a difference. A Save must have come first.
void GoOn(BoardGame& game, const CutOffLevel& kept) {
  level::RecordLevelData record;
  engine::FromJson(engine::Json::Parse(kept.text), record);
  ASSERT_TRUE(game.Level().PrepareGame(record));
  game.Level().PlayGame();
  game.Rest();
}

TEST(MultiBoardTest, LastMoveStillLeadsToTheNextBoard) {
  std::string level = std::string(kFirst) + kFall;
  // The first seven characters are "moves 9", so the swipe in Clear is the only move there is. The
  // next board must still come, and only there is the level lost.
  level.replace(0, 7, "moves 1");
  for (bool isCutOff : {false, true}) {
    CutOffLevel kept;
    BoardGame game(level, 3);
    Clear(game);
    while (!game.Level().InMapChanging) game.Step();
    game.Step();
    isCutOff ? GoOn(game, kept) : void(game.Rest());
    EXPECT_EQ(game.Level().UnlockMapIndex, 1) << "where more moves are offered";
    EXPECT_EQ(game.Level().State, CurLevelState::Lose);
  }
}

TEST(MultiBoardTest, ChangeThatIsCutOffBeginsAgain) {
  for (const char* next : {kFall, kScroll}) {
    CutOffLevel kept;
    BoardGame game(std::string(kFirst) + next, 3);
    Clear(game);
    game.Rest();
    // What the game comes to undisturbed. Each round below starts the same game with the same
    // number and cuts it off that many steps into the change, so all must end on this picture.
    const std::string end = game.Picture();
    ASSERT_EQ(game.Level().UnlockMapIndex, 1);
    for (int steps : {0, 20, 60, 100, 140, 200}) {
      SCOPED_TRACE(steps);
      ASSERT_TRUE(game.Level().PrepareGame(3));
      game.Level().PlayGame();
      game.Rest();
      Clear(game);
      while (!game.Level().InMapChanging) game.Step();
      game.Step(steps);
      GoOn(game, kept);
      EXPECT_EQ(game.Picture(), end);
      EXPECT_EQ(game.Level().UnlockMapIndex, 1);
    }
  }
}

TEST(MultiBoardTest, BoardThatCantBeBuiltEndsTheLevel) {
  BoardGame game(std::string(kFirst) + "\nnext\ntarget green 20\nboard\n - -\n", 3);
  Clear(game);
  game.Rest();
  // The text names a further board, but the first target was reached, so the level counts as won
  // and doesn't wait for a board that never comes.
  EXPECT_EQ(game.Level().State, CurLevelState::Win);
  EXPECT_TRUE(game.Level().IsOver());
}

// The machine wins each of them, with one of a few seeds and more moves.
TEST(MultiBoardTest, EveryTrialIsWonOnItsLastBoard) {
  int found = 0;
  for (auto [name, data] : AllLevels()) {
    if (!data.AllowSerializeNextLevel) continue;
    ++found;
    // The name and data are copies, so the doubled limit stays within this round.
    data.limit *= 2;
    SCOPED_TRACE(name);
    bool isWon = false;
    for (int seed = 1; seed <= 8 && !isWon; ++seed) {
      BoardGame game(data, seed);
      while (game.Level().IsReady()) {
        level::MachinePlayer::Play(game.Level(), level::MachinePlayer().Choose(game.Level()));
        game.Rest();
        ASSERT_EQ(game.Faults(), "");
      }
      ASSERT_TRUE(game.Level().IsOver());
      // A win alone isn't enough; no board may be left to go to. The first seed that manages it
      // ends the search.
      isWon = game.Level().State == CurLevelState::Win && !game.Level().HasNextMap();
    }
    EXPECT_TRUE(isWon);
  }
  // Guards the filter above: if no level had several boards, the loop would pass without playing
  // one.
  EXPECT_GE(found, 5);
}

}  // namespace
}  // namespace tests
