// The neighbours' favours: from the first one to the last box, and what becomes of them when the game is left.
#include <random>
#include <set>

#include "activities/missions/MissionPool.h"
#include "activities/missions/MissionType.h"
#include "events/missions/UICtrlMissionControlMain.h"
#include "events/missions/UICtrlMissionPursuitMain.h"
#include "rewards/ui/RewardWindows.h"
#include "storage/StorageManager.h"
#include "support/Content.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/popups/PlaceIn.h"
#include "ui/popups/UICtrlCommonQuit.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// Both are noon of the weekday they are named after. The constructor sets kFriday, and the tests
// that step into the pursuit by hand set kMonday before Begin().
const DateTime kMonday(2026, 4, 6, 12), kFriday(2026, 3, 20, 12);

// The fixture drives both favour events, which share MissionData and MissionType::AddValue(). The
// settings come from the topics file, and a Topics object made within a test lays other settings
// over them. The managers and their data are singletons, so these members are references and the
// tests write straight into the saved state.
struct MissionEventTest : tests::TimedEvents {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  MissionControlActivityManager& missions = MissionControlActivityManager::Instance();
  MissionPursuitActivityManager& pursuit = MissionPursuitActivityManager::Instance();
  MissionControlActivityData& data = MissionControlActivityData::Instance();

  MissionEventTest() : TimedEvents({"MissionConfigTable"}) {
    user().MaxLevel = 40;
    user().FixAppTime(kFriday);
  }
  // AddValue() is told a type and an amount, not a mission, so the amount is what is left to the
  // stage's target: with a target of 30 and a progress of 5 it adds 25. A stage that was passed
  // long ago would give a negative amount, so callers name the present stage or a later one.
  static void Finish(MissionData& mission, int stage) {  // by playing
    MissionType::AddValue(mission.Type(), mission.GetStageTarget(stage) - mission.progress);
  }
  // Home shows those of a page that he had left before it could.
  static void TakePrizes() {
    const auto* window = rewards::UICtrlCommonReward::UICtrl();
    // With no window, or one that lies behind another, nothing is clicked, so a caller needn't
    // know whether prizes are on the screen.
    if (!window || !ui::IsInFront(*window->View())) return;
    Wait(2);
    Click("NormalBtn");
    Wait(3);
  }
  void FinishAll(int stage) const {
    for (MissionData* mission : missions.Missions()) Finish(*mission, stage);
  }
};

TEST_F(MissionEventTest, FourDifferentFavoursStayUntilTheNextLoop) {
  Begin();
  // A set drops duplicates, so four types in it mean that no two of the favours ask for the same
  // thing.
  std::set<int> types, ids;
  for (const MissionData* mission : missions.Missions())
    types.insert(mission->Type()), ids.insert(mission->id);
  EXPECT_EQ(types.size(), 4u);
  // One finished stage gives the restart something to carry over besides the choice of missions.
  Finish(*missions.Missions()[0], 1);
  StartAnew();
  EXPECT_TRUE(missions.IsOpen());
  EXPECT_TRUE(missions.Missions()[0]->IsFinish(1));
  for (const MissionData* mission : missions.Missions()) EXPECT_TRUE(ids.contains(mission->id));
  // The days pass one by one with a check on each, so the first loop can end and the next begin on
  // its own day. Day 14 is a Friday again, 3 April. The join count of 2 shows that just one more
  // loop was entered, and its favours start from 0.
  for (int day = 1; day <= 14; ++day) {
    user().FixAppTime(kFriday.AddDays(day));
    Check();
  }
  EXPECT_TRUE(missions.IsOpen());
  EXPECT_EQ(data.analysisData->totalJoinNum, 2);
  for (const MissionData* mission : missions.Missions()) EXPECT_EQ(mission->progress, 0);
}

