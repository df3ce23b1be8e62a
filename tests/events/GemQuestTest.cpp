// The gem quest: a field that gets smaller, a way of seven won levels, and a prize that is shared.
#include "analytics/campaign/AppsFlyerBridge.h"
#include "config/GameTable.h"
#include "core/utils/Random.h"
#include "events/gemquest/AbyssalGemQuestManager.h"
#include "events/gemquest/AbyssalGemQuestWindows.h"
#include "events/gemquest/UICtrlAbyssalGemQuestMain.h"
#include "level/difficulty/DifficultyRules.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/LevelPopups.h"
#include "player/CoinEvents.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "support/Content.h"
#include "support/LevelWindows.h"
#include "support/MissingPictures.h"
#include "support/OpeningOf.h"
#include "support/Phone.h"
#include "support/TimedEvents.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;
using core::Utils::RandomRange;
using State = AbyssalGemQuestState;

// Plays the gem quest through its manager and its windows: invitation, seven levels, prize or
// fall, rest, and the next try. The tests share the manager singleton and the user's record, so
// level and clock are set before Begin() lets the event open. Wins and falls are reported straight
// to OnLevelEnds, without a board. The clock stands where FixAppTime put it, and the manager
// reacts to a new time when Check() runs; Pass does both. Most tests enter by StartTry, report
// levels, and then look at the state, the stored numbers and the page that has come up.
struct GemQuestTest : tests::TimedEvents {
  tests::Phone phone;
  AbyssalGemQuestManager& quest = AbyssalGemQuestManager::Instance();
  // The base class has its tables before these are set, and end is worked out from noon, so their
  // order must stay. The event lasts 12 * 3600 = 43200 seconds here.
  const DateTime noon = tests::OpeningOf(quest), end = noon.AddSeconds(12 * 3600);  // of its only day

  GemQuestTest()
      : TimedEvents({"AbyssalGemQuestTable", "RobotHeadIconTable", "RobotRangeRate", "HeadIconTable",
                     "HeadIconChooseTable"}) {
    user().MaxLevel = 40;
    user().FixAppTime(noon);
    Begin();
    Wait(1);
  }
  // Moves the fixed clock by that many seconds, backwards if they are negative, and checks once.
  // Where one round of checking might hide a late change, the tests call Check() again.
  void Pass(double seconds) {
    user().FixAppTime(user().AppTime.Get().AddSeconds(seconds));
    Check();
  }
  void Win(int levels) {
    for (int i = 0; i < levels; ++i) quest.OnLevelEnds(LevelEnd::Won);
  }
  // Closes the invitation if it has come up by itself, then goes straight to the playing state.
  // This passes by the Continue button and its question about the connection.
  void StartTry() {
    if (UICtrlAbyssalGemQuestOpen::UICtrl()) Click("Close_btn"), Wait(1);
    quest.Transition2PlayingState();
  }
};

TEST_F(GemQuestTest, LeadsFromTheInvitationOverSevenPillarsToThePrize) {
  ASSERT_TRUE(UICtrlAbyssalGemQuestOpen::UICtrl()) << "it invites by itself";
  // The first tap comes without a connection and must leave the quest open to join. The same
  // button then has to work once the phone is online.
  phone.isOnline = false;
  Click("Continue_btn");
  Wait(1);
  EXPECT_TRUE(quest.IsCanJoin()) << "not without a connection";
  phone.isOnline = true;
  Click("Continue_btn");
  Wait(8);
  ASSERT_TRUE(UICtrlAbyssalGemQuestTarget::UICtrl());
  EXPECT_EQ(TextOf("Dest_txt_simple"), "100/100");
  Click("Continue_btn");
  Wait(2);
  ASSERT_TRUE(UICtrlAbyssalGemQuestMain::IsShown());
  EXPECT_EQ(TextOf("Levels"), "0/7");
  Click("IntroductionBtn");  // a guide points at it the first time
  Wait(1);
  ASSERT_TRUE(UICtrlAbyssalGemQuestInstruction::UICtrl());
  UICtrlAbyssalGemQuestInstruction::CloseUI();
  Wait(1);
  Click("CloseBtn");
  Wait(1);

  GoTo(ENState::enGamePlay);
  bool isLeft = false;
  EXPECT_FALSE(quest.ShowAfterLevel(true, {})) << "nothing is new";
  Win(1);
  // The callback is kept until the page is left: isLeft turns true after ContinueBtn, not when the
  // page opens.
  ASSERT_TRUE(quest.ShowAfterLevel(true, [&] { isLeft = true; }));
  Wait(7);
  EXPECT_EQ(TextOf("Levels"), "1/7");
  Click("ContinueBtn");
  Wait(1);
  EXPECT_TRUE(isLeft);

  // One win came before, so these six make it seven and the quest settles.
  Win(6);
  EXPECT_TRUE(quest.IsSettle());
  // Both numbers are read before the restarts. A prize paid on each start would show as coins + 2
  // * share at the end.
  const int coins = user().Gems, share = user().AbyssalGemQuest_CoinsClaim;
  // Integer division: the share must be at least 625.
  EXPECT_GE(share, 5000 / 8);
  StartAnew();  // killed before he has seen any of it
  Wait(3);
  ASSERT_TRUE(UICtrlAbyssalGemQuestComplete::UICtrl());
  StartAnew();  // ... and on the page
  Wait(3);
  EXPECT_FALSE(UICtrlAbyssalGemQuestComplete::UICtrl());
  EXPECT_EQ(user().Gems, coins + share) << "once";
}

