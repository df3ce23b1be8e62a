// The ascent: runs alone and on a server, through which the player climbs and falls, and gifts that are paid once.
#include <functional>

#include "events/ascent/SorvaneAscentLeague.h"
#include "events/ascent/SorvaneAscentWindows.h"
#include "level/windows/EventPanels.h"
#include "net/GameServer.h"
#include "net/GameServerManager.h"
#include "net/socket/M3Network.h"
#include "support/Comes.h"
#include "support/Server.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// Takes the ascent from joining through wins and the end of a run to its settlement and the next
// run, first alone and then with a test server that can be told to misbehave. The clock is moved
// by hand in days after monday, and Check() lets the event react to it. Wins raise the score in
// localData; once a run is over, its result waits there until it is settled, which pays the gift
// and moves the tier. The server tests build on the first fixture, so they share its wins, its
// clock and its way through the windows.
constexpr int kDay = 86400, kWeeks = 28;  // days from one run to the next

struct SorvaneAscentTest : tests::TimedEvents {
  SorvaneAscentActivityManager& ascent = SorvaneAscentActivityManager::Instance();
  SorvaneAscentData& data = SorvaneAscentData::Instance();
  DateTime monday{2026, 5, 11, 0, 30};

  SorvaneAscentTest()
      : TimedEvents(
            {"SorvaneAscentTable", "GlobalConfigTable", "RobotHeadIconTable", "HeadIconChooseTable"}) {
    user().MaxLevel = 45;
    user().FixAppTime(monday);
  }
  // A level won at the first attempt gives 3 points and at the second 1, so 200 wins make 600. He
  // is back home afterwards.
  void Win(int levels, int attempts = 1) {
    GoTo(ENState::enGamePlay);
    user().LevelAttemptTime = attempts;
    for (int i = 0; i < levels; ++i) ascent.OnLevelEnds(LevelEnd::Won);
    GoTo(ENState::enMain);
  }
  // Fractions are welcome: 3 lies within the first run, 4 - 1.0 / 24 is its last hour, 4.5 is
  // after its end, and kWeeks begins the next one.
  void GoToDay(double day) {
    user().FixAppTime(monday.AddSeconds(day * kDay));
    Check();
  }
  // Through whatever there is to see, to its end; false: the tiers weren't among it.
  bool SeeResult() {
    bool hasSeenTiers = false;
    // Goes all twelve rounds even if there is nothing left, so that no window stays for the next
    // step.
    for (int i = 0; i < 12; ++i) {
      Wait(3);
      // The tiers show in some of the rounds only, so one sight of them is kept.
      hasSeenTiers |= IsShown("SkipBtn");
      if (IsShown("NormalBtn")) {
        Click("NormalBtn");
      } else {
        PressBack();
      }
    }
    Check();
    return hasSeenTiers;
  }
};

TEST_F(SorvaneAscentTest, FiftyWithLinesWhereTheTiersPart) {
  Begin();
  Check();
  ASSERT_TRUE(ascent.IsOpen());
  const auto lines = ascent.BuildDisplayRankList();
  // Fifty players and one line. It stands at index 10, below the ten who go up; a second line
  // would part those who go down.
  ASSERT_EQ(lines.size(), 51u) << "from the lowest tier nobody goes down";
  EXPECT_EQ(lines[10].cellType, SorvaneAscentRankCellType::UpLine);
  Win(1);
  EXPECT_EQ(data.localData->score, 3);
  Win(1, 2);
  EXPECT_EQ(data.localData->score, 4) << "not at the first try";
  const auto atStake = level::EventPanelList::All().AtStake(level::SaveDialogTypeEnum::SorvaneAscent);
  ASSERT_TRUE(atStake);
  EXPECT_EQ(atStake->count, 1);
  EXPECT_EQ(atStake->icon, "ui_sorvaneascent_tier_1");
}