TEST_F(MissionEventTest, ProgressRunsOnThroughItsStages) {
  Begin();
  MissionConfigTable table;
  table.Add({.ID = 1, .Type = MissionType::GetCoin, .Targets = "10|20|30|40"});
  // From here `table` holds the usual rows, and the swap at the end puts them back for the tests
  // that follow. Only EXPECTs stand between the two swaps, so the second is reached even when a
  // check fails.
  std::swap(config::GameTable::MissionConfigTableAsset, table);
  data.missions.Clear();
  // The id must be that of the row above, because Row() finds the targets through it. The
  // configured number is lowered to 1 to fit the single mission.
  auto& mission = data.missions.Add(1);
  mission.id = 1;
  data.config->mission_number = 1;
  // The targets are 10, 20, 30 and 40. Going from 5 to 35 passes three of them at once and lands
  // in stage 4. Adding 10 to 35 would make 45, but progress is held at the last target, and the
  // stage doesn't go beyond 4 either.
  const struct {
    int before, added, after, stage;  // that it is at
  } cases[] = {{0, 9, 9, 1}, {5, 30, 35, 4}, {35, 10, 40, 4}, {40, 1, 40, 4}};
  for (const auto& one : cases) {
    // Progress is set anew, so no case depends on the one before it.
    mission.progress = one.before;
    MissionType::AddValue(MissionType::GetCoin, one.added);
    EXPECT_EQ(mission.progress, one.after);
    EXPECT_EQ(mission.Row()->GetStage(mission.progress, 4), one.stage);
  }
  MissionType::AddValue(MissionType::UseBooster, 1);
  EXPECT_EQ(mission.progress, 40) << "that is asked for by nobody";
  std::swap(config::GameTable::MissionConfigTableAsset, table);
}

TEST_F(MissionEventTest, AStageThatIsDoneOpensItsBoxAndThenTheNextOne) {
  Begin();
  const int coins = user().Gems;
  EXPECT_FALSE(missions.ClaimMissionStage(0, 1)) << "it isn't done";
  // Two stages are finished, so the refusal of the second can only come from the order of the
  // claims and not from lack of progress.
  FinishAll(2);
  EXPECT_FALSE(missions.ClaimMissionStage(0, 2)) << "the first stage comes first";
  // The coins are compared before each claim, which shows that the first three pay nothing by
  // themselves. The fourth completes the stage and returns box 0 instead of -1, and then the 100
  // coins are there.
  for (int i = 0; i < 4; ++i) {
    EXPECT_EQ(user().Gems, coins);
    const auto claim = missions.ClaimMissionStage(i, 1);
    ASSERT_TRUE(claim);
    EXPECT_EQ(claim->box, i == 3 ? 0 : -1);
  }
  EXPECT_FALSE(missions.ClaimMissionStage(3, 1)) << "once";
  EXPECT_EQ(user().Gems, coins + 100);
  // The second stage was finished long before, so it waits for its claim as soon as it becomes the
  // current one.
  EXPECT_EQ(missions.CurStage(), 2);
  EXPECT_TRUE(missions.IsStageNeedAutoReward(2));
}

// All four stages wait. The page claims one after the other, and ends with the large box.
TEST_F(MissionEventTest, ThePageClaimsWhatIsDone) {
  Begin();
  data.hasNewGuide = true;
  const int coins = user().Gems;
  FinishAll(4);
  Wait(1);
  ASSERT_TRUE(UICtrlMissionControlMain::UICtrl()) << "it comes by itself";
  // Four favours with four stages each make sixteen claims, one after the other. The loop allows
  // them a minute and stops at the first second in which the large box is there.
  for (int second = 0; second < 60 && !rewards::UICtrlCommonBoxReward::UICtrl(); ++second) Wait(1);
  ASSERT_TRUE(rewards::UICtrlCommonBoxReward::UICtrl());
  // The four stages and the large box make 1500, all paid before the box is tapped. The same sum
  // after the tap and after the restart shows that opening it only displays what he has.
  EXPECT_EQ(user().Gems, coins + 100 + 150 + 200 + 250 + 800);
  EXPECT_EQ(missions.State(), ActivityState::OFF);
  Click("OpenBtn");
  for (int second = 0; second < 10 && !IsShown("NormalBtn"); ++second) Wait(1);
  Wait(1);
  Click("NormalBtn");
  Wait(5);
  EXPECT_FALSE(UICtrlMissionControlMain::UICtrl()) << "the page goes with it";
  EXPECT_EQ(user().Gems, coins + 1500);
  StartAnew();
  EXPECT_FALSE(missions.IsOpen());
  EXPECT_EQ(user().Gems, coins + 1500);
}

