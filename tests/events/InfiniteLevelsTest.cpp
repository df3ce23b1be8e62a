// The levels that follow the last one: cups, gifts, and a new round each week.
#include "events/infinite/InfiniteLevelsManager.h"

#include <thread>

#include "app/device/Platform.h"
#include "app/LevelEntry.h"
#include "engine/loop/Loop.h"
#include "events/infinite/InfiniteLevelGroup.h"
#include "events/infinite/InfiniteLevelTables.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "rewards/DelayRewardManager.h"
#include "support/BoardGame.h"
#include "support/Player.h"
#include "support/Server.h"

namespace {

using namespace events;

// Plays the levels behind the last one, first against a server made of plain fields, then against
// the real group code and a test server. The first fixture is itself the InfiniteLevelServer: a
// test changes round or others, and Refresh() or a won level makes the manager take them in. The
// second lets Refresh() and the engine's loop run until the server's rows show what is expected.
// Both register a server at the start and take it away at the end, so that no pointer to a dead
// fixture is left.
struct InfiniteLevelsTest : tests::Player, InfiniteLevelServer {
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();
  Round round{.number = 1, .secondsLeft = 1000};
  std::vector<InfiniteLevelUserData> others;

  Round CurrentRound() override { return round; }
  std::vector<InfiniteLevelUserData> OthersOfGroup() override { return others; }

  InfiniteLevelsTest() {
    tests::LoadTables({"InfiniteLevelProgressRewardTable", "InfiniteLevelContestRewardTable",
                       "InfiniteLevelDefaultLevelTable", "RewardTable", "BoostProductTable"});
    InfiniteLevelServer::SetCurrent(this);
    // One past the last level: with exactly LevelCount() that level is still to be won, and the
    // event stays closed.
    user().MaxLevel = app::LevelCount() + 1;
    // The manager is told of a win without its number, so the current level has to be one behind
    // INFINITE_LEVEL_OFFSET.
    level::LevelManager::Instance().SetLevel(level::MakeLevel({}, INFINITE_LEVEL_OFFSET + 61));
  }
  ~InfiniteLevelsTest() override { InfiniteLevelServer::SetCurrent(nullptr); }
  static InfiniteLevelUserData Other(const char* id, int rank, int cups) {
    InfiniteLevelUserData other;
    other.user_id = id, other.rank = rank, other.current_badge = cups;
    return other;
  }
  void Win(int count) {
    for (int i = 0; i < count; ++i) levels.OnLevelEnds(LevelEnd::Won);
  }
};

TEST_F(InfiniteLevelsTest, CupsBringGiftsAndEachRoundBeginsAnew) {
  user().MaxLevel = app::LevelCount();
  levels.Refresh();
  EXPECT_FALSE(levels.IsOpen()) << "one level is still to be won";
  user().MaxLevel = app::LevelCount() + 1;
  levels.Refresh();
  ASSERT_TRUE(levels.IsOpen());
  Win(5);
  EXPECT_EQ(levels.Self().current_badge, 5);
  // Five cups have passed two marks of the progress table. Taking the gifts empties the list, and
  // a new round number sets cups and gifts back to nothing.
  EXPECT_EQ(levels.GetCanClaimProgressRewardCount(), 2);
  EXPECT_FALSE(levels.TakeProgressRewards().empty());
  EXPECT_TRUE(levels.TakeProgressRewards().empty()) << "once";

  round.number = 2;
  levels.Refresh();
  EXPECT_TRUE(levels.IsOpen());
  EXPECT_EQ(levels.Self().current_badge, 0);
  EXPECT_EQ(levels.GetCanClaimProgressRewardCount(), 0);
}

TEST_F(InfiniteLevelsTest, WhoOnlyDrawsLevelDoesNotOvertake) {
  // Places 1 and 3 are given, so the player stands second. With two cups he only draws level with
  // the first and stays behind; the third makes it 3 against 2.
  others = {Other("a", 1, 2), Other("b", 3, 0)};
  round.number = 3;
  levels.Refresh();
  Win(2);
  EXPECT_EQ(levels.Self().rank, 2);
  Win(1);
  EXPECT_EQ(levels.Self().rank, 1);
  EXPECT_EQ(levels.TakeFormerRank(), 1);
}

// ---------------------------------------------------------------- with others

struct InfiniteLevelGroupTest : tests::Player {
  tests::Server server;
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();

