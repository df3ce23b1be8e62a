// The propeller chase: from the invitation to the red gift, and what becomes of a race meanwhile.
#include "events/propellerchase/PropellerChaseMgr.h"

#include "activities/race/LostRaces.h"
#include "board/map/BoardEvents.h"
#include "core/utils/Random.h"
#include "events/propellerchase/PropellerChaseWindows.h"
#include "level/LevelManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "support/Content.h"
#include "support/Phone.h"
#include "support/RacePlayer.h"
#include "support/TimedEvents.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// Takes timed races from their start to their paid prize, mostly by calling the manager's hooks
// instead of playing levels. StartRace begins a race and takes its gift, WinLevel adds one level's
// score, Pass moves the clock, and TakePrize closes the result. A race goes from Waiting to
// Running to Decided, and back to Waiting once its result is taken. The tests pass 1801 seconds
// where a race shall be over, one more than half an hour. Manager, data and user are shared, so a
// test that runs several races has to clear each result before the next start.
struct PropellerChaseTest : tests::TimedEvents {
  tests::Phone phone;
  level::LevelManager& level = level::LevelManager::Instance();
  PropellerChaseMgr& chase = PropellerChaseMgr::Instance();
  PropellerChaseData& data = PropellerChaseData::Instance();

  PropellerChaseTest() : TimedEvents({"GlobalConfigTable", "HeadIconChooseTable", "RobotHeadIconTable"}) {
    user().MaxLevel = 40;
    user().FixAppTime(DateTime(2026, 3, 7, 12));  // a Saturday
    Begin();
  }

  // A failed ASSERT in a helper leaves the helper but not the test, which then goes on without a
  // race.
  void StartRace() {
    ASSERT_TRUE(chase.Start([] {}));
    TapOnceThere("NormalBtn");  // the gift
    Wait(3);
  }
  // Goes through a level in its order: begin, propellers, moves left, then the two syncs that book
  // the score. Propellers and moves left add up, so WinLevel(3, 7) brings 10 points. The moves
  // must be set before the syncs, or the level would be booked with those of an earlier one.
  void WinLevel(int propellers, int movesLeft) {
    chase.OnLevelBegins();
    for (int i = 0; i < propellers; ++i) core::EventDispatcher::Notify(board::event::KiteArrived, 0);
    level.SetCurrentLevelLimit(movesLeft);
    chase.SyncRealData();
    chase.SyncTempData();
    data.selfData->PassLevelScores.Clear();  // or rivals would follow a player who wins out of all measure
  }
  // The result page can be left by "Close" or by "PlayBtn", and both lead to the box with the
  // prize, so the caller names the button.
  static void TakePrize(const char* button) {
    TapOnceThere(button);
    TapOnceThere("NormalBtn");  // the box opens by itself
    Wait(4);
  }
};

TEST_F(PropellerChaseTest, ThreeStagesLeadToTheGoldenGift) {
  chase.Open("icon");
  Wait(1);
  ASSERT_TRUE(UICtrlPropellerChaseStart::UICtrl());
  Click("PlayBtn");
  Wait(1.5f);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl()) << "a gift for each race";
  Click("NormalBtn");
  Wait(4);
  ASSERT_TRUE(UICtrlPropellerChaseMain::UICtrl());
  UICtrlPropellerChaseMain::CloseUI();
  Wait(1);

  // Noted once the first gift is taken, so that the difference at the end starts from a settled
  // sum.
  const int coins = user().Gems;
  EXPECT_EQ(chase.LeftToDo(), 6) << "today and on Sunday";
  for (int stage = 1; stage <= 3; ++stage) {
    // The first race was already begun through the windows above; a second start here would meet a
    // running race.
    if (stage > 1) StartRace();
    EXPECT_EQ(chase.Progress().stage, stage);
    WinLevel(9000, 7);
    EXPECT_EQ(chase.Progress().place, 1);
    Pass(1801);
    ASSERT_TRUE(UICtrlPropellerChaseMain::UICtrl());
    EXPECT_EQ(TextOf("RankNum"), "#1");
    TakePrize("Close");
  }
  // The three prizes make 950 together.
  EXPECT_EQ(user().Gems, coins + 100 + 250 + 600);
  EXPECT_FALSE(chase.IsOpen()) << "until the next day";
  EXPECT_EQ(chase.LeftToDo(), 3);
  Pass(24 * 3600);
  EXPECT_TRUE(chase.IsOpen());
  EXPECT_EQ(chase.GetDifficultyLevel(), 1) << "who has won all meets stronger rivals";
}