// The rows of the first stage are still coming.
TEST_F(MissionEventTest, ClaimsOnlyTheStageThatIsShown) {
  Begin();
  data.hasNewGuide = true;
  FinishAll(1);
  // Single steps, not whole seconds, catch the page as soon as it exists, before it has claimed
  // anything.
  for (int step = 0; step < 200 && !UICtrlMissionControlMain::UICtrl(); ++step) Step();
  const auto* page = UICtrlMissionControlMain::UICtrl();
  ASSERT_TRUE(page);
  // Tabs count from 0 and stages from 1, so tab 1 belongs to the second stage. The three seconds
  // give the page time to claim if it is going to.
  const auto choose = [page](int tab) {
    static_cast<UIViewMissionPage*>(page->View())->Stages->GetComponent<UIItemMissionStage>(tab)->OnTap();
    Wait(3);
  };
  choose(1);
  // The first stage is finished, yet nothing of it may be claimed while the second tab is chosen.
  EXPECT_EQ(missions.GetStageClaimedMissionCount(1), 0);
  choose(0);
  EXPECT_EQ(missions.GetStageClaimedMissionCount(1), 4);
}

TEST_F(MissionEventTest, WhatWasDoneBeforeTheEndIsNotLost) {
  // `done` is how many of the four favours reach their first target. Three leave the stage
  // incomplete and earn nothing, four earn its 100 coins. `isPageLeft` says that he goes back at
  // once, before the page has shown the prizes.
  const struct {
    const char* name;
    int done, coins;
    bool isPageLeft;
  } cases[] = {{"nothing to claim", 3, 0, false}, {"closed at once", 4, 100, true}, {"seen", 4, 100, false}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.name);
    // The first case finds the clock at kFriday and stays there. A case ends three days after its
    // start, so eleven more days bring the next one to a Friday two weeks later, when a new loop
    // can begin.
    user().FixAppTime(user().AppTime.Get() < kFriday.AddDays(1) ? kFriday : user().AppTime.Get().AddDays(11));
    Begin();
    Check();
    ASSERT_TRUE(missions.IsOpen());
    data.hasNewGuide = true;
    const int coins = user().Gems;
    // The favours are done away from home, where the page would come and claim them before the
    // time is over.
    GoTo(ENState::enGamePlay);
    for (int i = 0; i < one.done; ++i) Finish(*missions.Missions()[size_t(i)], 1);
    user().FixAppTime(user().AppTime.Get().AddDays(3));
    StartAnew();  // the game was closed meanwhile
    Check();
    // The page comes after the end only if there is something to claim.
    EXPECT_EQ(bool(UICtrlMissionControlMain::UICtrl()), one.done == 4);
    if (one.done == 4) {
      // Twelve seconds are enough for the page to claim and show the stage. Without them it is
      // left in the middle.
      if (!one.isPageLeft) Wait(12);
      PressBack();
      Wait(1);
    }
    Check();
    Check();
    EXPECT_EQ(missions.State(), ActivityState::OFF);
    // The coins are counted before the window at home is looked for. They must be there even if he
    // never sees it, and taking its prizes afterwards must not add them again.
    EXPECT_EQ(user().Gems, coins + one.coins);
    if (!one.isPageLeft) continue;
    ASSERT_TRUE(Comes<rewards::UICtrlCommonReward>()) << "it hadn't been shown";
    TakePrizes();
    EXPECT_EQ(user().Gems, coins + one.coins);
  }
}

TEST_F(MissionEventTest, IsHiddenWhileItIsSwitchedOffOrCannotBeFilled) {
  Begin();
  EXPECT_TRUE(missions.IsOpen());
  {
    // These settings hold as long as `off` lives, which is to the end of the block.
    const tests::Topics off(R"({"poster-9p61a09nb": {"event_switch": false}})");
    EXPECT_FALSE(missions.IsOpen());
    const int before = missions.Missions()[0]->progress;
    // While the event is switched off, playing doesn't count for its missions, so the progress
    // stays as it was.
    Finish(*missions.Missions()[0], 1);
    EXPECT_EQ(missions.Missions()[0]->progress, before);
  }
}

