// Who comes back after days away finds a gift a day.
#include "events/welcomeback/RewardBackManager.h"
#include "events/welcomeback/UICtrlBackGift.h"
#include "player/Visit.h"
#include "rewards/DelayRewardManager.h"
#include "support/Phone.h"
#include "support/TimedEvents.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace events;
using core::DateTime;
using enum RewardBackManager::DayState;

// Plays returns to the game against the gift record and checks the popup, the state of each day
// and the gems. ComeBackAfter sets the clock and the exit time and reports a login; the cases then
// claim, close or tap the popup away. No real day passes: a case moves ActiveTime and LastPopTime
// back instead. Gems are compared after CheckSettle, because a claim may still wait in the
// DelayRewardManager. A restart is End, Restart and Begin in this order, with AppTimeIsValid set
// again before Begin.
struct WelcomeBackTest : tests::TimedEvents {
  tests::Phone phone;
  RewardBackManager& gifts = RewardBackManager::Instance();
  WelcomeBackTest() : TimedEvents({"RewardBackTable"}) {
    user().MaxLevel = 20;
    user().AppTimeIsValid = true;
    Begin();
  }
  // The absence is the exit time set back by whole days: 3 gives 259200 seconds ago, 0 gives this
  // moment. The wait at the end lets the popup open, so callers can look at UICtrl at once.
  void ComeBackAfter(int days) {
    user().AppTime = DateTime::UtcNow();
    user().IsFirstLogin = false;
    user().DateOfExitTime = DateTime::Now().AddSeconds(-days * 86400.0);
    player::Visit::Instance().OnLogin();
    Wait(1);
  }
};

TEST_F(WelcomeBackTest, AGiftADay) {
  // The threshold lies between these two calls: an absence of two days opens nothing, one of three
  // does.
  ComeBackAfter(2);
  EXPECT_FALSE(UICtrlBackGift::UICtrl());
  ComeBackAfter(3);
  ASSERT_TRUE(UICtrlBackGift::UICtrl());
  // Taken before the first claim. The sum below must be exactly 100 more, so a gift paid twice
  // would show.
  const int coins = user().Gems;
  EXPECT_EQ(gifts.StateOf(2), Locked);
  // An empty list is how Claim refuses, here for a locked day and further down for one already
  // claimed.
  EXPECT_TRUE(gifts.Claim(2).empty());
  EXPECT_FALSE(gifts.Claim(1).empty());
  gifts.CheckPopWelcomeBack();  // the game was started again after a crash
  EXPECT_TRUE(gifts.Claim(1).empty());
  rewards::DelayRewardManager::Instance().CheckSettle();
  EXPECT_EQ(user().Gems, coins + 100);
  Click("CloseBtn");
  Wait(1);

  // A start one day ago makes today the second day. LastPopTime goes back with it, so that the
  // popup counts as last shown yesterday.
  BackGiftData::Instance().ActiveTime = DateTime::Now().AddSeconds(-86400).ToString();
  BackGiftData::Instance().LastPopTime = BackGiftData::Instance().ActiveTime.Get();
  ComeBackAfter(1);
  EXPECT_TRUE(UICtrlBackGift::UICtrl()) << "on the next day, too";
  EXPECT_EQ(gifts.StateOf(2), Ready);
  Click("CloseBtn");
  Wait(1);
  // With the start three days back this would be the fourth day, which has no gift, so the login
  // empties the list.
  BackGiftData::Instance().ActiveTime = DateTime::Now().AddSeconds(-3 * 86400).ToString();
  ComeBackAfter(1);
  EXPECT_TRUE(BackGiftData::Instance().RewardList.IsEmpty()) << "it is over";
}

