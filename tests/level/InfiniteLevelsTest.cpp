// The levels that follow the last one: cups, gifts, and a new round each week. Its times are the server's.
#include "level/infinite/InfiniteLevelsManager.h"

#include <thread>

#include "analytics/Report.h"
#include "analytics/ReportListener.h"
#include "app/device/Platform.h"
#include "app/LevelEntry.h"
#include "engine/base/Format.h"
#include "engine/loop/Loop.h"
#include "level/GameCompleteManager.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/infinite/InfiniteLevelWindows.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/EventPanels.h"
#include "net/cloud/CloudRecords.h"
#include "net/cloud/QNDataSyncManager.h"
#include "rewards/DelayRewardManager.h"
#include "support/BoardGame.h"
#include "support/Comes.h"
#include "support/Player.h"
#include "support/Server.h"
#include "support/Windows.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace level;

// Plays the weekly rounds that follow the last level, first without other players and then against
// a test server with a second one. Wins go in through OnLevelEnds; cups, rank, gifts and coins are
// read back from the manager and the user's data. Without a server a single Refresh brings the
// next state. With one the answers come later, so the group tests repeat Refresh, or Tick, while
// the loop runs, until the manager or the server's table shows what they wait for. The manager and
// the user's data are shared, so the constructors set the player's level before the first Refresh.
struct InfiniteLevelsTest : tests::Player {
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();

  InfiniteLevelsTest() {
    tests::LoadTables({"InfiniteLevelProgressRewardTable", "InfiniteLevelContestRewardTable",
                       "InfiniteLevelDefaultLevelTable", "RewardTable", "BoostProductTable",
                       "GlobalConfigTable"});
    user().MaxLevel = app::LevelCount() + 1;
    level::LevelManager::Instance().SetLevel(level::MakeLevel({}, INFINITE_LEVEL_OFFSET + 61));
  }
  void Win(int count) {
    for (int i = 0; i < count; ++i) levels.OnLevelEnds(activities::LevelEnd::Won);
  }
  // Moves only the time in the player's own data. Without a server seven days end a round; in a
  // group it takes SetWeeksAhead as well, because there the server's time decides.
  static void Pass(double days) { user().AppTime = user().AppTime.Get().AddDays(days); }
};

TEST_F(InfiniteLevelsTest, CupsBringGiftsAndEachRoundBeginsAnew) {
  user().MaxLevel = app::LevelCount();
  levels.Refresh();
  EXPECT_FALSE(levels.IsOpen()) << "one level is still to be won";
  user().MaxLevel = app::LevelCount() + 1;
  levels.Refresh();
  ASSERT_TRUE(levels.IsOpen());
  const auto stake = level::EventPanelList::All().AtStake(level::SaveDialogTypeEnum::InfiniteLevel);
  EXPECT_EQ(stake ? stake->count : 0, 1) << "named when the level is given up";
  // Five cups reach two gifts. Both are taken in one call, so the second call must come back
  // empty.
  Win(5);
  EXPECT_EQ(levels.Self().current_badge, 5);
  EXPECT_EQ(levels.GetCanClaimProgressRewardCount(), 2);
  EXPECT_FALSE(levels.TakeProgressRewards().empty());
  EXPECT_TRUE(levels.TakeProgressRewards().empty()) << "once";

  Pass(7);
  levels.Refresh();
  EXPECT_TRUE(levels.IsOpen());
  EXPECT_EQ(levels.Self().current_badge, 0);
  EXPECT_EQ(levels.GetCanClaimProgressRewardCount(), 0);
}

