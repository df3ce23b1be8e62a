// A whole try, told to analytics by a share of the players who buy.
#include "analytics/ReportListener.h"
#include "board/blockers/core/BlockerID.h"
#include "board/map/BoardEvents.h"
#include "core/Encoding.h"
#include "level/replay/ReplayWriter.h"
#include "player/User.h"
#include "records/OperationsRecord.pb.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::Direction;

// The fixture is itself the listener, so a test plays a game, ends it and then reads what arrived.
// The user is shared by the whole program, which is why the destructor resets what the tests set
// on it.
struct ReplayTest : testing::Test, analytics::ReportListener {
  ~ReplayTest() override { player::User::Reset(); }
  void OnReport(std::string_view name, const analytics::Parameters& parameters) override {
    // Reports of other names come through here as well and must not be counted.
    if (name != "Replay_Upload_New") return;
    ++sent;
    // The first parameter's value is the whole record, serialized and then put into Base64.
    // Parsing clears the message beforehand, so a second report replaces the first and doesn't add
    // to it.
    EXPECT_TRUE(record.ParseFromString(core::Base64Decode(parameters.at(0).second)));
  }

  // One move that comes to nothing, two that don't, coins and a booster; then the player gives up.
  void PlayAndGiveUp(int segment, bool isPaying) {
    // A segment of 999 together with a paying user gets a report; TellsNothingOfOthers changes one
    // of the two at a time and expects none.
    player::User::Instance().UserSegment = segment;
    player::User::Instance().PurchaseMode = isPaying;
    BoardGame game(PlainLevel("g b r y g\nr r g r b\ny b y b g\nb g b y b\n"));
    // Rows count from the top of the picture. Here the bottom row b g b y b becomes g b b y b,
    // which lines up nothing; the next swipe brings the r of the top row down and makes r r r r.
    game.Swipe(3, 0, Direction::Right);
    game.Swipe(0, 2, Direction::Down);
    level::ReplayWriter::Instance().AddCoin(-300);
    level::ReplayWriter::Instance().AddBoosterUse(&game.At(1, 1), 7);
    core::EventDispatcher::Notify(board::event::GameFailed, "exit");
    // The second notice of the same failure must not send a second report.
    core::EventDispatcher::Notify(board::event::GameFailed, "exit");
  }
  int sent = 0;
  Game::Proto::OperationsRecord record;
};

TEST_F(ReplayTest, TellsATryOnceMoveByMove) {
  PlayAndGiveUp(999, true);
  EXPECT_EQ(sent, 1);
  std::vector<int> operations;
  for (const auto& item : record.user_operation()) operations.push_back(item.operation());
  // In order of play: 3 is the swipe to the right, 6 the swipe down, 140000 the coins and 40007
  // the use of booster 7. The swipe that matched nothing is listed too, though only the other one
  // counts as settled below.
  EXPECT_EQ(operations, (std::vector{3, 6, 140000, 40007}));
  EXPECT_EQ(record.user_operation(2).opargs(), -300);
  EXPECT_EQ(record.target_collect_scale_size(), 1) << "one settled move";
  EXPECT_GE(record.block_destroy_count(0), 3);
  EXPECT_GE(record.tiled_destroy_scale(0), 3 / 20.f) << "of the board's own cells";
  EXPECT_EQ(record.can_match_count_size(), 2) << "the board before it, and after";
}

TEST_F(ReplayTest, AStageOfAnObstacleIsDestroyedAsAPieceIs) {
  player::User::Instance().UserSegment = 999;
  player::User::Instance().PurchaseMode = true;
  // Each game overwrites the record, so its count is returned by value before the next game is
  // played. Swapping down at column 2 makes r r r, with the cell under test right below the middle
  // one.
  const auto destroyed = [this](const std::string& belowMatch) {
    BoardGame game(PlainLevel("g b r y g\nr r g b b\ny b " + belowMatch + " b g\nb g b y b\n"));
    game.Swipe(0, 2, Direction::Down);
    core::EventDispatcher::Notify(board::event::GameFailed, "exit");
    return record.block_destroy_count(0);
  };
  const int cookieOfTwoStages = destroyed("2"), piece = destroyed("y");
  EXPECT_EQ(cookieOfTwoStages, piece + 1);
}