// Something is done each day. The player leaves the page while something still moves, and now and then the game is
// closed at once. `won` says how many coins the event must have paid in this loop.
template <class Page, class Event, class Won>
int PlayForThreeMonths(Event& event, const MissionLoopData& data, Won won) {
  using Test = MissionEventTest;
  // The seed is fixed, so each run makes the same choices and a failure on some day can be
  // repeated.
  std::mt19937 luck(7);
  // Gives 0 to below - 1, so `below` must be at least 1.
  const auto draw = [&](int below) { return int(luck() % unsigned(below)); };
  int before = Test::user().Gems, loops = 0;  // coins as the loop began
  Test::Begin();
  event.IsExplained() = true;
  for (int day = 0; day < 90; ++day) {
    Test::user().FixAppTime(kMonday.AddDays(day));
    Test::GoTo(ENState::enMain);
    Test::Check(), Test::Check();
    // A loop whose time is over may still have prizes to show or a question to ask. Each round
    // takes the prizes, then answers the question if there is one and otherwise goes back. Nine
    // rounds bound it, so an event that never settles can't hang the test.
    for (int i = 0; i < 9 && event.IsSettling(); ++i) {
      Test::TakePrizes();
      Test::IsShown("No_Btn") ? Test::Click("No_Btn") : Test::PressBack();
      Test::Check();
    }
    if (!event.IsRunning()) continue;
    // A changed join count means a new loop, and the coins are counted from here. This comes after
    // the settling above, so that late prizes of the last loop aren't taken for winnings of this
    // one.
    if (const int loop = data.analysisData->totalJoinNum; std::exchange(loops, loop) != loop)
      before = Test::user().Gems;
    for (int step = 0; step < 15 && event.IsRunning(); ++step) {
      const std::vector<MissionData*> missions = event.Missions();
      MissionData& mission = *missions[size_t(draw(int(missions.size())))];
      Page::CloseUI();
      Test::GoTo(ENState::enGamePlay);
      // GetStage() gives the stage the mission is in, and Finish() fills it to its target. A
      // mission at its last target gets 0, which changes nothing.
      Test::Finish(mission, mission.Row()->GetStage(mission.progress, event.MaxStage()));
      Test::GoTo(ENState::enMain);
      // Anything from 1 to 200 steps, so the page is caught at a different point of its claims
      // each time.
      Test::Step(1 + draw(200));
      Test::TakePrizes();
      if (!Page::UICtrl()) event.OpenPageOnTap(), Test::Step(1 + draw(300));
      if (draw(3) == 0) Test::PressBack();
      if (draw(5) == 0) Test::StartAnew();
      // Compared after each round, also when the page was left or the game restarted in it: a
      // prize marked as claimed but not paid shows at once, and so does one that was paid twice.
      EXPECT_EQ(Test::user().Gems - before, won()) << "day " << day;
      if (testing::Test::HasFailure()) return loops;
    }
  }
  return loops;
}

TEST_F(MissionEventTest, AMachineHelpsForThreeMonthsAndHasEachPrizeOnce) {
  int finished = 0;
  const auto won = [&] {
    // The index is the stage, and 0 is unused. With the first two stages claimed he must have 250
    // coins, and with everything finished 700 + 800 = 1500.
    constexpr int kCoins[] = {0, 100, 150, 200, 250};
    int coins = data.isAllFinished ? 800 : 0;
    for (int stage = 1; stage <= 4; ++stage)
      coins += missions.IsStageRewardClaimed(stage) ? kCoins[stage] : 0;
    // Counts the calls that found everything finished, not the loops. It only proves that the
    // large box was reached, as the test would otherwise say nothing about its 800.
    finished += data.isAllFinished;
    return coins;
  };
  EXPECT_EQ(PlayForThreeMonths<UICtrlMissionControlMain>(missions, data, won), 7);
  EXPECT_GT(finished, 0);
}