TEST_F(InfiniteLevelsTest, TheirCoinsAreToldInOneSumATenth) {
  struct : analytics::ReportListener {
    void OnReport(std::string_view event, const analytics::Parameters& values) override {
      // The level is read at the moment of the report. Win comes before OnWin and OnBonusCounted
      // in the loop below, so the tenth sum is told at level 10 and not at 9.
      if (event == "Coins_Gain")
        told += std::to_string(levels.Self().current_level) + ": " + values[0].second + " ";
    }
    InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();
    std::string told;
  } reports;
  levels.Refresh();
  auto& coins = level::GameCompleteManager::Instance();
  // Of the 21 wins the first twenty make two sums of ten. The last one begins a third sum, which
  // must not be told yet.
  for (int i = 0; i < 21; ++i) Win(1), coins.OnWin(), coins.OnBonusCounted();
  const int each = level::LevelManager::Instance().CoinsOfWinNow();
  EXPECT_EQ(reports.told, engine::Format("10: {} 20: {} ", 10 * each, 10 * each));
}

TEST_F(InfiniteLevelsTest, OnANewPhoneCupsCountAndHaveNoNews) {
  levels.Refresh();
  InfiniteLevelProgressData& data = InfiniteLevelProgressData::Instance();
  data.IsBtnGuide = true;
  Win(20);
  levels.OnContestSeen();
  const net::CsDataBase& cloud =
      *net::CloudRecords::All().Find(storage::UserDataType::infinitelevelprogressdata);
  // The record has to be taken before ClearAll empties the data. Putting it back afterwards plays
  // the new phone: the twenty cups return, but the contest must not pop up as if they had just
  // been won.
  const std::string record = cloud.GetUploadData();
  storage::StorageModuleExtension::ClearAll(data);
  user().InfiniteLevelPlayerGroupRank = "";
  cloud.ApplyData(record);
  levels.Refresh();
  EXPECT_EQ(levels.Self().current_badge, 20);
  EXPECT_FALSE(ui::AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::MAIN_INFINITELEVEL_CONTEST));
}

TEST_F(InfiniteLevelsTest, ALevelThatOnlyANewerGameHasGivesWayToAUsualOne) {
  levels.Refresh();
  const int newer = INFINITE_LEVEL_OFFSET + 99999;
  Win(1);
  user().InfiniteLevelLevels = "";
  const int usual = levels.GetCurLevelNumber();
  // The list now names a level with no content, so the number must fall back to the one found with
  // an empty list. Once content of that name is added, the same list counts.
  user().InfiniteLevelLevels = engine::Format("[{}]", newer);
  EXPECT_EQ(levels.GetCurLevelNumber(), usual);
  // The name holds the number without INFINITE_LEVEL_OFFSET, filled up to six digits.
  engine::Content::AddBuiltIn("levels/099999", "");
  EXPECT_EQ(levels.GetCurLevelNumber(), newer);
}

TEST_F(InfiniteLevelsTest, WhoOnlyDrawsLevelDoesNotOvertake) {
  levels.Refresh();
  user().InfiniteLevelPlayerGroupRank =
      R"([{"user_id": "a", "rank": 1, "current_badge": 2}, {"user_id": "b", "rank": 3}])";
  // Player "a" leads with 2 cups. Two wins only draw level and leave rank 2; the third makes it 3
  // against 2 and brings rank 1.
  Win(2);
  EXPECT_EQ(levels.Self().rank, 2);
  Win(1);
  EXPECT_EQ(levels.Self().rank, 1);
}

TEST_F(InfiniteLevelsTest, TheNumberInTheRoundTellsHowHardALevelIs) {
  levels.Refresh();
  using enum config::LevelDifficulty;
  const std::map<int, config::LevelDifficulty> wanted{{1, Default}, {5, Hard}, {10, SuperHard}, {15, Hard}};
  // Win runs after each check, so at the check for number 5 four levels are won and the next is
  // the fifth. Numbers that are not in the map are won without a check.
  for (int level = 1; level <= 15; ++level, Win(1)) {
    if (wanted.contains(level)) {
      EXPECT_EQ(levels.DifficultyOfNext(), wanted.at(level)) << level;
    }
  }
}

