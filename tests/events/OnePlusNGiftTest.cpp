// Buy one, and the others are free: whoever has paid gets all of them, however the page goes.
#include "events/oneplusn/OnePlusNGiftWindows.h"
#include "rewards/ui/RewardWindows.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"

namespace {

using namespace events;

// The settings ask for two wins a day and for fewer than 500 coins, and the tests are built around
// these two numbers. Purchases supplies the store's answers and TimedEvents the clock and the
// clicks. A page is bought from with BuyIt() or left with Leave().
struct OnePlusNGiftTest : tests::TimedEvents, tests::Purchases {
  tests::Topics topics{R"({"poster-9oi1wit13": {"static_onetimeoffer":
    "{\"open_level\":60,\"low_coin\":500,\"daily_level_count\":2,\"close_interval\":1,\"buy_interval\":3,\"free_user_offer_id\":2}"}})"};
  OnePlusNGiftManger& gift = OnePlusNGiftManger::Instance();
  OnePlusNGiftData& data = OnePlusNGiftData::Instance();
  static constexpr int kFreeCoins = 650;  // in the free ones of the second step

  OnePlusNGiftTest() : TimedEvents({"OnePlusNGiftTable"}) {
    // Just above the open_level of 60 in the settings.
    user().MaxLevel = 61;
    Begin();
    gift.CheckGetReward();
    Answer("paid");
  }
  void Win(int levels) { WinAndGoHome(gift, levels); }
  // Closing asks once more, and only the second button gives the offer up.
  static void Leave() {
    Click("CloseBtn");
    TimedEvents::Wait(1);
    Click("GiveUpBtn");
    TimedEvents::Wait(1);
  }
  void BuyIt() {
    Click("PurchaseBtn");
    TimedEvents::Wait(2);
    Click("OKBtn_obj");    // "Thank you!"
    TimedEvents::Wait(5);  // it flies
  }
};

TEST_F(OnePlusNGiftTest, ComesAfterSomeWinsOnceADayOrWhenCoinsRunOut) {
  Win(1);
  EXPECT_FALSE(UICtrlOnePlusNGift::UICtrl());
  Win(1);
  ASSERT_TRUE(UICtrlOnePlusNGift::UICtrl());
  Leave();
  // 600 - 200 leaves 400, under the low_coin of 500. That would bring the offer if it hadn't come
  // today already. A day later he spends 10 more, and it does come.
  user().Gems = 600;
  EXPECT_TRUE(user().SpendGems(200, "test"));
  TimedEvents::Wait(1);
  EXPECT_FALSE(UICtrlOnePlusNGift::UICtrl()) << "once a day";
  user().AppTime = user().AppTime.Get().AddSeconds(86400);
  GoTo(app::ENState::enMain);
  EXPECT_TRUE(user().SpendGems(10, "test"));
  TimedEvents::Wait(1);
  EXPECT_TRUE(UICtrlOnePlusNGift::UICtrl());
}

TEST_F(OnePlusNGiftTest, ThatForAHundredLevelsTakesThePlaceOfOneThatWaits) {
  GoTo(app::ENState::enGamePlay);
  // Running low during a level makes the ordinary gift wait for home. By then he is at level 300,
  // and the other one comes in its place.
  user().Gems = 600;
  EXPECT_TRUE(user().SpendGems(200, "test"));
  user().MaxLevel = 300;
  Win(1);
  EXPECT_TRUE(UICtrlOnePlusNHundredGift::UICtrl());
  EXPECT_FALSE(UICtrlOnePlusNGift::UICtrl());
}

TEST_F(OnePlusNGiftTest, TheFreeOnesAreTakenInTurnAndTheRestComesAsThePageCloses) {
  Win(2);
  // The free ones are claimed by step, 1 and then 2. Step 1 gives nothing before the purchase, and
  // step 2 nothing before step 1.
  EXPECT_TRUE(gift.TryClaimReward(1).empty()) << "nothing is bought";
  BuyIt();
  EXPECT_TRUE(gift.TryClaimReward(2).empty());
  EXPECT_FALSE(gift.TryClaimReward(1).empty());
  // What was claimed must have landed before the coins are counted, so that the difference below
  // is the second step alone.
  Land();
  const int coins = user().Gems;
  UICtrlOnePlusNGift::UICtrl()->DestroyImmediately();  // not by its button
  Land();
  EXPECT_EQ(user().Gems, coins + kFreeCoins);
  EXPECT_EQ(data.RewardState, 0);
  TimedEvents::Wait(1);
  Click("NormalBtn");  // of the window that shows them
  TimedEvents::Wait(3);
}

// The store answers late, when another gift may already be on the screen.
TEST_F(OnePlusNGiftTest, WhatIsPaidLateBringsItsOwnFreeGifts) {
  Win(2);
  // Read while the offer is still open, since the purchase is made after it was left.
  const int shopId = gift.ShopIds()[0];
  Leave();
  const int coins = user().Gems;
  Buy(shopId);
  TimedEvents::Wait(2);
  EXPECT_FALSE(rewards::UICtrlCommonRewardNew::UICtrl()) << "thanks come first";
  Click("OKBtn_obj");
  EXPECT_TRUE(Comes<rewards::UICtrlCommonRewardNew>()) << "then what was promised with it";
  Land();
  // The 2000 are what he paid for, and the 650 are the free ones, given although no page was open
  // to take them.
  EXPECT_EQ(user().Gems, coins + 2000 + kFreeCoins);
}

TEST_F(OnePlusNGiftTest, WhatWasPaidForAndNotTakenIsGivenAtTheNextStart) {
  Win(2);
  BuyIt();
  const int coins = user().Gems;
  // The same call that the constructor makes after Begin(), so it acts as the next start. Nothing
  // was claimed on the page, so everything free is still owed.
  gift.CheckGetReward();
  Land();
  EXPECT_EQ(user().Gems, coins + kFreeCoins);
  UICtrlOnePlusNGift::UICtrl()->DestroyImmediately();
  TimedEvents::Wait(1);
  EXPECT_TRUE(IsShown("NormalBtn")) << "and he sees what it was";
}

}  // namespace