TEST_F(PropellerChaseTest, PropellersOfALevelThatOutlastsTheRaceDontCountInTheNext) {
  StartRace();
  GoTo(ENState::enGamePlay);
  chase.OnLevelBegins();
  for (int i = 0; i < 3; ++i) core::EventDispatcher::Notify(board::event::KiteArrived, 0);
  // These three propellers belong to a race that ends before its level does. If they were carried
  // over, the score below would be 10 instead of 7.
  Pass(1801);
  chase.OnLevelEnds(LevelEnd::Failed);
  GoTo(ENState::enMain);
  ASSERT_TRUE(chase.Progress().step == RaceStep::Decided);
  chase.TakeResult(false);
  StartRace();
  WinLevel(0, 7);
  EXPECT_EQ(data.propellerChaseInfoLst[0].Score, 7);
}

TEST_F(PropellerChaseTest, OnItsBannerEachHasAPlaceWhileThePlayerClimbs) {
  StartRace();
  WinLevel(9000, 7);
  // The player is first by now, but the banner starts from the place it is told here. The cards
  // list the player first: "31245" is the player third with rivals at 1, 2, 4 and 5. After the
  // climb the rivals at 1 and 2 have moved down to 2 and 3, which gives "12345".
  chase.PlaceOnBanner = 3;
  engine::Node* place = engine::Node::Create("Place", engine::Scene::Find("UIRoot/CanvasMain"));
  engine::RectTransform::Ensure(*place).SetSize({1000, 300});
  home::UICtrlBuffBannerActivityBase* banner = UICtrlBuffBannerPropellerChase::OpenChildUI(place);
  const auto places = [banner] {
    std::string all;
    for (const auto& card : static_cast<UIViewRaceBanner*>(banner->View())->Racers)
      all += *card->RankNum->text;
    return all;
  };
  EXPECT_EQ(places(), "31245");
  // Starts the climb; until this call the cards keep the old places.
  banner->OnParentOpenAnimationEnd();
  Wait(2);
  EXPECT_EQ(places(), "12345");
}

TEST_F(PropellerChaseTest, CountsPropellersAndMovesLeft) {
  StartRace();
  WinLevel(3, 7);
  EXPECT_EQ(data.propellerChaseInfoLst[0].Score, 10);
  level.OpenLevel = 700801;
  core::EventDispatcher::Notify(board::event::KiteArrived, 0);
  EXPECT_EQ(data.selfData->CurLevelScore, 0) << "the levels of a house can be played again and again";
  // Back to an ordinary level before the next begin, or the part below would be tested on a house
  // level, which counts nothing anyway.
  level.OpenLevel = 0;
  chase.OnLevelBegins();
  data.selfData->CurLevelScore = 5;
  chase.OnLevelEnds(LevelEnd::GameClosed);
  // This is where a score left over from the last session could be added. With the 5 points it
  // would be 15.
  chase.LoginCompensation();
  EXPECT_EQ(data.propellerChaseInfoLst[0].Score, 10) << "a level that was cut off is lost";
}

TEST_F(PropellerChaseTest, TheOpenTableFollowsTheRace) {
  StartRace();
  chase.Open("icon");
  Wait(1);
  for (const int score : {700, 900}) {
    // Written straight into the data without a notification, so the open page has to notice the
    // change by itself.
    data.propellerChaseInfoLst[0].Score = score;
    Wait(2);
    // Looked up anew for each score, so that a row the list has rebuilt in the meantime isn't read
    // through an old pointer.
    const auto* first = UICtrlPropellerChaseMain::UICtrl()->View()->Slider->GetItemByDataIndex(0);
    const auto* row = first->Rect()->GetNode().Get<activities::UIViewRaceRow>();
    EXPECT_EQ(row->CupCount_txt->text, std::to_string(score));
    EXPECT_TRUE(row->SelfGround->IsActive());
  }
}