TEST_F(SorvaneAscentTest, UpAndDownThroughAllTiers) {
  Begin();
  Check();
  int highest = 1;
  for (int run = 0; run < 10; ++run) {
    ASSERT_TRUE(ascent.IsOpen()) << run;
    const int tier = ascent.GetTier(), coins = user().Gems;
    // Six runs with 600 points each carry him up; in the last four he wins nothing.
    if (run < 6) Win(200);
    GoToDay(run * kWeeks + 3);
    GoToDay(run * kWeeks + 4.5);
    const int rank = ascent.GetSelfRank();
    // Places 1 to 10 go up, 46 to 50 go down, and those between stay. The clamp below keeps the
    // ends: first place in tier 6 remains in tier 6.
    const int change = rank <= 10 ? 1 : rank > 45 ? -1 : 0;
    EXPECT_TRUE(SeeResult());
    EXPECT_FALSE(ascent.IsSettling()) << run;
    EXPECT_EQ(ascent.GetTier(), std::clamp(tier + change, 1, 6)) << "run " << run << ", place " << rank;
    // The gift grows by 140 with each tier: 300 in the first, 440 in the second, 1000 in the
    // sixth. The tier is the one he played in, read before the result.
    EXPECT_EQ(user().Gems, coins + (run < 6 ? 300 + 140 * (tier - 1) : 0)) << run;
    highest = std::max(highest, ascent.GetTier());
    GoToDay((run + 1) * kWeeks);
    Check();
  }
  EXPECT_EQ(highest, 6);
  EXPECT_LT(ascent.GetTier(), 6) << "who wins nothing falls";
}

TEST_F(SorvaneAscentTest, AClockThatIsAheadEndsNothing) {
  Begin();
  Check();
  // Six days on, the run would be over, but a time that isn't valid must not begin the settlement:
  // it can't be taken back when the right time returns.
  user().AppTimeIsValid = false;
  user().AppTime = monday.AddDays(6);
  Check();
  EXPECT_EQ(data.localData->settlePhase, 0);
  GoToDay(1);
  EXPECT_TRUE(ascent.IsOpen());
  Win(1);
  EXPECT_EQ(data.localData->score, 3);
}

TEST_F(SorvaneAscentTest, WhoWasAwayStillHasHisGiftOnce) {
  Begin();
  Check();
  Win(200);
  const int coins = user().Gems;
  // Nothing runs while the clock moves, so the end of the run and the start of the next both pass
  // unseen.
  End();
  user().FixAppTime(monday.AddDays(kWeeks + 1));
  // The second start shows that neither the result nor the gift comes again.
  for (int start = 0; start < 2; ++start) {
    Begin();
    Check();
    EXPECT_EQ(SeeResult(), start == 0);
    EXPECT_EQ(user().Gems, coins + 300);
    EXPECT_EQ(ascent.GetTier(), 2);
    if (start == 0) End();
  }
}

// Cut off at any step of the settlement, he has the gift once, and the event ends.
TEST_F(SorvaneAscentTest, AKillAtAnyStepOfTheEndCostsNothing) {
  using Step = std::function<void()>;
  // Each step goes a little further into the settlement, and StartAnew() then cuts it off there.
  const std::vector<std::pair<const char*, Step>> steps{
      {"the places are to come", [] {}},
      {"the result waits", [this] { Check(); }},
      {"he has asked for it", [this] { Check(), ascent.TryContinueSettle(false); }},
      {"it is paid", [this] { Check(), ascent.TryContinueSettle(false), ascent.TrySettleActivity(); }},
      {"the podium stands", [this] { Check(), Wait(3); }},
      {"the gift is shown", [this] { Check(), Wait(3), PressBack(), Wait(1); }}};
  Begin();
  for (size_t run = 0; run < steps.size(); ++run) {
    const auto& [name, step] = steps[run];
    const double start = double(run) * kWeeks;
    GoToDay(start);
    Check();
    // Back to the lowest tier, so that every step expects the same 300 coins and tier 2.
    data.localData->tier = 1;
    Win(200);
    const int coins = user().Gems;
    GoToDay(start + 3);
    GoTo(ENState::enGamePlay);
    // Sets the clock without GoToDay(), whose Check() would begin the settlement before the step
    // does.
    user().FixAppTime(monday.AddSeconds((start + 4.5) * kDay));
    GoTo(ENState::enMain);
    step();
    StartAnew();
    SeeResult();
    EXPECT_EQ(user().Gems, coins + 300) << name;
    EXPECT_EQ(ascent.GetTier(), 2) << name;
    Check();
    EXPECT_EQ(ascent.State(), activities::ActivityState::OFF) << name;
  }
}