TEST_F(MissionEventTest, AMachineFollowsTheRaccoonAndHasEachSafeOnce) {
  int finished = 0;
  // The claimed safes are all that pays here. With the first two open he must have 100 + 300 = 400
  // coins.
  const auto won = [&] {
    finished += pursuit.IsBoxRewardClaimed(2);
    return pursuit.IsBoxRewardClaimed(0) * 100 + pursuit.IsBoxRewardClaimed(1) * 300 +
           pursuit.IsBoxRewardClaimed(2) * 1000;
  };
  EXPECT_EQ(
      PlayForThreeMonths<UICtrlMissionPursuitMain>(pursuit, MissionPursuitActivityData::Instance(), won), 4);
  EXPECT_GT(finished, 0);
}

TEST_F(MissionEventTest, CluesOpenSafes) {
  user().FixAppTime(kMonday);
  Begin();
  ASSERT_TRUE(pursuit.IsOpen());
  const int coins = user().Gems;
  int sum = 0;
  // The scores of all 25 stages must add up to what the last safe asks for.
  for (int mission = 0; mission < 5; ++mission) {
    for (int stage = 1; stage <= 5; ++stage) sum += pursuit.GetMissionStageScore(mission, stage);
  }
  EXPECT_EQ(sum, MissionPursuitActivityManager::BoxConfigs().back().score)
      << "no clue is left over, and none missing";
  for (MissionData* mission : pursuit.Missions()) Finish(*mission, 2);
  // Stages are claimed in order, all five trails of the first before the second. The first safe
  // opens with the very last of these ten claims, when the score comes to 600.
  for (int stage = 1; stage <= 2; ++stage) {
    for (int i = 0; i < 5; ++i)
      EXPECT_EQ(pursuit.ClaimMissionStage(i, stage)->box, stage == 2 && i == 4 ? 0 : -1);
  }
  EXPECT_EQ(pursuit.GetCurScore(), 600);
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_EQ(MissionPursuitActivityManager::GetRewardBoxIndexIfAddScore(300, 600), -1) << "that is open";
}

// The time is over, and one trail would open the first safe.
TEST_F(MissionEventTest, AsksBeforeASafeIsGivenUp) {
  user().FixAppTime(kMonday);
  Begin();
  auto& kept = MissionPursuitActivityData::Instance();
  kept.isNewGuide = true;
  // Ten short of the 600 at which the first safe opens, so the finished trail would be enough.
  kept.curScore = 590;
  GoTo(ENState::enGamePlay);
  // It is finished during a level and not claimed there, so it is still open when the time runs
  // out.
  Finish(*pursuit.Missions()[1], 1);
  user().FixAppTime(kMonday.AddDays(4));
  GoTo(ENState::enMain);
  Check(), Check();
  ASSERT_TRUE(UICtrlMissionPursuitMain::UICtrl());
  Wait(2);
  Click("CloseBtn");
  Wait(1);
  ASSERT_TRUE(ui::UICtrlCommonQuit::UICtrl());
  EXPECT_EQ(TextOf("TicketRemain_Text_simple"), "30");
  Click("No_Btn");
  Wait(1);
  Check(), Check();
  EXPECT_EQ(pursuit.State(), ActivityState::OFF);
}

// What is left of the tables when no other event runs, and all areas are built.
TEST_F(MissionEventTest, EveryGearAlwaysFindsItsMissions) {
  Begin();
  user().MaxLevel = 26;
  // Missions are drawn at random, so each gear is tried more than 600 times. The groups must come
  // out complete: 1 + 2 + 1 = 4 for the first and 2 + 2 + 1 = 5 for the second.
  for (int i = 0; i < 2000; ++i) {
    const int gear = i % 3 + 1;
    EXPECT_EQ(GenerateMissions({.Group = 1, .A = 1, .B = 2, .C = 1, .MaxStage = 4, .Gear = gear}).size(), 4u)
        << gear;
    EXPECT_EQ(GenerateMissions({.Group = 2, .A = 2, .B = 2, .C = 1, .MaxStage = 5, .Gear = gear}).size(), 5u)
        << gear;
    if (HasFailure()) return;
  }
}