TEST_F(InfiniteLevelsTest, RoundsOpenMoreOfTheOrdinaryLevels) {
  const std::vector<InfiniteLevelOpenLevelData> rows{{1, 20}, {5, 30}};
  // Each round adds the step of the last row that has begun, on top of the 1000 ordinary levels.
  // Round 4 gives 1000 + 4 * 20 = 1080, round 5 adds 30 for 1110, and round 7 has two more steps
  // of 30 for 1170.
  const auto open = [&](int round) { return levels.GetOpenMaxLevel(round, 1000, rows); };
  EXPECT_EQ(std::tuple(open(1), open(4), open(5), open(7)), std::tuple(1020, 1080, 1110, 1170));
}

// The flight of his cups is no tap: home goes on.
struct InfiniteLevelsAtHomeTest : tests::PlayerData, tests::Windows {};
TEST_F(InfiniteLevelsAtHomeTest, AFinerCupLeadsToTheContestOnTheSameVisit) {
  using ui::AutoPopUIManager;
  tests::LoadTables({"InfiniteLevelProgressRewardTable", "InfiniteLevelContestRewardTable",
                     "InfiniteLevelDefaultLevelTable", "GlobalConfigTable", "AutoPopTable"});
  user().MaxLevel = app::LevelCount() + 1;
  LevelManager::Instance().SetLevel(MakeLevel({}, INFINITE_LEVEL_OFFSET + 61));
  InfiniteLevelsManager& levels = InfiniteLevelsManager::Instance();
  levels.Refresh();
  InfiniteLevelProgressData::Instance().IsBtnGuide = true;
  InfiniteLevelProgressData::Instance().IsBeginAnim = false;
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);
  // The cups are won before the visit begins, so one visit has to show them and then lead on to
  // the contest. The loop below gives it up to ten seconds.
  for (int i = 0; i < 20; ++i) levels.OnLevelEnds(activities::LevelEnd::Won);
  AutoPopUIManager::Instance().BeginVisit();
  levels.Refresh();
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  for (int i = 0; i < 10 && !UICtrlInfiniteLevelContest::UICtrl(); ++i) Wait(1);
  EXPECT_TRUE(UICtrlInfiniteLevelContest::UICtrl());
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
  ui::GUIManager::Instance().CloseAllUI();
}

// ---------------------------------------------------------------- with others

struct InfiniteLevelGroupTest : InfiniteLevelsTest {
  // Being a member of this class, the server outlives the destructor's body, so the questions
  // still under way there find it running.
  tests::Server server;

