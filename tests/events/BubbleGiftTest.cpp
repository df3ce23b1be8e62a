// The bubble: it comes after some wins, stays for half an hour, and who buys gets the free bundle once.
#include "events/bubblegift/BubbleGiftMgr.h"
#include "support/MissingPictures.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;

// Checks the bubble's life: five won levels bring it, it ends after 1800 seconds, and a purchase
// in it earns a free bundle. The constructor already wins the five levels, so each test starts
// where the bubble is due. Time moves only when a test sets AppTime, and Check then lets the event
// take note of it.
struct BubbleGiftTest : tests::TimedEvents, tests::Purchases {
  BubbleGiftMgr& gift = BubbleGiftMgr::Instance();
  BubbleGiftTest() : TimedEvents({"BubbleGiftRewardTable"}) {
    user().MaxLevel = 25;
    user().AppTime = core::DateTime(2026, 3, 10, 9);
    Begin();
    Answer("paid");
    // Asks before each win, so the icon must be missing after 0 to 4 wins. Only the fifth may
    // bring it.
    for (int i = 0; i < 5; ++i) {
      EXPECT_FALSE(gift.IsShowIcon()) << i << " wins";
      gift.OnLevelEnds(LevelEnd::Won);
    }
  }
};

TEST_F(BubbleGiftTest, BurstsAfterHalfAnHour) {
  EXPECT_TRUE(gift.IsShowIcon());
  gift.TimeOutClose();
  EXPECT_TRUE(gift.IsShowIcon()) << "its time isn't up";
  // 31 minutes are 1860 seconds, just over the 1800. The time alone doesn't take the icon away;
  // TimeOutClose does.
  user().AppTime = user().AppTime.Get().AddSeconds(31 * 60);
  EXPECT_TRUE(gift.IsShowIcon()) << "it is still to burst";
  gift.TimeOutClose();
  EXPECT_FALSE(gift.IsShowIcon());
}

TEST_F(BubbleGiftTest, ItsTimeBeginsOnceItsPicturesAreThere) {
  user().AppTime = user().AppTime.Get().AddDays(7);
  for (int i = 0; i < 4; ++i) Check();
  tests::MissingPictures pictures{{"bubblegift"}};
  for (int i = 0; i < 5; ++i) gift.OnLevelEnds(LevelEnd::Won);
  EXPECT_FALSE(gift.IsShowIcon());
  // Twice the bubble's time goes by without pictures. Had its clock started at the fifth win,
  // nothing would be left; the full 1800 below show that it starts with the pictures.
  user().AppTime = user().AppTime.Get().AddSeconds(3600);
  pictures.canCome = true;
  gift.IsOpen();  // whoever asks begins the download anew
  Check();
  EXPECT_NEAR(gift.GetIconRemainTime(), 1800, 5);
}

TEST_F(BubbleGiftTest, WhoBuysGetsTheFreeBundleOnce) {
  Buy(gift.ShopIds()[0]);
  TimedEvents::Wait(2);
  Click("OKBtn_obj");  // "Thank you"
  TimedEvents::Wait(4);
  Land();
  EXPECT_FALSE(gift.IsShowIcon());
  // Read after the bought goods have landed, so that the 200 below are the free bundle alone.
  const int coins = user().Gems;
  // The button is tapped in the first round only. The other two give a second bundle the chance to
  // turn up, which it must not.
  for (int i = 0; i < 3; ++i) {
    Check();
    if (i == 0) Click("NormalBtn");
    TimedEvents::Wait(3);
  }
  Land();
  EXPECT_EQ(user().Gems, coins + 200);
}

TEST_F(BubbleGiftTest, AFreeBundleThatStillWaitsIsGivenAsTheNextRunBegins) {
  BubbleGiftData& data = BubbleGiftData::Instance();
  const int coins = user().Gems, run = data.loopNumber;
  // Reports the purchase straight to the manager, for the run that is on now, so that no shop
  // window stands between it and the way into the level.
  gift.OnBought({.offer = gift.Run()});
  GoTo(app::ENState::enGamePlay);  // before its window comes
  user().AppTime = user().AppTime.Get().AddDays(7);
  for (int i = 0; i < 4; ++i) Check();
  // Makes sure that a new run has really begun; otherwise the coins below would prove nothing
  // about a bundle left over from the old one.
  ASSERT_NE(data.loopNumber, run);
  GoTo(app::ENState::enMain);
  TimedEvents::Wait(3);
  Land();
  EXPECT_EQ(user().Gems, coins + 200);
  EXPECT_FALSE(data.isGetFreeReward) << "that of the new run is still to be had";
}

}  // namespace