// The other phone was further, with other missions.
TEST_F(MissionEventTest, CountsForTheMissionsThatTheCloudHasBrought) {
  Begin();
  std::string record;
  data.Encode(record, storage::Form::Cloud);
  // The type is kept because the missions it comes from are cleared next. What is there after
  // Decode() then comes from the record alone.
  const int type = missions.Missions()[0]->Type();
  data.missions.Clear();
  data.Decode(record + record, storage::Form::Cloud);  // each mission twice
  EXPECT_EQ(data.missions.Count(), 4);
  // The count must reach the decoded missions, not those that were there before.
  MissionType::AddValue(type, 1);
  EXPECT_EQ(missions.Missions()[0]->progress, 1);
}

TEST_F(MissionEventTest, SettingsOfTheWrongKindLeaveTheUsualOnes) {
  // The number of missions is given as a string here and not as a number. The settings must be in
  // place before Begin(), and four missions are still expected.
  const tests::Topics wrong(R"({"poster-9p61a09nb": {"event_switch": true,
      "missionsystem_event_config": "{\"mission_group\": 1, \"mission_number\": \"4\"}"}})");
  Begin();
  EXPECT_TRUE(missions.IsOpen());
  EXPECT_EQ(missions.Missions().size(), 4u);
}

TEST_F(MissionEventTest, WhoWinsTheLastPrizeAfterItsTimeSeesIt) {
  Begin();
  data.hasNewGuide = true;
  // All stages are finished during a level, so nothing is claimed until he comes home three days
  // later.
  GoTo(ENState::enGamePlay);
  FinishAll(4);
  user().FixAppTime(kFriday.AddDays(3));
  GoTo(ENState::enMain);
  ASSERT_TRUE(Comes<UICtrlMissionControlMain>());
  EXPECT_TRUE(Comes<rewards::UICtrlCommonBoxReward>(60));
  // The page must still be there when the box opens, though the time of the event is over.
  EXPECT_TRUE(UICtrlMissionControlMain::UICtrl());
}

// His third safe opens on the page.
TEST_F(MissionEventTest, ThePageStaysWithTheLastSafeAfterItsTime) {
  user().FixAppTime(kMonday);
  Begin();
  auto& kept = MissionPursuitActivityData::Instance();
  kept.isNewGuide = true;
  // Ten short of the last safe. The 3 in claimedBoxes is binary 11, the safes 0 and 1, so that
  // only safe 2 is left to open.
  kept.curScore = MissionPursuitActivityManager::BoxConfigs().back().score - 10;
  kept.claimedBoxes = 3;
  GoTo(ENState::enGamePlay);
  Finish(*pursuit.Missions()[0], 1);
  user().FixAppTime(kMonday.AddDays(4));
  GoTo(ENState::enMain);
  ASSERT_TRUE(Comes<UICtrlMissionPursuitMain>());
  Wait(2);
  Click("button");
  // Checking each second lets the event switch itself OFF while its page is open, which must not
  // close the page.
  for (int second = 0; second < 20; ++second) Wait(1), Check();
  EXPECT_TRUE(pursuit.IsBoxRewardClaimed(2));
  EXPECT_EQ(pursuit.State(), ActivityState::OFF);
  EXPECT_TRUE(UICtrlMissionPursuitMain::UICtrl());
}

TEST_F(MissionEventTest, WhoLeavesBeforeTheLastBoxOpensSeesItsPrizesAtHome) {
  Begin();
  data.hasNewGuide = true;
  FinishAll(4);
  // Steps of 0.2 seconds, a minute at most, catch the moment between the last claim and the
  // opening of the box. The page is closed just there, and the prizes must then come in the
  // ordinary window.
  for (int i = 0; i < 300 && !data.isAllFinished; ++i) Wait(0.2f);
  ASSERT_TRUE(data.isAllFinished) << "its last favour is on its way to the box";
  Click("CloseBtn");
  EXPECT_TRUE(Comes<rewards::UICtrlCommonReward>());
}

}  // namespace