// The event can't close before he has taken it.
TEST_F(SorvaneAscentTest, WhoLooksAtHisResultAndLeavesItIsBroughtThereAgain) {
  Begin();
  Check();
  Win(200);
  GoToDay(4 - 1.0 / 24);
  ASSERT_TRUE(ascent.IsResultReady());
  // Having looked at the list isn't having taken the gift: the red point must stay.
  ascent.OnPageSeen(), ascent.TakeLastShowRank();  // as the list comes into view
  EXPECT_TRUE(ascent.NeedShowRedPoint());
  user().FixAppTime(monday.AddSeconds(4.5 * kDay));
  StartAnew();
  EXPECT_TRUE(SeeResult());
  EXPECT_FALSE(ascent.NeedShowRedPoint());
  GoToDay(kWeeks + 1);
  Check();
  EXPECT_TRUE(ascent.IsRunning()) << "the next one";
}

// The result comes before the event closes, and nobody begins a second league in what is left of it.
TEST_F(SorvaneAscentTest, TheLastHourIsForTheResult) {
  Begin();
  Check();
  Win(200);
  GoToDay(4 - 1.0 / 24);
  EXPECT_TRUE(ascent.IsResultReady());
  // The 201st win would make 603.
  Win(1);
  EXPECT_EQ(data.localData->score, 600) << "nothing counts any more";
  // Two calls in this order: the first asks for the result, the second settles it. A further one
  // returns false, so nothing is paid twice.
  ascent.TryContinueSettle(false);
  ASSERT_TRUE(ascent.TrySettleActivity());
  EXPECT_FALSE(ascent.TrySettleActivity());
  Check();
  EXPECT_EQ(ascent.GetPhase(), SorvaneAscentPhase::ComingSoon);
  // Settled early, the event stays open until its time is up, but without a new league.
  EXPECT_TRUE(ascent.IsOpen());
  GoToDay(4.5);
  Check();
  EXPECT_FALSE(ascent.IsOpen());
  EXPECT_FALSE(ascent.IsSettling());
  EXPECT_EQ(ascent.GetTier(), 2);
}

// Between two runs nothing counts; in the next one he doesn't begin with nothing, because he hadn't looked yet.
TEST_F(SorvaneAscentTest, WinsInANewRunCountForItWhileTheLastResultWaits) {
  Begin();
  Check();
  Win(200);
  // Day 10 lies between two runs, the second day is in a run that also ends unseen, and the last
  // two are in the third. Five wins on each of those two make 10 * 3 = 30 points, which is all
  // that the third run may begin with.
  for (const double day : {10.0, kWeeks + 1.0, 2 * kWeeks + 1.0, 2 * kWeeks + 2.0}) {
    user().FixAppTime(monday.AddSeconds(day * kDay));
    GoTo(ENState::enGamePlay);
    Check();
    user().LevelAttemptTime = 1;
    for (int i = 0; i < 5; ++i) ascent.OnLevelEnds(LevelEnd::Won);
  }
  EXPECT_EQ(data.localData->score, 600) << "of the run that is over";
  StartAnew();
  SeeResult();
  // The old run has to close before the next begins, which may take more than one Check().
  for (int second = 0; second < 3 && !ascent.IsRunning(); ++second) Check();
  ASSERT_TRUE(ascent.IsRunning());
  EXPECT_EQ(data.localData->score, 30);
  EXPECT_LT(ascent.GetSelfRank(), 50);
  GoToDay(2 * kWeeks + 4.5);
  SeeResult();
  GoToDay(3 * kWeeks + 1);
  Check();
  EXPECT_EQ(data.localData->score, 0) << "they count once";
}