TEST_F(GemQuestTest, WhoFallsMayTryAgainAfterAWhile) {
  StartTry();
  Win(2);
  GoTo(ENState::enGamePlay);
  // Stuck and GivenUp are told apart: the first leaves the try running, the second ends it.
  quest.OnLevelEnds(LevelEnd::Stuck);
  EXPECT_TRUE(quest.IsPlaying()) << "the same try goes on";
  quest.OnLevelEnds(LevelEnd::GivenUp);
  bool isLeft = false;
  ASSERT_TRUE(quest.ShowAfterLevel(false, [&] { isLeft = true; }));
  Wait(1);
  Click("BackBgBtn");  // skips what moves
  Wait(0.5f);
  Click("ContinueBtn");
  Wait(1);
  EXPECT_TRUE(isLeft);
  EXPECT_TRUE(quest.IsWaiting());
  GoTo(ENState::enMain);
  // An hour back must not make the rest longer than its 1200 seconds. The next step returns to the
  // same moment, and 1201 seconds more are one past the rest.
  Pass(-3600);
  EXPECT_LE(quest.AbyssalRemainTime(), 1200) << "the clock was set back";
  Pass(3600);
  Pass(1201);
  EXPECT_TRUE(quest.IsCanJoin());
  EXPECT_EQ(user().AbyssalGemQuest_RemainPlayerNumber, 100);
}

TEST_F(GemQuestTest, TakesTwoHoursAtMostAlsoOverTheEndOfTheEvent) {
  StartTry();
  // One second more than the 7200 a try may take.
  Pass(7201);
  EXPECT_TRUE(quest.IsTimeOverFailed());
  Wait(8);
  ASSERT_TRUE(UICtrlAbyssalGemQuestMain::IsShown()) << "at home he sees it by itself";
  Click("CloseBtn");
  Wait(1);
  EXPECT_TRUE(quest.IsWaiting());
  Pass(1201);
  ASSERT_TRUE(quest.IsCanJoin());
  // The try starts 2400 seconds before the end of the event. An hour later the event has been over
  // for 1200 seconds, but the try has used 3600 of its 7200 and must still be able to win.
  user().FixAppTime(end.AddSeconds(-2400));
  StartTry();
  Pass(3600);
  Check();
  EXPECT_TRUE(quest.IsPlaying()) << "his own time goes on";
  Win(7);
  Wait(3);
  EXPECT_TRUE(UICtrlAbyssalGemQuestComplete::UICtrl());
}

TEST_F(GemQuestTest, ATryGoesOnAfterAStartThatDoesntKnowTheTime) {
  user().FixAppTime(end.AddSeconds(-2400));
  StartTry();
  Win(3);
  Pass(3600);
  ASSERT_TRUE(quest.IsPlaying());
  // The try is already running past the end of the event when the game starts again without a
  // valid time. Neither the state nor the three wins may be lost in the checks that follow.
  user().AppTimeIsValid = false;
  StartAnew();
  for (int second = 0; second < 3; ++second) Check();
  EXPECT_TRUE(quest.IsPlaying());
  EXPECT_EQ(user().AbyssalGemQuest_PassLevelCount, 3);
}

TEST_F(GemQuestTest, AWrongDateEndsNoTry) {
  StartTry();
  Win(3);
  user().AppTimeIsValid = false;
  // Five hours back lies before the opening, and five hours ahead is 18000 seconds, far over the
  // 7200 of a try. While the time isn't valid, neither may end it.
  for (const int hours : {-5, 5}) {
    user().AppTime = noon.AddSeconds(hours * 3600);
    Check();
  }
  user().FixAppTime(noon);
  Check();
  EXPECT_TRUE(quest.IsPlaying());
  // The two hours still count from noon, so the dates in between have neither stopped nor
  // prolonged the try.
  Pass(7201);
  Check();
  EXPECT_FALSE(quest.IsPlaying());
}