  InfiniteLevelGroupTest() {
    tests::LoadTables({"InfiniteLevelProgressRewardTable", "InfiniteLevelContestRewardTable",
                       "InfiniteLevelDefaultLevelTable", "RewardTable", "BoostProductTable"});
    InfiniteLevelServer::SetCurrent(&InfiniteLevelGroup::Instance());
    app::Platform::Instance().Init();
    app::Platform::Instance().OnConnectivityChanged(true);
    // Ties the token "one" to P1. The user gets the same token and id below, or the server
    // wouldn't know him.
    server.Rows("insert into sessions values('one', 'P1')");
    server.Rows("insert into players(uid, name, level) values('P1', 'Ann', 900), ('P2', 'Bob', 950)");
    user().QNServer_UserID = "P1";
    user().Token = "one";
    user().MaxLevel = app::LevelCount() + 1;
    level::LevelManager::Instance().SetLevel(level::MakeLevel({}, INFINITE_LEVEL_OFFSET + 61));
  }
  ~InfiniteLevelGroupTest() override { InfiniteLevelServer::SetCurrent(nullptr); }
  // Runs up to 3000 steps and refreshes at every 50th, as if he came home again and again. The
  // millisecond of real time in each step lets answers arrive. The condition is asked once more at
  // the end, so the result tells what holds now.
  template <class Condition>
  bool ComesHomeUntil(Condition condition) {
    for (int i = 0; i < 3000 && !condition(); ++i) {
      if (i % 50 == 0) levels.Refresh();
      engine::Loop::RunSteps(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return condition();
  }
  // The newest round comes first. -1 means that the server has no row yet, which is not the same
  // as a row with no cups.
  int CupsOnServer() {
    const auto rows = server.Rows("select cups from endless where uid='P1' order by round desc");
    return rows.empty() ? -1 : int(rows[0]["cups"].AsInt());
  }
};

TEST_F(InfiniteLevelGroupTest, TheRoundEndsOnceItsLastPlacesAreKnown) {
  ASSERT_TRUE(ComesHomeUntil([this] { return CupsOnServer() == 0; }));
  // Round and team are copied from the player's own row, so P2 lands in the same group.
  server.Rows("insert into endless select 'P2', round, team, 3, 3, 0 from endless");
  ASSERT_TRUE(ComesHomeUntil([this] { return levels.Group().size() == 2; }));
  EXPECT_EQ(levels.Self().rank, 2);
  // Four cups against three put him first.
  for (int i = 0; i < 4; ++i) levels.OnLevelEnds(LevelEnd::Won);
  EXPECT_EQ(levels.Self().rank, 1);
  EXPECT_TRUE(ComesHomeUntil([this] { return CupsOnServer() == 4; }));

  const int round = user().InfiniteLevelTotalRound, coins = user().Gems;
  const core::StoppedClock nextWeek(core::DateTime::UtcNow().AddDays(7));
  // This makes P2 the winner, but the phone still believes itself first. Since the next query
  // fails, the round must not be closed on that old order.
  server.Rows("update endless set cups=9 where uid='P2'");  // at the last moment
  server.Next("/game/infinite_level/query/v2", "fail");
  levels.Refresh();
  EXPECT_EQ(user().InfiniteLevelTotalRound, round) << "nobody knows yet who has won";
  levels.OnLevelEnds(LevelEnd::Won);
  EXPECT_EQ(levels.Self().current_badge, 4) << "it is over";
  // 604800 seconds: the server follows the phone into the next week, and the round can be settled.
  server.SetAhead(7 * 86400);
  ASSERT_TRUE(ComesHomeUntil([&] { return user().InfiniteLevelTotalRound != round; }));
  rewards::DelayRewardManager::Instance().CheckSettle(false);
  EXPECT_GT(user().Gems, coins);
  EXPECT_EQ(levels.Self().current_badge, 0);

  ASSERT_TRUE(ComesHomeUntil([this] { return CupsOnServer() == 0; }));
  const int next = user().InfiniteLevelTotalRound;
  const core::StoppedClock weekAfter(core::DateTime::UtcNow().AddDays(7));
  // Without rows the last places can't be learned any more. The phone must still go on to a new
  // round instead of waiting for them.
  server.Rows("delete from endless");
  EXPECT_TRUE(ComesHomeUntil([&] { return user().InfiniteLevelTotalRound != next; }))
      << "the server has forgotten him";
}

}  // namespace
