// Events get twice as much for half an hour, and once more for coins.
#include "events/activitybuff/ActivityBuffMgr.h"

#include <algorithm>

#include "activities/buffs/UICtrlBuffToast.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "events/activitybuff/ActivityBuffWindows.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/guides/CommonGuideHelper.h"

namespace {

using namespace events;
using app::ENState;
using boosters::BuffSystemManager;
using core::DateTime;

// An event whose place among the doubled ones is switched by isOpen, so a test can change it
// without the timetable of a real event.
struct Collecting : boosters::IBuffSystemActivity {
  bool IsValidForBuff() const override { return isOpen; }
  bool IsValidForHardLevel() const override { return false; }
  std::string BuffIcon() const override { return "icon"; }
  bool isOpen = true;
};

struct ActivityBuffTest : tests::TimedEvents {
  ActivityBuffMgr& buff = ActivityBuffMgr::Instance();
  ActivityBuffData& data = ActivityBuffData::Instance();

  // Level, coins and clock are set before Begin, so that the event starts with them. The 5000
  // coins cover the one purchase of 3000 that a test makes.
  ActivityBuffTest() {
    user().MaxLevel = 33;
    user().Gems = 5000;
    user().AppTime = DateTime(2026, 3, 10, 12);
    Begin();
  }
  void Win(int levels) { WinAndGoHome(buff, levels); }
  void TakeReward() {
    ASSERT_TRUE(UICtrlActivityBuffReward::UICtrl());
    Click("CloseBtn");
    Wait(1);
  }
  // Plays the event through to its reward. The guide is marked as seen first, because it holds the
  // page open until its own step is taken. Ten wins bring the page with ContinueBtn, and ten more
  // bring the reward.
  void Earn() {
    data.isGuideShowed = true;
    Win(10);
    Click("ContinueBtn");
    Wait(1);
    Win(10);
    TakeReward();
  }
  // The fixture's clock stands at 12:00 and the buff lasts half an hour, so the default of 13:00
  // lies past its end. Check then lets the event notice the new time.
  void RunOut(int hour = 13) {
    user().AppTime = DateTime(2026, 3, 10, hour);
    Check();
  }
};

TEST_F(ActivityBuffTest, ItsPageIsExplainedOnce) {
  Win(10);
  ASSERT_TRUE(UICtrlActivityBuffMain::UICtrl());
  PressBack();
  EXPECT_TRUE(UICtrlActivityBuffMain::UICtrl()) << "first it is explained";
  // This tap is the step that the guide waits for. After it, PressBack closes the instruction and
  // then the page.
  Click("InfoBtn");
  Wait(1);
  EXPECT_TRUE(UICtrlActivityBuffInstruction::UICtrl());
  PressBack();
  Wait(1);
  PressBack();
  Wait(1);
  EXPECT_FALSE(UICtrlActivityBuffMain::UICtrl());
  buff.PopMain(false);
  Wait(1);
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding());
}

TEST_F(ActivityBuffTest, DoublesWhatTheLevelsCollectThatBeginWithIt) {
  const Collecting event;
  const auto collected = [&] { return BuffSystemManager::GetFinalCollectCount(event, 7).count; };
  Earn();
  EXPECT_EQ(collected(), 7);
  // The factor is fixed on entering a level, not at the moment of collecting. So 7 stays 7 right
  // after the buff is earned, turns into 14 here, and falls back to 7 at the first entry after the
  // time has run out.
  BuffSystemManager::Instance().OnEntryLevel();
  EXPECT_EQ(collected(), 14);
  RunOut();
  EXPECT_EQ(collected(), 14) << "to the end of the level";
  BuffSystemManager::Instance().OnEntryLevel();
  EXPECT_EQ(collected(), 7);
}

TEST_F(ActivityBuffTest, ItCanBeHadOnceMoreForCoins) {
  Earn();
  RunOut();
  Wait(1);
  ASSERT_TRUE(UICtrlActivityBuffBuy::UICtrl());
  Click("BuyBtn");
  Wait(2);
  EXPECT_EQ(user().Gems, 2000);
  TakeReward();
  EXPECT_TRUE(buff.IsBuffActive());
  // The bought buff has its own full half hour, 1800 seconds, since nothing was left of the first.
  EXPECT_EQ(buff.GetBuffRemainTime(), 30 * 60);
  RunOut(14);
  EXPECT_FALSE(UICtrlActivityBuffBuy::UICtrl());
  EXPECT_EQ(buff.State(), ActivityState::OFF);
}