// Only the server's time ends his rest. The banner on a level's card answers as the icon does.
TEST_F(GemQuestTest, WhoHasRestedLongEnoughHearsWhatHeWaitsFor) {
  // Ids of the texts that the toast is compared with below.
  constexpr int kOneMoment = 20238, kNoConnection = 21132;
  const auto level = config::EncodeContent("levels/000040.txt", tests::ReadContent("levels/000040.txt"));
  engine::Content::AddBuiltIn(level.name, level.bytes);
  StartTry();
  quest.OnLevelEnds(LevelEnd::GivenUp);
  quest.TryTransition2FinishChallengeState();
  user().AppTimeIsValid = false;
  // Sets the time without FixAppTime, so it stays marked as not valid. An hour is three times the
  // rest of 1200 seconds, and still the quest has to wait.
  user().AppTime = user().AppTime.Get().AddSeconds(3600);
  Check();
  ASSERT_TRUE(quest.IsWaiting());
  for (const bool isOnline : {true, false}) {
    phone.isOnline = isOnline;
    // Takes away the toast of the round before, so that the text read below belongs to this tap.
    ui::UICtrlCommonToast::CloseUI();
    quest.OnClickIcon();
    Wait(0.5f);
    EXPECT_FALSE(UICtrlAbyssalGemQuestWait::UICtrl());
    EXPECT_EQ(TextOf("CommonText_txt_simple"),
              config::GameTable::GetStr(isOnline ? kOneMoment : kNoConnection));
  }
  level::OpenLevelStart(40);
  Wait(1);
  // The phone is still offline from the last round of the loop. The banner must not open the
  // waiting page either.
  UICtrlBuffBannerAbyssal::OpenChildUI(Find("Card"));
  Wait(1);
  Click("BgBtn");
  Wait(0.5f);
  EXPECT_FALSE(UICtrlAbyssalGemQuestWait::UICtrl());
}

TEST_F(GemQuestTest, ATryThatEndedOnAnotherPhoneIsOver) {
  StartTry();
  ChangePhone();
  ui::GUIManager::Instance().CloseAllUI();
  // The fall is reported after the change of phone, so the phone on which the try began has no
  // part in it. When that one is taken up again days later, it must not bring the try back to
  // life.
  quest.OnLevelEnds(LevelEnd::Failed);
  // 600 seconds are fewer than the 1200 of a rest.
  user().FixAppTime(end.AddSeconds(-600));     // there is no time for another
  quest.TryTransition2FinishChallengeState();  // he has seen how he fell
  user().FixAppTime(user().AppTime.Get().AddDays(1));
  for (int second = 0; second < 3; ++second) Check();
  user().FixAppTime(user().AppTime.Get().AddDays(2));
  ChangePhone();
  for (int second = 0; second < 3; ++second) Check();
  EXPECT_FALSE(quest.IsPlaying()) << "no pillars stand behind his levels";
}

TEST_F(GemQuestTest, ItsPrizeWaitsForItsPictures) {
  StartTry();
  tests::MissingPictures pictures{{"hotfix_gemquest"}};
  GoTo(ENState::enGamePlay);
  Win(7);
  // Missing pictures hold back the page, not the result: the seventh win is settled at once.
  EXPECT_TRUE(quest.IsSettle());
  pictures.canCome = true;
  GoTo(ENState::enMain);
  quest.IsOpen();  // whoever asks begins the download anew
  EXPECT_TRUE(Comes<UICtrlAbyssalGemQuestComplete>());
}