  InfiniteLevelGroupTest() {
    app::Platform::Instance().Init();
    app::Platform::Instance().OnConnectivityChanged(true);
    server.Rows("insert into sessions values('one', 'P1')");
    server.Rows("insert into players(uid, name, level) values('P1', 'Ann', 900), ('P2', 'Bob', 950)");
    // The user's id and token must match the row in sessions, or the server could not tell that
    // the questions come from P1.
    user().QNServer_UserID = "P1";
    user().Token = "one";
    SetWeeksAhead(0);
  }
  ~InfiniteLevelGroupTest() override {  // once the last question is answered: the next test is another player
    for (int i = 0; i < 200; ++i) LetTimePass();
  }
  void SetWeeksAhead(int weeks) {
    // Whole weeks are added to one fixed time, so each step lands at the same point of a later
    // round, and 1 means the very next round.
    server.SetTime(core::DateTime(2026, 3, 12, 12).AddDays(7 * weeks));  // in the middle of a round
  }
  static void LetTimePass() {
    engine::Loop::RunSteps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  template <class Condition>
  bool ComesHomeUntil(Condition condition) {
    return tests::Comes(condition, [&, step = 0]() mutable {
      // Refresh runs at steps 0, 50, 100 and so on. The steps between leave time for an answer
      // before the next question.
      if (step++ % 50 == 0) levels.Refresh();
    });
  }
  void ComesHome() {  // and hears the answer
    // Two more questions are awaited, not one: from 3 the count must reach 5. One more would only
    // show that a question has arrived; by the second, the first has had time to be answered.
    const int asked = server.Asked("/game/infinite_level/query/v2");
    ASSERT_TRUE(ComesHomeUntil([&] { return server.Asked("/game/infinite_level/query/v2") > asked + 1; }));
  }
  int CupsOnServer() {
    const auto rows = server.Rows("select cups from endless where uid='P1' order by round desc");
    // -1 means that the player is in no round on the server, 0 that he has entered one without
    // cups. The newest round comes first, so older rows don't matter.
    return rows.empty() ? -1 : int(rows[0]["cups"].AsInt());
  }
  // With Bob, who has three cups.
  void MeetBob() {
    // The player's row must exist first, since Bob's is made from it and so gets the same round
    // and team. A failed ASSERT leaves only this helper; the test that called it goes on.
    ASSERT_TRUE(ComesHomeUntil([this] { return CupsOnServer() == 0; }));
    server.Rows("insert into endless select 'P2', round, team, 3, 3, 0 from endless");
    ASSERT_TRUE(ComesHomeUntil([this] { return levels.Group().size() == 2; }));
  }
  int Coins() {
    // Rewards that are still held back are settled first, so that Gems includes a prize that has
    // just been granted.
    rewards::DelayRewardManager::Instance().CheckSettle();
    return user().Gems;
  }
};

TEST_F(InfiniteLevelGroupTest, TheRoundEndsOnceItsLastPlacesAreKnown) {
  MeetBob();
  EXPECT_EQ(levels.Self().rank, 2);
  Win(4);
  EXPECT_EQ(levels.Self().rank, 1);
  ASSERT_TRUE(ComesHomeUntil([this] { return CupsOnServer() == 4; }));

  const int round = user().InfiniteLevelTotalRound, coins = Coins();
  Pass(7);
  server.Rows("update endless set cups=9 where uid='P2'");  // at the last moment
  SetWeeksAhead(1);
  // The next three questions fail, so the first Refresh after the week can't learn the final
  // places. The round must stay as it is until a later question gets through.
  server.Next("/game/infinite_level/query/v2", "fail", {{"times", 3}});
  levels.Refresh();
  EXPECT_EQ(user().InfiniteLevelTotalRound, round) << "nobody knows yet who has won";
  // These wins fall between two rounds. They raise the level from 4 to 6, while the cups stay at 4
  // and nothing is at stake.
  Win(2);
  EXPECT_EQ(levels.Self().current_badge, 4) << "it is over";
  EXPECT_EQ(levels.Self().current_level, 6) << "and goes on";
  EXPECT_FALSE(level::EventPanelList::All().AtStake(level::SaveDialogTypeEnum::InfiniteLevel));
  ASSERT_TRUE(ComesHomeUntil([&] { return user().InfiniteLevelTotalRound != round; }));
  EXPECT_GT(Coins(), coins);
  EXPECT_EQ(levels.Self().current_badge, 0);
  const auto ended = levels.EndedGroup();
  ASSERT_EQ(ended.size(), 2u) << "the player is still to see it";
  // Bob's 9 cups beat the player's 4, so the player, who was first when he last heard, ends
  // second.
  EXPECT_EQ(ended[1].user_id, "P1");

  ASSERT_TRUE(ComesHomeUntil([this] { return CupsOnServer() == 0; }));
  const int next = user().InfiniteLevelTotalRound;
  // Without any rows the server can't name last places for this round. The player must still get
  // into the following one and not wait forever.
  server.Rows("delete from endless");
  SetWeeksAhead(2);
  EXPECT_TRUE(ComesHomeUntil([&] { return user().InfiniteLevelTotalRound != next; }))
      << "the server has forgotten him";
}

TEST_F(InfiniteLevelGroupTest, GiftsThatWereReachedInTheTunnelAreTheirsAfterTheEnd) {
  MeetBob();
  server.Next("/game/infinite_level/*", "fail", {{"times", 1000}});
  Win(5);
  ASSERT_EQ(levels.GetCanClaimProgressRewardCount(), 2);
  // A hundred steps give the wins time to be sent. The server's 0 then proves that none got
  // through, which the rest of the test relies on.
  for (int i = 0; i < 100; ++i) LetTimePass();
  ASSERT_EQ(CupsOnServer(), 0);

  const int coins = Coins();
  // The failures are lifted before the week ends, so the end of the round can be heard.
  server.Forget();
  SetWeeksAhead(1);
  ASSERT_TRUE(ComesHomeUntil([this] { return !levels.EndedGroup().empty(); }));
  EXPECT_GT(Coins(), coins);
  // On the phone the player has 5 cups against Bob's 3, but the server knows 0 of them, so Bob
  // stands first. The gifts for the five cups are paid all the same.
  EXPECT_EQ(levels.EndedGroup().front().user_id, "P2") << "places go by what the server knows";
}

TEST_F(InfiniteLevelGroupTest, CupsWonInTheTunnelCountOnceItIsOver) {
  MeetBob();
  server.Next("/game/infinite_level/*", "fail", {{"times", 1000}});
  Win(3);
  for (int i = 0; i < 100; ++i) LetTimePass();
  ASSERT_EQ(CupsOnServer(), 0);
  server.Forget();
  // Refresh is left out on purpose: sending the cups again must come from Tick alone. The limit of
  // 6000 steps keeps a failure from running forever.
  for (int step = 0; step < 6000 && CupsOnServer() == 0; ++step) levels.Tick(), LetTimePass();
  EXPECT_EQ(CupsOnServer(), 3) << "he stays at home all the time";
}

TEST_F(InfiniteLevelGroupTest, ThePlaceBringsTheSameOnAnotherPhone) {
  MeetBob();
  Win(4);
  ASSERT_TRUE(ComesHomeUntil([this] { return CupsOnServer() == 4; }));
  const int prize = levels.PrizeOf(1);
  levels.OnEndSeen();  // of another test
  user().InfiniteLevelPlayerGroupRank = "";
  user().InfiniteLevelUserGroupName = "";
  user().InfiniteLevelUserRound = 0;
  // This shows that the prize does depend on what was just cleared. Otherwise the last comparison
  // would hold even if the group were never learnt again.
  ASSERT_NE(levels.PrizeOf(1), prize) << "groups differ";
  SetWeeksAhead(1);
  ASSERT_TRUE(ComesHomeUntil([this] { return !levels.EndedGroup().empty(); }));
  EXPECT_EQ(InfiniteLevelProgressData::Instance().EndedPrize, prize);
}

TEST_F(InfiniteLevelGroupTest, ARoundThatCouldntBeEnteredIsEnteredLater) {
  constexpr char kEntry[] = "/game/infinite_level/entry/v2";
  server.Next(kEntry, "fail");
  levels.Refresh();
  for (int step = 0; step < 6000 && !levels.IsOpen(); ++step) levels.Tick(), LetTimePass();
  EXPECT_TRUE(levels.IsOpen());
  // One question fails and one succeeds. A higher count would mean that the entry is asked for
  // more often than needed.
  EXPECT_EQ(server.Asked(kEntry), 2);
}

TEST_F(InfiniteLevelGroupTest, WhoHasLevelsLeftDoesntAskForTheRound) {
  user().MaxLevel = app::LevelCount();
  levels.Refresh();
  for (int i = 0; i < 300; ++i) LetTimePass();
  EXPECT_EQ(server.Asked("/game/system_open/config"), 0);
  user().MaxLevel = app::LevelCount() + 1;
  EXPECT_TRUE(ComesHomeUntil([this] { return levels.IsOpen(); }));
}

// They may bring a round that the player entered on another phone.
TEST_F(InfiniteLevelGroupTest, NoRoundIsFollowedWhileTheCloudsDataStillCome) {
  auto& cloud = net::QNDataSyncManager::Instance();
  // The answers about storage are held back, so the pull stays under way for the whole first half.
  // OnAppQuit then ends it, and the round may be entered.
  server.Next("/qn/user/me/storage*", "wait", {{"wait", 60}, {"times", 1000}});
  cloud.OnStartSyncData(net::ObtainDbDataType::RestartApp);
  levels.Refresh();
  for (int i = 0; i < 300; ++i) LetTimePass();
  ASSERT_TRUE(cloud.IsPullingData());
  EXPECT_EQ(server.Asked("/game/system_open/config"), 0);
  cloud.OnAppQuit();
  EXPECT_TRUE(ComesHomeUntil([this] { return CupsOnServer() == 0; }));
}

TEST_F(InfiniteLevelGroupTest, AClockThatIsMovedWinsNothing) {
  MeetBob();
  Win(5);
  levels.TakeProgressRewards();
  const int round = user().InfiniteLevelTotalRound, coins = Coins();
  // The steps add up to nothing: the player's time stands a week ahead, then a week behind, then
  // where it began. The server's time stays, so no step may change the round, the cups or the
  // gifts already taken.
  for (const double days : {7.0, -14.0, 7.0}) {
    Pass(days);
    ComesHome();
    EXPECT_EQ(user().InfiniteLevelTotalRound, round);
    EXPECT_EQ(levels.Self().current_badge, 5);
    EXPECT_EQ(levels.GetCanClaimProgressRewardCount(), 0);
  }
  // Offline no server contradicts the moved time, so the round has to stay without its help.
  app::Platform::Instance().OnConnectivityChanged(false);
  Pass(7);
  levels.Refresh();
  EXPECT_EQ(user().InfiniteLevelTotalRound, round) << "offline no round begins";
  EXPECT_EQ(Coins(), coins);
}

TEST_F(InfiniteLevelGroupTest, CupsAreThereOnANewPhone) {
  MeetBob();
  Win(4);
  ASSERT_TRUE(ComesHomeUntil([this] { return CupsOnServer() == 4; }));
  // What the cloud brings says that the round runs, and not who is in it. It has missed the last wins.
  user().InfiniteLevelPlayerGroupRank = "";
  user().InfiniteLevelUserGroupName = "";
  user().InfiniteLevelUserRound = 0;
  // The phone has 2 cups and the server 4. The larger number must win on both sides: the phone
  // goes up to 4, and the server is not set back to 2.
  InfiniteLevelProgressData::Instance().Cups = 2;
  ASSERT_EQ(levels.Self().current_badge, 2);
  EXPECT_TRUE(ComesHomeUntil([this] { return levels.Self().current_badge == 4; }));
  EXPECT_EQ(levels.Self().current_level, 4);
  EXPECT_EQ(levels.Self().rank, 1);
  EXPECT_EQ(CupsOnServer(), 4);
}

TEST_F(InfiniteLevelGroupTest, NewLevelsDontEndARoundAndItsPlaceIsPaidOnce) {
  MeetBob();
  Win(4);
  levels.TakeProgressRewards();
  const int round = user().InfiniteLevelTotalRound, coins = Coins();
  // One ordinary level is left again. The running round goes on to its end and pays for its place,
  // but no new one opens after it.
  user().MaxLevel = app::LevelCount();  // an update has brought one more
  ComesHome();
  EXPECT_TRUE(levels.IsOpen());
  EXPECT_EQ(Coins(), coins);

  SetWeeksAhead(1);
  ASSERT_TRUE(ComesHomeUntil([this] { return !levels.IsOpen(); }));
  const int paid = Coins();
  EXPECT_GT(paid, coins);
  SetWeeksAhead(0);  // whatever the server says: the same round isn't played again
  user().MaxLevel = app::LevelCount() + 1;
  levels.Refresh();
  // The condition only counts to 300, so this just keeps refreshing for a while. Its result
  // doesn't matter; the checks below show that nothing was opened or paid again.
  ComesHomeUntil([n = 0]() mutable { return ++n > 300; });
  EXPECT_FALSE(levels.IsOpen());
  EXPECT_EQ(user().InfiniteLevelTotalRound, round);
  EXPECT_EQ(Coins(), paid);
}

}  // namespace