TEST_F(SorvaneAscentTest, AnOpenPageTellsTheTimeOfTheRunThatFollows) {
  Begin();
  Check();
  user().FixAppTime(monday.AddDays(kWeeks + 1));
  for (int second = 0; second < 3 && !ascent.IsResultReady(); ++second) Check();
  UICtrlTabLeaderBoard_SorvaneAscent::OpenUI();
  Wait(1);
  // While the last result waits, the page has no time left to show. It stays open through the
  // settlement and must take up the new run's time by itself.
  EXPECT_EQ(TextOf("TimeTxtProSimple"), ui::TimeOrFinished(0));
  ascent.TryContinueSettle(false);
  ascent.TrySettleActivity();
  for (int second = 0; second < 4 && !ascent.IsRunning(); ++second) Check();
  ASSERT_TRUE(ascent.IsRunning());
  EXPECT_NE(TextOf("TimeTxtProSimple"), ui::TimeOrFinished(0));
}

// He hears of ten places or more, up or down, and not of the same ones twice.
TEST_F(SorvaneAscentTest, GreatChangesAreToldOnce) {
  Begin();
  Check();
  // Takes the present place as the one he has seen, from which the next change is measured.
  ascent.TakeLastShowRank();
  EXPECT_EQ(ascent.TakeRankChange(), 0);
  Win(200);
  EXPECT_GE(ascent.TakeRankChange(), 10);
  EXPECT_EQ(ascent.TakeRankChange(), 0);
}

// A player with ten levels a day climbs to the middle tiers, and finds his equals there.
TEST(SorvaneAscentLeagueTest, TheHigherTheStronger) {
  int before = 0;
  for (const int tier : {1, 2, 3, 4, 5, 6}) {
    int better = 0;
    // Ten levels on each of four days at 2.5 points on average: 100 points.
    constexpr int kRuns = 100, kPoints = 10 * 4 * 5 / 2;
    for (int run = 1; run <= kRuns; ++run) {
      for (int player = 0; player < 49; ++player)
        better +=
            SorvaneAscentLeague::Play({run * 5760, tier, 0, 4 * kDay}, player, 4 * kDay).score > kPoints;
    }
    // The mean over all runs, rounded down: 1950 better ones in 100 runs are 19 in each, which
    // makes place 20.
    const int place = 1 + better / kRuns;
    RecordProperty("place_in_tier_" + std::to_string(tier), place);
    EXPECT_GE(place, before);
    // In tiers 1 and 2 he is among the ten who go up, in none among those who go down, and from
    // tier 5 on he no longer climbs.
    EXPECT_LE(place, tier <= 2 ? 10 : 45);
    EXPECT_GT(place, tier >= 5 ? 10 : 0);
    before = place;
  }
}

// Adds a server that knows the player: the session and the uid in its tables have to match the
// token and the id in user(). Waiting times are cut short, so that silence and repeated questions
// cost little.
struct SorvaneAscentOnServerTest : SorvaneAscentTest {
  tests::Server server;
  SorvaneAscentOnServerTest() {
    net::GameServerManager::Instance();
    server.Rows("insert into sessions values('one', 'P1')");
    server.Rows("insert into players(uid, name, level) values('P1', 'Ann', 45)");
    user().QNServer_UserID = "P1";
    user().Token = "one";
    net::M3Network::Limits.answer = 0.3f;
    SorvaneAscentActivityManager::Between.again = 0.01;
  }
  ~SorvaneAscentOnServerTest() override {
    // These limits are shared by the whole program and would otherwise stay short for later tests.
    net::M3Network::Limits = {};
    SorvaneAscentActivityManager::Between = {};
    net::GameServer::Instance().OnAppQuit();
    Step();  // whoever still waits hears that no answer comes
  }
  template <class Condition>
  static bool Comes(Condition condition) {
    // The connection is updated while waiting; a condition that only calls Check() would never see
    // an answer.
    return tests::Comes(condition, [] { net::GameServer::Instance().OnUpdate(); });
  }
};