// He closes the game in the level, and takes the prize on his tablet.
TEST_F(GemQuestTest, APrizeThatWasTakenOnAnotherPhoneIsntPaidHere) {
  StartTry();
  GoTo(ENState::enGamePlay);
  Win(7);
  const int coins = user().Gems;
  // Pays what is waiting and gives back the whole balance, not the amount that was added. Get()
  // makes the result a plain number that later payments don't change.
  const auto takeAll = [] {
    rewards::DelayRewardManager::Instance().CheckSettle();
    return user().Gems.Get();
  };
  // Stops as soon as the prize page is up. Where no page may come, all 20 rounds go by, so a late
  // one would be seen too.
  const auto comeHome = [&] {
    GoTo(ENState::enMain);
    for (int i = 0; i < 20 && !UICtrlAbyssalGemQuestComplete::UICtrl(); ++i) Wait(1), Check();
  };
  ChangePhone();
  comeHome();
  ASSERT_TRUE(UICtrlAbyssalGemQuestComplete::UICtrl());
  // This is the balance after the prize. The last line compares with it, so any second payment
  // breaks the test.
  const int paid = takeAll();
  EXPECT_GT(paid, coins);
  user().FixAppTime(tests::OpeningOf(quest, noon));  // the next one runs
  ChangePhone();
  comeHome();
  EXPECT_FALSE(UICtrlAbyssalGemQuestComplete::UICtrl());
  EXPECT_EQ(takeAll(), paid);
}

// Rules that come from outside may lack something.
TEST_F(GemQuestTest, AWonLevelCountsWhateverItsRulesLack) {
  // Replaces the whole table by the given rows; an empty list leaves the quest without rules.
  const auto playBy = [](const std::vector<AbyssalGemQuestTableData>& rules) {
    AbyssalGemQuestTable table;
    for (const auto& row : rules) table.Add(row);
    config::GameTable::AbyssalGemQuestTableAsset = std::move(table);
  };
  // A copy, because its lists are changed below and the table is replaced in each round.
  AbyssalGemQuestTableData rules = *quest.TableData();
  StartTry();
  // Three ways to lack shares: no list at all, one list with a single number, and one empty list.
  // Each is used for one win, which must count and send nobody out of the field.
  for (const auto& shares : std::vector<std::vector<std::vector<float>>>{{}, {{50}}, {{}}}) {
    rules.FirstRoundScaleList = rules.SecondRoundScaleList = shares;
    playBy({rules});
    Win(1);
    EXPECT_EQ(user().AbyssalGemQuest_RemainPlayerNumber, 100) << "all of them stay";
  }
  EXPECT_EQ(user().AbyssalGemQuest_PassLevelCount, 3);
  // Now there is no row at all. The win and the check after it must get by without one, and must
  // not settle the quest.
  playBy({});
  Win(1);
  Pass(10);
  EXPECT_FALSE(quest.IsSettle());
}

// The card makes room for the page that sells it.
TEST_F(GemQuestTest, ABoosterThatIsBoughtOnALevelsCardCountsForTheDraw) {
  StartTry();
  rewards::BackpackManager& backpack = rewards::BackpackManager::Instance();
  backpack.Init();
  rewards::BackpackItem lollipop = *backpack.GetDBBackpackItemById(rewards::BoostProductId::SameColor);
  // With none in the backpack, a tap on the booster leads to the page that sells it instead of
  // choosing it.
  lollipop.count = 0;
  user().SetItem(lollipop);
  level::LevelManager::Instance().SetLevel(level::MakeLevel(config::ParseLevel(tests::kSmallLevel), 40));
  user().Gems = 1000;
  level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enClickLevelBtn);
  Wait(1);
  Click("SameColor");
  Wait(1);
  Click("PurchaseBtn");
  Wait(1);
  // Taken from the balance, so the test holds whatever the booster costs.
  const int paid = 1000 - user().Gems;
  EXPECT_GT(paid, 0);
  EXPECT_EQ(user().AbyssalGemQuest_CoinsConsum, paid);
  Click("CloseBtn_btn");
  Wait(1);
  EXPECT_TRUE(user().SpendGems(100, "test"));
  EXPECT_EQ(user().AbyssalGemQuest_CoinsConsum, paid) << "what is paid at home has nothing to do with it";
}

TEST_F(GemQuestTest, ItsLastLevelsAreHarder) {
  using config::LevelDifficulty;
  EXPECT_EQ(quest.GetOverrideLevel(LevelDifficulty::Hard), level::NULL_VALUE) << "no try is on";
  StartTry();
  // The place in the list is the number of levels won so far: a level of default difficulty
  // becomes 5 after four and after six wins, that is for the fifth and seventh level. Hard ones
  // become 5 throughout the try.
  const int kNone = level::NULL_VALUE, steps[] = {kNone, kNone, kNone, kNone, 5, kNone, 5};
  for (int step : steps) {
    EXPECT_EQ(quest.GetOverrideLevel(LevelDifficulty::Default), step);
    EXPECT_EQ(quest.GetOverrideLevel(LevelDifficulty::Hard), 5);
    Win(1);
  }
}

