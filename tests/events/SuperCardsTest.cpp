// The super cards: earned by a day's levels, won one by one, lost with a level.
#include "events/supercards/ActivitySuperCardBuffMgr.h"

#include "events/supercards/SuperCardWindows.h"
#include "events/superpropeller/ActivitySuperPropellerMgr.h"
#include "level/LevelManager.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "support/Comes.h"
#include "support/MissingPictures.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/guides/CommonGuideHelper.h"

namespace {

using namespace events;

// Level begins and ends are reported straight to the manager, without a board, and time passes
// only when a test says so. The cards' state is read as text with one place for each card: 1 for a
// card that is held, 0 for one still to be won, and -1 for all three before the day's levels are
// done.
struct SuperCardsTest : tests::TimedEvents {
  ActivitySuperCardBuffMgr& cards = ActivitySuperCardBuffMgr::Instance();
  ActivitySuperCardBuff& data = ActivitySuperCardBuff::Instance();

  SuperCardsTest() : TimedEvents({"SuperCardBuffTable"}) {
    user().MaxLevel = 40;
    Begin();
  }
  // The level manager outlives the test and keeps the cards handed to it when a level began, so
  // they are taken out here.
  ~SuperCardsTest() override { level::LevelManager::Instance().SuperCardBuff = {}; }
  // Zero hours are allowed: the clock stays where it is and only the checks run.
  static void LetTimePass(double hours) {
    user().AppTime = user().AppTime.Get().AddSeconds(hours * 3600);
    for (int second = 0; second < 3; ++second) Check();
  }
  // Each end needs its own begin, since a second end for the same level is ignored.
  void Play(int levels, bool areWon) {
    for (int i = 0; i < levels; ++i)
      cards.OnLevelBegins(), cards.OnLevelEnds(areWon ? LevelEnd::Won : LevelEnd::Failed);
  }
  void Earn() { Play(5, true); }
};

TEST_F(SuperCardsTest, FiveLevelsBringThemAndALossTakesThem) {
  Play(4, true);
  EXPECT_EQ(cards.GetSuperCardState(), "-1|-1|-1");
  Play(1, true);
  EXPECT_EQ(cards.GetSuperCardState(), "1|0|0") << "the first time the first card comes at once";
  Play(2, true);
  EXPECT_EQ(cards.GetSuperCardState(), "1|1|0");
  cards.OnLevelBegins();
  const auto& board = level::LevelManager::Instance().SuperCardBuff;
  // The three flags stand in the order of the state's places, so "1|1|0" gives the first two and
  // not the third.
  EXPECT_TRUE(board.GhostPlane && board.SuperRocket && !board.SuperBomb);

  cards.OnLevelEnds(LevelEnd::Failed);
  cards.OnLevelEnds(LevelEnd::Failed);  // is told of one level once
  EXPECT_EQ(data.total_freeze_count, 1);
  EXPECT_EQ(cards.GetSuperCardState(), "0|0|0");
  Play(3, true);
  EXPECT_EQ(cards.GetSuperCardState(), "1|1|0") << "from now on each takes a level more";
  EXPECT_EQ(data.activate_type, "unfreeze");
}

TEST_F(SuperCardsTest, TheyStayForThreeHoursAlsoPastMidnight) {
  // The fixture starts at noon, so the three hours run from 22:00 to 01:00. The next steps look at
  // 00:30, when the day has changed but the cards still work, and at 01:06, when they are over.
  LetTimePass(10);  // it is ten in the evening
  Earn();
  LetTimePass(2.5);
  EXPECT_TRUE(cards.IsActiveBuff());
  // The old day stays in this state until the hours have run out. Only then does the new day
  // start, with its count of levels back at zero.
  EXPECT_EQ(cards.State(), ActivityState::SETTLE);
  LetTimePass(0.6);
  EXPECT_FALSE(cards.IsActiveBuff());
  EXPECT_EQ(cards.State(), ActivityState::ON) << "the next day";
  EXPECT_EQ(data.dailyPassedLevel, 0);
  EXPECT_EQ(data.personalEventLoop, 2);
  Earn();
  // All places are 0 although the levels were won again: the free first card belongs to the first
  // time only.
  EXPECT_EQ(cards.GetSuperCardState(), "0|0|0");
}

TEST_F(SuperCardsTest, AStuckBoardDoesntTakeThem) {
  Earn();
  Play(2, true);
  cards.OnLevelBegins();
  // A stuck board ends this call but not the try, so both cards stay. The failure after the next
  // begin does take them.
  cards.OnLevelEnds(LevelEnd::Stuck);
  EXPECT_EQ(cards.GetSuperCardState(), "1|1|0");
  cards.OnLevelBegins();  // the same try, with a new board
  cards.OnLevelEnds(LevelEnd::Failed);
  EXPECT_EQ(cards.GetSuperCardState(), "0|0|0");
}

TEST_F(SuperCardsTest, TheirHoursBeginOnceTheirPicturesAreThere) {
  for (const double late : {4.0, 14.0}) {  // the same day, and the next one
    LetTimePass(24);
    LetTimePass(0.1);
    ASSERT_EQ(data.dailyPassedLevel, 0);
    tests::MissingPictures pictures{{"supercardbuffactivity"}};
    Earn();
    EXPECT_FALSE(cards.IsActiveBuff());
    // Were the hours counted from the fifth win, four hours later they would be over already. That
    // the full three are left afterwards shows that they begin with the pictures.
    LetTimePass(late);
    pictures.canCome = true;
    cards.IsOpen();  // whoever asks begins the download anew
    // Lets the manager notice the pictures without using up time, so nearly all of the 3 * 3600
    // seconds must remain.
    LetTimePass(0);
    EXPECT_TRUE(cards.IsActiveBuff()) << late;
    EXPECT_NEAR(cards.GetRemainTime(), 3 * 3600, 10) << late;
  }
}

TEST_F(SuperCardsTest, HoursThatRunGoOnWithOlderPictures) {
  Earn();
  tests::MissingPictures pictures{{"supercardbuffactivity"}};
  EXPECT_FALSE(cards.IsActiveBuff()) << "another phone has none";
  pictures.hasOlder = true;
  // No level is won and no time passes in between, so the missing pictures only hid the cards and
  // didn't end their hours.
  EXPECT_TRUE(cards.IsActiveBuff());
}

// Where the server says so, they wait for the super kites of the day, and some levels more.
TEST_F(SuperCardsTest, MayComeAfterTheSuperKites) {
  const tests::Topics topics{R"({"poster-a08povlsr": {"unlock_level": 2}})"};
  auto& kites = ActivitySuperPropellerMgr::Instance();
  user().AppTime = core::DateTime(2026, 3, 13, 9);  // a Friday
  for (int i = 0; i < 3; ++i) Check();
  // If the kites weren't open, the cards would have nothing to wait for and the test would prove
  // nothing.
  ASSERT_TRUE(kites.IsOpen());
  EXPECT_FALSE(cards.IsOpen());
  Play(3, true);
  // Three levels were won before the kites end, and one follows. With an unlock level of 2 that is
  // one too few, so the cards stay closed until the next win.
  ActivitySuperPropellerData::Instance().finishTime = ActivitySuperPropellerData::kIsOver;
  Play(1, true);
  LetTimePass(0.1);
  EXPECT_FALSE(cards.IsOpen());
  {
    // The kites' pictures are missing only while the last level is played, and that level has to
    // count all the same.
    const tests::MissingPictures pictures{{"superpropelleractivity"}};
    Play(1, true);
  }
  LetTimePass(0.1);
  // 3, 1 and 1 make the five levels, so those won during the wait count too, and the cards needn't
  // be earned afresh.
  EXPECT_TRUE(cards.IsActiveBuff()) << "at once";
}

TEST_F(SuperCardsTest, OncePerDay) {
  Earn();
  // Past the three hours but still the same day, so the second five levels meet the daily limit
  // and not cards that are still running.
  LetTimePass(3.1);
  Earn();
  EXPECT_FALSE(cards.IsActiveBuff());
  LetTimePass(24);
  Earn();
  EXPECT_TRUE(cards.IsActiveBuff());
}

TEST_F(SuperCardsTest, RulesFromOutsideThatCannotBeReadChangeNothing) {
  struct Topics : config::RemoteTopics {
    engine::Json topic;
    // Gives the same topic whatever name is asked for, so each case only has to change its
    // content.
    const engine::Json* GetTopic(std::string_view) override { return &topic; }
  } topics;
  config::RemoteTopics::SetCurrent(&topics);
  const struct {
    const char* rules;
    int target;
    bool isUntilEndOfDay;
  } cases[] = {{R"({"target_levels": 3, "until_end_of_day": true})", 3, true},
               {R"({"target_levels": )", 8, false},
               {R"({"target_levels": "many"})", 8, false}};
  // The readable rules go first on purpose. The cut-off text and the word in place of a number
  // must then lead to 8 and false, not to the 3 and true that the first case left behind.
  for (const auto& [rules, target, isUntilEndOfDay] : cases) {
    topics.topic.Set("difficulty_config", rules);
    Poster_ActivitySuperCardBuff::Instance().InitDifficultyConfig();
    EXPECT_EQ(data.difficultyConf->target_levels, target) << rules;
    EXPECT_EQ(data.difficultyConf->until_end_of_day, isUntilEndOfDay) << rules;
  }
  // The topics live on this function's stack, so the pointer to them has to be withdrawn before it
  // returns.
  config::RemoteTopics::SetCurrent(nullptr);
}

// An operator compares those who have them with those who don't.
TEST_F(SuperCardsTest, WhereTheyNeverComeNothingPromisesThem) {
  EXPECT_TRUE(cards.CheckIconActive());
  data.difficultyConf->compare_Switch = true;
  EXPECT_FALSE(cards.CheckIconActive());
}

TEST_F(SuperCardsTest, ANewCardIsShownBeforeTheNextLevelOnce) {
  Earn();
  // Marks the guide as already shown, so that the new card alone is the reason for the page.
  data.isGuideShowed = true;
  ASSERT_TRUE(cards.TryInterceptBeforeMenuPlay());
  Wait(2.5f);
  Click("NormalBgBtn");
  ASSERT_TRUE(UICtrlSuperCardBuffInfo::UICtrl());
  EXPECT_FALSE(cards.TryInterceptBeforeMenuPlay());
}

TEST_F(SuperCardsTest, WhoLeavesTheRulesOutSeesHisNewCardOpen) {
  Earn();
  UICtrlSuperCardMain::OpenUI();
  using ui::CommonGuideHelper;
  ASSERT_TRUE(tests::Comes([] { return CommonGuideHelper::IsType(ui::EnGuideType::enSuperCardInfo); }));
  Wait(1);
  // Skips the rules with the back key. The guide for choosing a card has to follow by itself.
  PressBack();
  Wait(2.5f);
  EXPECT_TRUE(CommonGuideHelper::IsType(ui::EnGuideType::enSuperCardSelectGuide));
}

TEST_F(SuperCardsTest, TheCardOfALevelFollowsOnlyThePageThatCameBeforeIt) {
  config::LevelScriptable next;
  next.OpenLevel = 40;
  level::LevelManager::Instance().SetLevel(next);
  // The plain page goes first, so a level page left open by the other case can't be mistaken for
  // one that it opened.
  for (const bool isBeforeLevel : {false, true}) {
    isBeforeLevel ? UICtrlSuperCardMain::OpenBeforeLevel() : UICtrlSuperCardMain::OpenUI();
    Wait(1);
    Click("Close_btn");
    EXPECT_FALSE(UICtrlSuperCardMain::UICtrl());
    EXPECT_EQ(level::UICtrlMenuPlayBase::UICtrl() != nullptr, isBeforeLevel);
  }
}

}  // namespace