// However the server behaves at the end, the gift comes once and the tier is the one that he has earned.
TEST_F(SorvaneAscentOnServerTest, TheEndComesWhateverTheServerDoes) {
  struct Case {
    const char *name, *fault;
    engine::Json::Object more;
  };
  const Case cases[] = {{"it answers", "", {}},
                        {"silent", "silent", {{"times", 100}}},
                        {"late", "", {{"wait", 0.5}}},
                        {"stumbles", "fail", {{"times", 100}}},
                        {"refuses", "answer", {{"answer", R"({"code":404})"}, {"times", 100}}},
                        {"cut off", "cut", {{"times", 3}}},
                        {"leaves him out",
                         "answer",
                         {{"answer", R"({"code":0,"data":{"round":0,"list":[{"user_id":"X","score":1}]}})"}}},
                        {"knows nobody", "answer", {{"answer", R"({"code":0,"data":{"list":[]}})"}}}};
  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  Begin();
  int run = 0;
  for (const Case& each : cases) {
    // Ends the fault of the case before, which may have many times left.
    server.Forget();
    server.Rows("update ascent set score=0");  // to the server it is the same run each time
    GoToDay(run * kWeeks);
    ASSERT_TRUE(Comes([&] {
      Check();
      return ascent.IsOpen() && data.localData->settlePhase == 0;
    })) << each.name;
    EXPECT_EQ(ascent.GetRankList().size(), 50u);
    const int tier = ascent.GetTier(), coins = user().Gems;
    Win(200);
    // The server must have all 600 points first, so that the fault meets only the question for the
    // places.
    EXPECT_TRUE(Comes([&] {
      Check();
      return data.localData->syncedScore == 600;
    })) << each.name;
    if (*each.fault || !each.more.empty()) server.Next("10161", each.fault, each.more);
    // The end of this run is reached with the old number; the next case then starts one run later.
    GoToDay(run++ * kWeeks + 4.5);
    EXPECT_TRUE(Comes([&] {
      Check();
      // Either will do, as the settlement may have gone past the waiting result already.
      return ascent.IsResultReady() || data.localData->settlePhase == int(SorvaneAscentSettlePhase::Finished);
    })) << each.name;
    EXPECT_TRUE(SeeResult()) << each.name;
    EXPECT_EQ(user().Gems, coins + 300 + 140 * (tier - 1)) << each.name;
    // He goes up in each case until tier 6, where he stays, and the gift follows the tier he
    // played in.
    EXPECT_EQ(ascent.GetTier(), std::min(tier + 1, 6)) << each.name;
    Check();
    EXPECT_EQ(ascent.State(), activities::ActivityState::OFF) << each.name;
  }
}

TEST_F(SorvaneAscentOnServerTest, WinsInTheTunnelCountAfterTheEnd) {
  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  Begin();
  ASSERT_TRUE(Comes([&] { return Check(), ascent.IsOpen(); }));
  // This question carries his score, so syncedScore stays 0 while it is silent.
  server.Next("10160", "silent", {{"times", 1000}});
  Win(200);
  ASSERT_TRUE(Comes([&] { return Check(), server.Asked("10160") > 1; }));
  EXPECT_EQ(data.localData->syncedScore, 0);
  GoToDay(4.5);
  // The server answers again only after the end, and the late points still bring him to first
  // place.
  server.Forget();
  EXPECT_TRUE(Comes([&] { return Check(), ascent.IsResultReady(); }));
  EXPECT_EQ(data.localData->score, 600);
  EXPECT_EQ(ascent.GetSelfRank(), 1);
}