TEST_F(GemQuestTest, ALinkLeadsToWhereThePlayerStands) {
  const auto follow = [] {
    core::EventDispatcher::Notify(analytics::event::ResponseAbsoluteURL, std::string("match://abyssalquest"));
    Wait(1);
  };
  // The invitation may have come by itself. It is closed first, so that the page found below was
  // opened by the link.
  if (UICtrlAbyssalGemQuestOpen::UICtrl()) Click("Close_btn"), Wait(1);
  follow();
  ASSERT_TRUE(UICtrlAbyssalGemQuestOpen::UICtrl());
  StartTry();
  follow();
  EXPECT_TRUE(UICtrlAbyssalGemQuestMain::IsShown());
}

TEST_F(GemQuestTest, EndsWithoutAPrizeToShare) {
  StartTry();
  Win(6);
  // The share is cleared while the try still runs, so the seventh win finds nothing to give. The
  // quest must then close instead of settling.
  user().AbyssalGemQuest_CoinsClaim = 0;
  Win(1);
  EXPECT_FALSE(quest.IsOpen());
  EXPECT_EQ(quest.State(), ActivityState::OFF);
}

TEST_F(GemQuestTest, ItsFieldOnlyShrinksAndAlwaysHoldsThePlayer) {
  constexpr int kTries = 10'000, kLevels = 7;
  // Average players left of 100 after levels one to six, for tries without a strategy of their
  // own. The seventh is not compared.
  const int wanted[] = {82, 65, 50, 35, 23, 14};
  double sums[kLevels]{};
  int counts[kLevels]{}, wins = 0;
  GoTo(ENState::enGamePlay);
  for (int i = 0; i < kTries; ++i) {
    const bool isUsual = i % 2 == 0;
    // Puts the state and the field back by hand, so that each try can start at once, whatever
    // became of the one before and without a rest.
    user().AbyssalGemQuest_QuestState = int(State::Open);
    user().AbyssalGemQuest_RemainPlayerNumber = 100;
    quest.Transition2PlayingState();
    if (!isUsual) {
      // Doubled braces stand for single ones, and {0} and {1} are filled in. With 1 and 2 the
      // ratios read [1, 2] and [0, 1, 0, 2]; with zeros a round may have no share at all.
      user().AbyssalGemQuest_RewardStrategy = engine::Format(
          R"({{"reward_strategies": [{{"coins_consume_max": 900, "reward_first_round_ratio": [{0}, {1}],
              "reward_second_round_ratio": [0, {0}, 0, {1}]}}]}})",
          RandomRange(0, 2), RandomRange(0, 3));
    }
    int before = 100;
    for (int level = 0; level < kLevels && quest.IsPlaying(); ++level) {
      // About one level in three is played after 900 coins were spent, the same number as
      // coins_consume_max above.
      if (!isUsual && RandomRange(0, 3) == 0)
        core::EventDispatcher::Notify(player::event::OnCoinsSpent, 900, std::string("AddSteps"));
      // RandomRange leaves out its upper end, so one level in five is lost.
      quest.OnLevelEnds(RandomRange(0, 5) == 0 ? LevelEnd::Failed : LevelEnd::Won);
      if (quest.HasFailed()) break;
      const int left = user().AbyssalGemQuest_RemainPlayerNumber;
      // (level == 0) counts as 1: after the first level at most 99 may be left, so somebody has to
      // fall. Later the field may stay as it is, but never grow.
      ASSERT_LE(left, before - (level == 0));
      ASSERT_GE(left, 1);
      ASSERT_GE(left, user().AbyssalGemQuest_FinalRewardPlayerNumber);
      before = left;
      // Each level has its own count, since fewer tries get that far: of 5000 usual ones about
      // 4000 pass the first level and about 1310 the sixth.
      if (isUsual) sums[level] += left, ++counts[level];
    }
    ASSERT_FALSE(quest.IsPlaying());
    wins += quest.IsSettle();
    // Takes the prize page out of the queue, or thousands of wins would leave theirs waiting
    // there.
    ui::AutoPopUIManager::Instance().CancelUI(ui::UIPopDefinitionEnum::ABYSSAL_GEM_QUEST_COMPLETE);
  }
  for (int level = 0; level + 1 < kLevels; ++level)
    EXPECT_NEAR(sums[level] / counts[level], wanted[level], 1.5) << "after level " << level + 1;
  // Seven wins in a row at four of five are 0.8^7 = 0.2097. Over 10,000 tries the share strays by
  // about 0.004, so 0.03 leaves ample room for chance.
  EXPECT_NEAR(double(wins) / kTries, 0.21, 0.03) << "of those who win four levels of five";
}

}  // namespace