TEST_F(ActivityBuffTest, WhoeverDeclinesOrComesTooLateIsDone) {
  Earn();
  RunOut();
  Wait(1);
  ASSERT_TRUE(UICtrlActivityBuffBuy::UICtrl());
  Click("CloseBtn");
  Wait(1);
  EXPECT_EQ(buff.State(), ActivityState::OFF);
}

TEST_F(ActivityBuffTest, TheOfferWaitsForHomeButNotForEver) {
  Earn();
  GoTo(ENState::enGamePlay);
  RunOut(23);
  EXPECT_FALSE(UICtrlActivityBuffBuy::UICtrl());
  // From 23:31 to midnight there are 29 minutes, less than the 30 that a bought buff would last,
  // so coming home brings no offer and the event ends.
  user().AppTime = DateTime(2026, 3, 10, 23, 31);
  GoTo(ENState::enMain);
  Wait(1);
  EXPECT_FALSE(UICtrlActivityBuffBuy::UICtrl()) << "too little of the day is left";
  EXPECT_EQ(buff.State(), ActivityState::OFF);
}

TEST_F(ActivityBuffTest, RemoteSettingsDecideAfterHowManyLevelsItComes) {
  struct {
    const char* difficulty;
    int target, more;
  } const cases[] = {
      {"{}", 5, 0},  // by the player's pace
      {R"({\"fixed_switch\": true, \"target_levels\": 3, \"activation_levels\": 2})", 3, 2},
      {R"({\"average_passed_level_num\": [9], \"activity_open_num\": [4, 8], \"activation_levels\": 1})", 4,
       1},
      {"no JSON", 10, 10},
  };
  for (const auto& [difficulty, target, more] : cases) {
    // The difficulty settings are a JSON text inside a JSON string. That is why the cases carry
    // backslashes before their quotes, which the raw strings keep as they are.
    tests::Topics topics(R"({"poster-9q8mp40hk": {"difficulty_config": ")" + std::string(difficulty) +
                         R"("}})");
    // Two days pass with two checks after each, so that the round of the case before can end and a
    // new one can begin under the settings of this case.
    user().AppTime = user().AppTime.Get().AddSeconds(24 * 60 * 60);
    Check(), Check();
    user().AppTime = user().AppTime.Get().AddSeconds(24 * 60 * 60);
    Check(), Check();
    ASSERT_EQ(buff.State(), ActivityState::ON);
    EXPECT_EQ(buff.GetTargetLevelNum(), target) << difficulty;
    EXPECT_EQ(buff.GetActivationLevelNum(), more) << difficulty;
  }
}

TEST_F(ActivityBuffTest, ATapListsTheEventsThatGetMore) {
  // Static, because the manager hands out pointers to what was registered and outlives this test.
  // The flag below registers them once, even if the test is repeated in one process.
  static Collecting events[6];
  static const bool areListed = [] {
    for (const Collecting& event : events) BuffSystemManager::Instance().Register(event);
    return true;
  }();
  ASSERT_TRUE(areListed);
  data.isGuideShowed = true;
  UICtrlActivityBuffMain::OpenUI();
  Wait(1);
  // All six are closed first, so that the count holds just the events that were valid without
  // them.
  for (Collecting& event : events) event.isOpen = false;
  const auto others = int(std::ranges::count_if(BuffSystemManager::Instance().BuffActivities(),
                                                [](const auto* event) { return event->IsValidForBuff(); }));
  for (auto [count, columns] : {std::pair{5, 5}, {6, 3}}) {
    // Opens as many as are missing from the wanted total. With 2 others and a count of 5, the
    // events 0 to 2 are opened. Five then stand in one row, six in two rows of three.
    for (int i = 0; i < 6; ++i) events[i].isOpen = i < count - others;
    UICtrlBuffToast::ShowLevelStart(*engine::RectTransform::Of(*Find("ContinueBtn")), 4);
    EXPECT_EQ(UICtrlBuffToast::UICtrl()->View()->ItemGrid->columns, columns);
    EXPECT_EQ(TextOf("DoubleTxt_simple"), "x4");
    Wait(6);
    EXPECT_FALSE(UICtrlBuffToast::UICtrl()) << "it goes by itself";
  }
  // They stay registered after the test, so they are closed to keep them out of the lists of later
  // tests.
  for (Collecting& event : events) event.isOpen = false;
}

}  // namespace