// No icon leads there, and on the next day all is gone.
TEST_F(WelcomeBackTest, OnTheLastDayHeHasWhatIsThereHoweverHeLeaves) {
  ComeBackAfter(3);
  // Both are read while the list is still full and nothing has been claimed.
  const int days = int(BackGiftData::Instance().RewardList.Count()), coins = user().Gems;
  // Day n is reached by a start n - 1 days ago: for day 3, (1 - 3) * 86400 is two days back. A
  // failed ASSERT_TRUE in here leaves the lambda, not the test.
  const auto goToDay = [&](int day) {
    BackGiftData::Instance().ActiveTime = DateTime::Now().AddSeconds((1 - day) * 86400.0).ToString();
    BackGiftData::Instance().LastPopTime = DateTime::Now().AddSeconds(-86400.0).ToString();
    ComeBackAfter(1);
    ASSERT_TRUE(UICtrlBackGift::UICtrl());
  };
  TapAt({40, 40});
  Wait(1);
  EXPECT_EQ(gifts.StateOf(1), Ready) << "it waits for tomorrow";
  goToDay(days);
  // The game is killed while it is open: nobody hears that it has gone.
  ui::AutoPopUIManager::Instance().CancelUI(ui::UIPopDefinitionEnum::MAIN_WELCOMEBACK_GIFT);
  End();
  Restart();
  user().AppTimeIsValid = true;
  Begin();
  // No absence at all would begin nothing new, so the popup that opens belongs to the gifts still
  // running.
  ComeBackAfter(0);
  ASSERT_TRUE(UICtrlBackGift::UICtrl());
  // The start is now one day too far back for the last gift, while the popup is still open. The
  // check that follows must not take the gifts away before the tap.
  BackGiftData::Instance().ActiveTime = DateTime::Now().AddSeconds(-days * 86400.0).ToString();
  gifts.CheckPopWelcomeBack();  // the phone has lain there until the next morning
  TapAt({40, 40});
  Wait(1);
  // Nobody has called Claim in this case: leaving the popup has to claim every day by itself.
  for (int day = 1; day <= days; ++day) EXPECT_EQ(gifts.StateOf(day), Claimed) << day;
  rewards::DelayRewardManager::Instance().CheckSettle();
  EXPECT_GT(user().Gems, coins);
}

TEST_F(WelcomeBackTest, WhoIsKilledOnItsLastDayHasWhatHeSawTheNextMorning) {
  for (const int daysAway : {1, 5}) {  // the longer absence brings the next gift
    ComeBackAfter(3);
    // The reference is used on both sides of the restarts, so it relies on the singleton staying
    // the same object.
    BackGiftData& data = BackGiftData::Instance();
    const int days = int(data.RewardList.Count()), coins = user().Gems;
    data.ActiveTime = DateTime::Now().AddSeconds((1 - days) * 86400.0).ToString();
    ui::AutoPopUIManager::Instance().CancelUI(ui::UIPopDefinitionEnum::MAIN_WELCOMEBACK_GIFT);
    End();
    Restart();
    user().AppTimeIsValid = true;
    Begin();
    ComeBackAfter(0);
    ASSERT_TRUE(UICtrlBackGift::UICtrl());
    ui::AutoPopUIManager::Instance().CancelUI(ui::UIPopDefinitionEnum::MAIN_WELCOMEBACK_GIFT);
    // Moved before End, so that the next start already finds the last day behind it.
    data.ActiveTime = DateTime::Now().AddSeconds(-days * 86400.0).ToString();  // and a night passes
    End();
    Restart();
    user().AppTimeIsValid = true;
    Begin();
    ComeBackAfter(daysAway);
    rewards::DelayRewardManager::Instance().CheckSettle();
    EXPECT_GT(user().Gems, coins) << daysAway;
    // One day is below the threshold, and the finished list is emptied. Five days are above it,
    // and a new list stands there, but the old gifts must have been paid first.
    EXPECT_EQ(data.RewardList.IsEmpty(), daysAway == 1);
  }
}

TEST_F(WelcomeBackTest, AClockSetForwardBringsNothing) {
  user().AppTimeIsValid = false;
  ComeBackAfter(10);
  // The true time turns out to be ten days earlier, the same moment as the exit time, so the
  // absence shrinks from ten days to none.
  user().AppTime = DateTime::UtcNow().AddSeconds(-10 * 86400);
  user().AppTimeIsValid = true;
  gifts.CheckPopWelcomeBack();
  EXPECT_TRUE(BackGiftData::Instance().RewardList.IsEmpty());
}

TEST_F(WelcomeBackTest, TheServerMayTellTheTimeLate) {
  user().AppTimeIsValid = false;
  ComeBackAfter(5);
  EXPECT_TRUE(BackGiftData::Instance().RewardList.IsEmpty());
  // No login and no wait follow, so FixAppTime itself has to bring the gifts that the login held
  // back.
  user().FixAppTime(DateTime::UtcNow());
  EXPECT_FALSE(BackGiftData::Instance().RewardList.IsEmpty());
}

}  // namespace
