// More coins for half an hour: levels on the way to it, its time, and its end.
#include "events/coinbuff/CoinBuffMgr.h"

#include "activities/buffs/BuffPosters.h"
#include "activities/buffs/LevelPace.h"
#include "core/time/TimeUtils.h"
#include "events/coinbuff/CoinBuffWindows.h"
#include "home/UICtrlHomepage.h"
#include "level/statistics/LevelPassedData.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"

namespace {

using namespace events;
using core::DateTime;

// The clock starts at noon, so a buff earned at once lasts until 12:30. Tests that need another
// hour set the clock before they call Earn.
struct CoinBuffTest : tests::TimedEvents {
  CoinBuffMgr& buff = CoinBuffMgr::Instance();
  CoinBuffData& data = CoinBuffData::Instance();

  CoinBuffTest() {
    user().MaxLevel = 33;
    user().AppTime = DateTime(2026, 3, 11, 12);
    Begin();
  }
  void Win(int levels) { WinAndGoHome(buff, levels); }
  // Fifteen wins are the five that announce the buff and the ten that earn it. Its time begins
  // when the reward page is closed. A failed ASSERT leaves only this helper, not the test that
  // called it.
  void Earn() {
    Win(15);
    ASSERT_TRUE(UICtrlCoinBuffReward::UICtrl());
    Click("CloseBtn");
    Wait(1);
  }
};

TEST_F(CoinBuffTest, FiveLevelsAnnounceItAndTenMoreEarnIt) {
  Win(4);
  EXPECT_FALSE(UICtrlCoinBuffMain::UICtrl());
  EXPECT_FALSE(buff.IsOnTheWay());
  Win(1);
  ASSERT_TRUE(UICtrlCoinBuffMain::UICtrl());
  EXPECT_EQ(TextOf("ProgressText"), "0/10");
  Click("ContinueBtn");
  Wait(1);
  Win(3);
  // The page starts from the count it showed last and runs up to the new one, hence 0/10 after a
  // tenth of a second and 3/10 two seconds later.
  buff.PopMain(false);
  Wait(0.1f);
  EXPECT_EQ(TextOf("ProgressText"), "0/10") << "then they are counted";
  Wait(2);
  EXPECT_EQ(TextOf("ProgressText"), "3/10");
  Click("ContinueBtn");
  Wait(1);

  Win(7);
  ASSERT_TRUE(UICtrlCoinBuffReward::UICtrl());
  PressBack();
  EXPECT_FALSE(buff.IsBuffActive()) << "it waits for the player";
  Click("CloseBtn");
  Wait(1);
  EXPECT_TRUE(buff.IsBuffActive());
  EXPECT_EQ(buff.GetBuffRemainTime(), 30 * 60);
  // Half as much again: 7 coins become 10.5, and 11 are given.
  EXPECT_EQ(buff.GetCoinFeverCount(7), 11);
}

TEST_F(CoinBuffTest, ItsPageComesAgainUntilItWasSeen) {
  // The levels are passed without coming home, so the page has had no chance to show. The first
  // restart brings it, the second must not.
  GoTo(app::ENState::enGamePlay);
  for (int i = 0; i < 5; ++i) buff.OnLevelEnds(LevelEnd::Won);
  StartAnew();
  ASSERT_TRUE(UICtrlCoinBuffMain::UICtrl());
  StartAnew();
  EXPECT_FALSE(UICtrlCoinBuffMain::UICtrl());
}

TEST_F(CoinBuffTest, HomeLeadsToIt) {
  Win(5);
  Click("ContinueBtn");
  Wait(1);
  Win(3);
  home::UICtrlHomepage::OpenUI();
  Wait(0.1f);
  EXPECT_EQ(TextOf("ActivityBuffProgressBar_Txt"), "3/10");
  Click("ActivityBuff_Btn");
  Wait(1);
  EXPECT_TRUE(UICtrlCoinBuffMain::UICtrl());
}

// As after an advert, or a call.
TEST_F(CoinBuffTest, ItsPageGoesOnWithItsTimeAfterTheGameWasAway) {
  Earn();
  buff.PopMain(false);
  Wait(1);
  // Ten of the thirty minutes go by at once, with the page open. The waits may cost a second, so
  // 19:59 is accepted too.
  user().FixAppTime(user().AppTime.Get().AddSeconds(600));
  Wait(0.1f);
  const std::string left = TextOf("ClockRootTransform");
  EXPECT_TRUE(left == "20:00" || left == "19:59") << left;
}

TEST_F(CoinBuffTest, ItEndsWithItsTimeAndDoesntComeAgainThatDay) {
  Earn();
  Win(2);
  EXPECT_EQ(data.dailyPassedLevelWithBuff, 2);
  user().AppTime = DateTime(2026, 3, 11, 12, 31);
  Check();
  EXPECT_FALSE(buff.IsBuffActive());
  EXPECT_EQ(buff.State(), ActivityState::OFF);
  // More than the fifteen levels that earned it the first time, so it is the day, and not a lack
  // of wins, that keeps it away.
  Win(20);
  EXPECT_FALSE(UICtrlCoinBuffReward::UICtrl());
}

TEST_F(CoinBuffTest, ItOutlivesAClosedGame) {
  Win(15);
  StartAnew();
  ASSERT_TRUE(UICtrlCoinBuffReward::UICtrl()) << "earned, and not begun";
  Click("CloseBtn");
  Wait(1);
  StartAnew();
  EXPECT_TRUE(buff.IsBuffActive());
  // It runs out while the game is closed.
  user().AppTime = DateTime(2026, 3, 11, 13);
  // The half hour ended at about 12:30, and no Check is called here: the start of the game alone
  // has to switch it off.
  StartAnew();
  EXPECT_EQ(buff.State(), ActivityState::OFF);
}

TEST_F(CoinBuffTest, ItRunsItsFullTimePastTheEndOfItsDay) {
  // Begun at 23:50, it ends at 0:20. Ten minutes past midnight 600 seconds are left, and at 0:21
  // it is over. Only then are the day's levels cleared.
  user().AppTime = DateTime(2026, 3, 11, 23, 50);
  Earn();
  user().AppTime = DateTime(2026, 3, 12, 0, 10);
  Check();
  Check();
  EXPECT_TRUE(buff.IsBuffActive());
  EXPECT_EQ(buff.GetBuffRemainTime(), 10 * 60);
  user().AppTime = DateTime(2026, 3, 12, 0, 21);
  Check();
  Check();
  EXPECT_EQ(buff.State(), ActivityState::OFF);
  EXPECT_EQ(data.dailyPassedLevel, 0) << "the next run begins anew";
}

TEST_F(CoinBuffTest, AsksForMoreLevelsOfWhoeverPassesMany) {
  // A day is the number of whole days since 1970, the same key under which the passed levels are
  // set below.
  const int today = int(core::TimeUtils::GetTotalSecondsSince1970(user().AppTime) / 86400);
  auto& passed = level::LevelPassedData::Instance().last7dayPassedLevel;
  EXPECT_EQ(buff.GetTargetLevelNum(), 5) << "nothing is known";
  // Each turn overwrites yesterday. The targets fit the levels rounded up to a multiple of five,
  // less 15: 21 gives 25 - 15 = 10, and 41 gives 45 - 15 = 30.
  for (auto [levels, target] : {std::pair{20, 5}, {21, 10}, {40, 25}, {41, 30}}) {
    passed.Set(today - 1, levels);
    EXPECT_EQ(buff.GetTargetLevelNum(), target) << levels;
  }
  // Yesterday still holds 41, so the average is (41 + 20) / 2 = 30.5, taken over the days that are
  // known and not over seven. Rounded up to 35, less 15, that makes 20.
  passed.Set(today - 2, 20);
  EXPECT_EQ(buff.GetTargetLevelNum(), 20) << "30.5 on average";
  passed.Set(today - 8, 900);
  EXPECT_EQ(buff.GetTargetLevelNum(), 20) << "long ago";
}

TEST(BuffPosterTest, ReadsWhatTheCoinsEffectIs) {
  struct {
    const char* text;
    int minutes, percent;
  } const cases[] = {
      {"", 30, 150}, {"45", 45, 150}, {" 20 | 200 |7", 20, 200}, {"soon|180", 30, 180}, {"|", 30, 150}};
  // The text is minutes, a bar and percent. Each part falls back by itself to 30 or 150:
  // "soon|180" loses its minutes but keeps 180. Spaces and a third part don't matter.
  for (const auto& [text, minutes, percent] : cases) {
    tests::Topics topics(R"({"poster-9q8mp40hk": {"coins_buff_effect": ")" + std::string(text) + R"("}})");
    const auto effect = Poster_ActivityBuff::Instance().ParseCoinsBuffEffect();
    EXPECT_EQ(effect.minutes, minutes) << text;
    EXPECT_EQ(effect.percent, percent) << text;
  }
}

}  // namespace