TEST_F(ReplayTest, TheNextBoardBeginsAnew) {
  player::User::Instance().UserSegment = 999;
  player::User::Instance().PurchaseMode = true;
  // Both boards have the same layout, so one swipe serves for both. On the first it makes r r r,
  // exactly the three reds asked for, and the level goes on to the second.
  BoardGame game(
      "moves 9\ntarget red 3\ncolors red green blue yellow\nboard\ng b r y g\nr r g b b\ny b y b g\nb g b y "
      "b\n\n"
      "next\ntarget red 99\nboard\ng b r y g\nr r g b b\ny b y b g\nb g b y b\n");
  game.Swipe(0, 2, Direction::Down);
  // Without this the second swipe might be played on the wrong board and the figures below would
  // mean nothing.
  ASSERT_EQ(game.Level().UnlockMapIndex, 1);
  game.Swipe(0, 2, Direction::Down);
  core::EventDispatcher::Notify(board::event::GameFailed, "exit");
  ASSERT_EQ(record.target_collect_scale_size(), 2);
  EXPECT_GT(record.target_collect_scale(1), 0) << "of 99, not of those before";
}

// As items that bring one piece each, whatever they came with; a line says which way it lies.
TEST_F(ReplayTest, NamesThePiecesThatBoostersBring) {
  namespace Id = board::BlockerID;
  player::User::Instance().UserSegment = 999;
  player::User::Instance().PurchaseMode = true;
  BoardGame game(PlainLevel("g b r y g\nr r g r b\ny b y b g\nb g b y b\n"));
  auto& writer = level::ReplayWriter::Instance();
  for (int id : {Id::multicolor, Id::package, Id::vertical, Id::squareid})
    writer.AddPreBooster(game.At(1, 1), id);
  writer.AddSentPiece(game.At(1, 1), Id::horizontal);
  core::EventDispatcher::Notify(board::event::GameFailed, "exit");
  std::vector<std::pair<int, int>> told;
  for (const auto& item : record.user_operation()) told.emplace_back(item.operation(), item.opargs());
  // The pairs stand in the order of the calls. Both lines end in 11, whether added before the
  // level (10011) or sent (130011), so only the argument tells vertical from horizontal; the
  // others carry -1.
  EXPECT_EQ(told,
            (std::vector<std::pair<int, int>>{
                {10000, -1}, {10012, -1}, {10011, Id::vertical}, {10013, -1}, {130011, Id::horizontal}}));
  EXPECT_EQ(record.user_id(), "test_user_id");
}

TEST_F(ReplayTest, CanBePlayedBack) {
  const std::string level = PlainLevel("g b r y g\nr r g r b\ny b y b g\nb g b y b\n");
  player::User::Instance().UserSegment = 999;
  player::User::Instance().PurchaseMode = true;
  std::string end;
  {
    BoardGame game(level, 77);
    game.Swipe(0, 2, Direction::Down);
    game.Swipe(3, 0, Direction::Right);
    game.Swipe(2, 3, Direction::Up);
    // The picture is taken before the failure is told, so it shows the board as the last swipe
    // left it.
    end = game.Picture();
    core::EventDispatcher::Notify(board::event::GameFailed, "exit");
  }
  // The codes the record uses for swipes. The lookup by at() throws on any other code, so the
  // recorded game may hold nothing but swipes.
  const std::map<int, Direction> ways{
      {3, Direction::Right}, {6, Direction::Down}, {9, Direction::Left}, {12, Direction::Up}};
  BoardGame again(level, record.random_seed());
  for (const auto& item : record.user_operation()) {
    // The recorded row and column go to the level as they are. The board must come to rest before
    // the next swipe, as it did in the first game, or the two would drift apart.
    again.Level().OnBeginDrag(item.r(), item.c(), ways.at(item.operation()));
    again.Step();
    EXPECT_TRUE(again.Rest());
  }
  EXPECT_EQ(again.Picture(), end);
}

TEST_F(ReplayTest, TellsNothingOfOthers) {
  PlayAndGiveUp(1000, true);
  PlayAndGiveUp(999, false);
  EXPECT_EQ(sent, 0);
}

}  // namespace
}  // namespace tests