TEST_F(SorvaneAscentOnServerTest, TheServerHearsHisLastWinsAlsoAfterTheResult) {
  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  Begin();
  ASSERT_TRUE(Comes([&] { return Check(), ascent.IsOpen(); }));
  // Neither his score nor the places get through, so the result has to come without the server.
  for (const char* question : {"10160", "10161"}) server.Next(question, "silent", {{"times", 1000}});
  Win(200);
  GoToDay(4.5);
  ASSERT_TRUE(Comes([&] { return Check(), ascent.IsResultReady(); }));
  ascent.TryContinueSettle(false);
  ASSERT_TRUE(ascent.TrySettleActivity());
  EXPECT_EQ(data.localData->syncedScore, 0);
  // The run is settled by now, yet the points that weren't heard are still sent.
  server.Forget();
  EXPECT_TRUE(Comes([&] { return Check(), data.localData->syncedScore == 600; }));
}

// Who is refused isn't let in by asking again; who wasn't heard is.
TEST_F(SorvaneAscentOnServerTest, OnlyWhoWasntHeardAsksAgain) {
  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  // Two answers with this code, one failure and then the usual answer: asked 2 + 1 + 1 = 4 times.
  server.Next("10159", "answer", {{"answer", R"({"code":11502})"}, {"times", 2}});
  server.Next("10159", "fail");
  Begin();
  ASSERT_TRUE(Comes([&] {
    Check();
    return ascent.IsOpen();
  }));
  EXPECT_EQ(server.Asked("10159"), 4);
}

TEST_F(SorvaneAscentOnServerTest, PlacesThatDidNotComeAreAskedForAgainSoon) {
  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  // An empty fault is an ordinary answer; it uses up the first question, so that the silence meets
  // the second. More than two questions mean that he asked again.
  server.Next("10161", "");  // as he joins
  server.Next("10161", "silent");
  Begin();
  EXPECT_TRUE(Comes([&] { return Check(), server.Asked("10161") > 2; }));
}

// On the last day he is to see it while he can still do something: also if it happens while he plays.
TEST_F(SorvaneAscentOnServerTest, WhoFallsOffTheTopThreeIsBroughtToTheList) {
  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  Begin();
  ASSERT_TRUE(Comes([&] { return Check(), ascent.IsOpen(); }));
  Win(10);  // 30 points
  GoToDay(3.7);
  GoTo(ENState::enGamePlay);
  const std::string round = std::to_string(data.curRankData->config->round);
  // With 20 points C is behind his 30 and he is third; with 40, C passes him and he is fourth. The
  // first board is given once, the second from then on. C stands last in both, so his place has to
  // come from the scores and not from the order of the list.
  for (const auto& [fourth, times] : {std::pair{"20", 1}, {"40", 1000}}) {
    const std::string board = R"({"code":0,"data":{"round":)" + round +
                              R"(,"list":[{"user_id":"A","score":90},{"user_id":"B","score":80},)"
                              R"({"user_id":"P1","score":30},{"user_id":"C","score":)" +
                              fourth + "}]}}";
    server.Next("10161", "answer", {{"answer", board}, {"times", times}});
  }
  SorvaneAscentActivityManager::Between.refresh = 0.01;
  ASSERT_TRUE(Comes([&] { return Check(), ascent.GetSelfRank() == 4; }));
  // In the level the fall is known but not yet shown; the mark is set only once he is home.
  EXPECT_FALSE(data.localData->HasPopMask(SorvaneAscentPopMask::Top3Drop));
  GoTo(ENState::enMain);
  SeeResult();
  EXPECT_TRUE(data.localData->HasPopMask(SorvaneAscentPopMask::Top3Drop));
}

}  // namespace