TEST_F(PropellerChaseTest, AResultOutlivesAClosedGameAndPaysOnce) {
  StartRace();
  WinLevel(9000, 7);
  const int coins = user().Gems;
  // In a level no result page can open, so the race is decided and its prize put aside while
  // nothing is shown.
  GoTo(ENState::enGamePlay);
  Pass(40'000);  // a night
  EXPECT_TRUE(ui::UICtrlCommonToast::UICtrl()) << "who still plays for it is told";
  EXPECT_EQ(data.curStageId, 2) << "decided with its prize, though nothing was shown";
  EXPECT_EQ(rewards::DelayRewardManager::Instance().PendingCount(rewards::ItemType::Coin), 100);
  for (int start = 0; start < 3; ++start) {
    StartAnew();
    rewards::DelayRewardManager::Instance().CheckSettle();
    Wait(3);
    EXPECT_TRUE(UICtrlPropellerChaseMain::UICtrl()) << "shown until the player has seen it";
    EXPECT_EQ(user().Gems, coins + 100);
  }
  // The page and its box still play, but the coins came with the first new start, so the sum stays
  // the same.
  TakePrize("PlayBtn");
  EXPECT_EQ(user().Gems, coins + 100);
  StartAnew();
  EXPECT_FALSE(UICtrlPropellerChaseMain::UICtrl());
}

// Home has said enough to who comes back: the next visit is its last chance.
TEST_F(PropellerChaseTest, ALostRaceEndsUntoldWhereTwoVisitsHadNoPlaceForIt) {
  auto& lost = activities::LostRaces::Instance();
  const auto home = [] { core::EventDispatcher::Notify(ui::event::OnAutoPopSceneCompleted); };
  for (const bool wasAway : {false, true}) {
    lost.OnLevelBegins();
    if (wasAway) lost.OnReturn();
    GoTo(ENState::enMain);
    StartRace();
    GoTo(ENState::enGamePlay);
    Pass(40'000);
    // Two home events with no level between them count as one visit. The level that begins below
    // makes the third event a second visit, and that one ends the race, provided the player had
    // been away.
    for (int time = 0; time < 2; ++time) home();
    EXPECT_EQ(chase.Progress().step, RaceStep::Decided);
    lost.OnLevelBegins();
    home();
    EXPECT_EQ(chase.Progress().step, wasAway ? RaceStep::Waiting : RaceStep::Decided);
    // Without OnReturn the result still stands, and the next round could not start its race.
    if (!wasAway) chase.TakeResult(false);
  }
}

TEST_F(PropellerChaseTest, WhoHasSeenOneLostRaceHearsOfTheNextOne) {
  auto& lost = activities::LostRaces::Instance();
  const auto home = [] { core::EventDispatcher::Notify(ui::event::OnAutoPopSceneCompleted); };
  for (int race = 0; race < 2; ++race) {
    StartRace();
    GoTo(ENState::enGamePlay);
    Pass(4000);
    // Each race gets one visit here. If the visit of the first race still counted, the second race
    // would be at its second visit and end untold.
    lost.OnReturn();
    home();
    EXPECT_EQ(chase.Progress().step, RaceStep::Decided) << race;
    GoTo(ENState::enMain);
    chase.TakeResult(false);
  }
}

TEST_F(PropellerChaseTest, OfflineNoneBeginsAndOneThatRunsWaitsForItsEnd) {
  StartRace();
  phone.isOnline = false;
  // The time is up, but offline the race stays Running. What is won from now on no longer counts,
  // and the decision comes with the first check after the phone is online again.
  Pass(1801);
  EXPECT_EQ(chase.Progress().step, RaceStep::Running);
  WinLevel(9000, 7);
  EXPECT_EQ(data.propellerChaseInfoLst[0].Score, 0) << "too late";
  phone.isOnline = true;
  Pass(1);
  EXPECT_EQ(chase.Progress().step, RaceStep::Decided);
  EXPECT_GT(chase.Progress().place, 1);
  chase.TakeResult(false);
  phone.isOnline = false;
  EXPECT_FALSE(chase.Start([] {}));
  EXPECT_EQ(chase.Progress().step, RaceStep::Waiting);
}

TEST_F(PropellerChaseTest, ARaceAndItsResultHoldTheEventOpen) {
  // From noon this leads to 23:50. The race begins there, 900 seconds later it is 00:05 with half
  // of its time left, and the next 1000 seconds bring it to 1900, past its 1800.
  Pass(12 * 3600 - 600);
  StartRace();
  WinLevel(9000, 7);
  Pass(900);  // past midnight
  EXPECT_EQ(chase.State(), ActivityState::SETTLE);
  EXPECT_EQ(chase.Progress().step, RaceStep::Running);
  Pass(1000);
  EXPECT_TRUE(UICtrlPropellerChaseMain::UICtrl());
  EXPECT_TRUE(chase.IsOpen());
  TakePrize("PlayBtn");
  Check();
  EXPECT_EQ(chase.Progress().step, RaceStep::Waiting);
}

TEST_F(PropellerChaseTest, AsksOnceADayAfterTwoWonLevels) {
  EXPECT_FALSE(UICtrlPropellerChaseStart::UICtrl()) << "the player is past its level";
  GoTo(ENState::enGamePlay);
  for (int i = 0; i < 4; ++i) WinLevel(0, 0);
  GoTo(ENState::enMain);
  Wait(4);
  ASSERT_TRUE(UICtrlPropellerChaseStart::UICtrl());
  Click("Close");
  Wait(2);
  EXPECT_FALSE(UICtrlPropellerChaseStart::UICtrl());
}

// The game ends and begins anew at random, by night, too, and somebody plays with the clock.
TEST_F(PropellerChaseTest, EachOfManyRacesHasOneResultAndPaysOnce) {
  // A start moves the player's clock up to the device's.
  const core::StoppedClock device(DateTime(2026, 3, 7, 12, 0, 0, core::DateTimeKind::Utc));
  const auto mayStartAnew = [] {
    if (core::Utils::RandomRange(0, 3) > 0) return;
    StartAnew();
    rewards::DelayRewardManager::Instance().CheckSettle();
  };
  int results = 0, coins = user().Gems;
  for (int race = 0; race < 60; ++race) {
    // Steps of 14 days keep the weekday: race 3 starts 42 days later, again on a Saturday.
    user().FixAppTime(DateTime(2026, 3, 7, 12).AddDays(14 * race));  // each time that it opens
    // At least five checks, and up to 30 while the event has not come to ON yet.
    for (int second = 0; second < 5 || (second < 30 && chase.State() != ActivityState::ON); ++second) Check();
    ASSERT_TRUE(chase.Start([] {}));
    ASSERT_EQ(chase.Progress().step, RaceStep::Running);
    const bool isWon = core::Utils::RandomRange(0, 2) == 0;
    mayStartAnew();
    if (isWon) WinLevel(9000, 0);
    mayStartAnew();
    const int away = core::Utils::RandomRange(0, 2) ? 1801 : 30'000;
    user().FixAppTime(user().AppTime.Get().AddSeconds(away));
    chase.CatchUp(core::TimeUtils::GetTotalSecondsFromAppTime());
    mayStartAnew();
    // The clock goes back by what it went forward. A result that was decided ahead of time must
    // neither be undone nor decided and paid again.
    user().FixAppTime(user().AppTime.Get().AddSeconds(-away));
    chase.CatchUp(core::TimeUtils::GetTotalSecondsFromAppTime());
    mayStartAnew();
    EXPECT_EQ(chase.Progress().step, RaceStep::Decided);
    EXPECT_EQ(chase.Progress().place == 1, isWon);
    results += chase.HasPrize();
    // 100 is the prize of the first stage, so this also relies on the stages beginning anew with
    // every opening.
    coins += isWon ? 100 : 0;
    data.raceResult->place = 0;  // seen
    StartAnew();
    rewards::DelayRewardManager::Instance().CheckSettle();
  }
  StartAnew();
  rewards::DelayRewardManager::Instance().CheckSettle();
  // Guards against a run in which nothing was won and the sum of coins would prove nothing.
  EXPECT_GT(results, 0);
  EXPECT_EQ(user().Gems, coins);
}

// How often players of different skill win each stage. Run it with --gtest_also_run_disabled_tests.
TEST_F(PropellerChaseTest, DISABLED_SharesOfFirstPlaces) {
  const engine::Json topics = engine::Json::Parse(tests::ReadContent("settings/RemoteTopics.json"));
  const engine::Json& settings = topics["poster-9no06vfft"]["difficulty_config"];
  // The setting is a text that holds JSON itself, so it is parsed a second time.
  data.difficultyConf->FromJson(engine::Json::Parse(settings.AsString()));
  constexpr int kRaces = 100, kPoints = 9;
  user().MaxLevel = 200;
  for (const auto& player : tests::kRacePlayers) {
    for (int stage = 1; stage <= 3; ++stage) {
      int won = 0;
      data.activityLevel = 0;
      for (int race = 0; race < kRaces; ++race) {
        // Stage and state are set by hand for every race, as a won race would otherwise lead on to
        // the next stage and mix the shares.
        data.curStageId = stage;
        data.questState = int(PropellerChaseQuestState::WaitForStart);
        chase.Start([] {});
        player.PlayUntilDecided(chase, [&](int factor) {
          const int points = int(kPoints * player.skill);
          // With skill 1 the base is 9 points, so a level draws between 4 and 13 in whole numbers,
          // times the factor of the player.
          level.SetCurrentLevelLimit(factor * core::Utils::RandomRange(points / 2, points * 3 / 2));
        });
        won += chase.Progress().place == 1;
        data.raceResult->place = 0;
      }
      std::cout << player.name << ", stage " << stage << ": " << won * 100 / kRaces << " %\n";
    }
  }
}

}  // namespace
