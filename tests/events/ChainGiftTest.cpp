// The path of gifts: one after the other, each once.
#include "events/chaingift/NewChainGiftManager.h"
#include "events/chaingift/NewChainGiftWindows.h"
#include "level/LevelManager.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;

// Walks the path of gifts, where some ranks cost mushrooms and others money. The tests write
// balance, rank and run straight into the shared data and then ask the manager, which works on the
// same data. Coins reach the player only once the rewards have flown, so Land comes before each
// comparison of coins. How a purchase is answered, at once or late, is set by Answer before the
// purchase is made.
struct ChainGiftTest : tests::TimedEvents, tests::Purchases {
  NewChainGiftManager& chain = NewChainGiftManager::Instance();
  NewChainGiftActivityData& data = NewChainGiftActivityData::Instance();
  ChainGiftTest() : TimedEvents({"NewChainGiftConfigTable", "NewChainGiftTierTable"}) {
    user().MaxLevel = 40;
    user().AppTime = core::DateTime(2026, 3, 13, 9);  // a Friday
    Begin();
    Answer("paid");
  }
};

TEST_F(ChainGiftTest, MushroomsAndMoneyPayOneAfterTheOther) {
  ASSERT_TRUE(chain.IsOpen());
  data.mushroom_balance = 8;
  // Looks ahead along the path and stops at the first gift that costs money. The first three cost
  // 7 mushrooms together, so 8 are enough and 1 is left.
  EXPECT_EQ(chain.GetClaimableRewardCount(), 3) << "the fourth is sold";
  EXPECT_TRUE(chain.TryClaimRank(2).empty()) << "it isn't its turn";
  for (int rank = 1; rank <= 3; ++rank) EXPECT_FALSE(chain.TryClaimRank(rank).empty());
  EXPECT_EQ(chain.GetMushroomBalance(), 1);
  Land();
  // Counted after the first three gifts have landed, so that a rise can only come from the bought
  // one.
  const int coins = user().Gems;
  EXPECT_TRUE(chain.TryPurchaseRank(4));
  TimedEvents::Wait(1);
  Land();
  EXPECT_EQ(chain.GetCurrentRank(), 5);
  EXPECT_GT(user().Gems, coins);
}

// And in the very first run at once.
TEST_F(ChainGiftTest, ItsPageComesWhenTheMushroomsReachCertainGifts) {
  // Closes the page if it is open, sets the balance two short and lets one won level bring the
  // missing two. comesWith(11) thus goes from 9 to 11. The result tells whether the page came by
  // itself.
  const auto comesWith = [&](int mushrooms) {
    TimedEvents::Wait(1);
    if (IsShown("CloseBtn")) Click("CloseBtn");
    TimedEvents::Wait(1);
    data.mushroom_balance = mushrooms - 2;
    WinAndGoHome(chain, 0);
    chain.SyncRealData();
    TimedEvents::Wait(1);
    return UICtrlNewChainGiftMain::UICtrl() != nullptr;
  };
  EXPECT_TRUE(UICtrlNewChainGiftMain::UICtrl());
  EXPECT_TRUE(comesWith(2)) << "the first gift";
  EXPECT_FALSE(comesWith(10));
  // What counts is the cost of the whole way: 7 for the first three, nothing for the fourth and 4
  // for the fifth make 11, and 10 are one too few.
  EXPECT_TRUE(comesWith(11)) << "the fifth; the fourth costs money";
  EXPECT_FALSE(comesWith(11)) << "once in a run";
  // Going from 42 to 44 is enough for two such gifts at once. The page comes once for both, so the
  // same balance doesn't bring it again.
  EXPECT_TRUE(comesWith(44)) << "the ninth, and the thirteenth with it";
  EXPECT_FALSE(comesWith(44));
}

TEST_F(ChainGiftTest, OnItsPageEachGiftKeepsAPlaceOfItsOwn) {
  const auto across = [](const char* gift) {
    return engine::RectTransform::Ensure(*Find(gift)).GetAnchoredPosition().x;
  };
  const float front = across("Gift_0"), next = across("Gift_1");
  ASSERT_NE(front, next);
  data.mushroom_balance = 2;
  EXPECT_FALSE(chain.TryClaimRank(1).empty());
  TimedEvents::Wait(4);
  // The path has moved on by now, yet the names still stand for the same places: Gift_0 is in
  // front and Gift_1 follows.
  EXPECT_EQ(across("Gift_0"), front);
  EXPECT_EQ(across("Gift_1"), next);
}

TEST_F(ChainGiftTest, ATapOnTheNextGiftCountsWhileItIsStillOnItsWay) {
  data.mushroom_balance = 20;
  const auto tap = [](const char* gift) { Find(gift)->Get<UIItemNewChainGift>()->ReceiveBtn->Click(); };
  tap("Gift_0");
  TimedEvents::Wait(0.5f);
  // Half a second after the first tap the path is still moving. This tap is kept: the rank stays 2
  // for now and becomes 3 within the next second.
  tap("Gift_1");
  EXPECT_EQ(chain.GetCurrentRank(), 2);
  TimedEvents::Wait(1);
  EXPECT_EQ(chain.GetCurrentRank(), 3);
}

// What is in the gift is the player's, however late it is paid; the path goes on from where it is.
TEST_F(ChainGiftTest, AGiftThatIsPaidLateIsHadAllTheSame) {
  Answer("deferred 3");
  data.current_rank = 4;
  const int coins = user().Gems;
  EXPECT_TRUE(chain.TryPurchaseRank(4));
  // The run and the rank are changed by hand while the payment is still open, as if a new run had
  // begun meanwhile.
  ++data.event_loop;
  data.current_rank = 1;
  TimedEvents::Wait(6);
  Land();
  EXPECT_GT(user().Gems, coins);
  // The late payment must not push the new run's path forward.
  EXPECT_EQ(chain.GetCurrentRank(), 1);
}

TEST_F(ChainGiftTest, WhoHasPaidGetsAtTheEndWhatTheMushroomsAreEnoughFor) {
  // Having paid in this run is the condition for getting the remaining gifts at the end, so it is
  // set by hand.
  data.has_paid_this_cycle = true;
  data.mushroom_balance = 5;  // for two
  Click("CloseBtn");
  // Three days after Friday, when the event is over.
  user().AppTime = user().AppTime.Get().AddSeconds(3 * 86400);
  for (int i = 0; i < 4; ++i) Check();
  const int coins = user().Gems;
  Click("NormalBtn");
  TimedEvents::Wait(4);
  Land();
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_FALSE(chain.IsOpen());
}

TEST_F(ChainGiftTest, WhoPaysAfterTheEndGetsThatToo) {
  Answer("deferred 3");
  data.current_rank = 4;
  data.mushroom_balance = 5;
  EXPECT_TRUE(chain.TryPurchaseRank(4));
  // The page is closed and the event ends while the payment is still on its way; it is answered
  // only during the wait further down.
  Click("CloseBtn");
  user().AppTime = user().AppTime.Get().AddSeconds(3 * 86400);
  for (int i = 0; i < 4; ++i) Check();
  ASSERT_FALSE(chain.IsOpen());
  TimedEvents::Wait(6);
  // Paying for rank 4 leads to rank 5, and the 5 mushrooms are enough for that gift, which costs
  // 4. So the path goes on past 5 and the balance falls.
  EXPECT_GT(chain.GetCurrentRank(), 5);
  EXPECT_EQ(chain.GetClaimableRewardCount(), 0);
  EXPECT_LT(chain.GetMushroomBalance(), 5);
}

// Its page lies open over the end of the event, so that the last prize has to wait.
TEST_F(ChainGiftTest, WhatIsTakenOnThePageAtTheEndIsNotPaidAgain) {
  data.has_paid_this_cycle = true;
  data.mushroom_balance = 5;
  user().AppTime = user().AppTime.Get().AddSeconds(3 * 86400);
  for (int i = 0; i < 4; ++i) Check();
  // Read before the two gifts are taken. The 100 coins below are what they pay once; paying them
  // again at the end would make 200.
  const int coins = user().Gems;
  for (int rank = 1; rank <= 2; ++rank) EXPECT_FALSE(chain.TryClaimRank(rank).empty());
  Click("CloseBtn");
  TimedEvents::Wait(4);
  Land();
  EXPECT_EQ(user().Gems, coins + 100);
  if (IsShown("CloseBtn")) Click("CloseBtn");  // a last look at what is left
  TimedEvents::Wait(1);
  Check();
  EXPECT_FALSE(chain.IsOpen());
}

TEST_F(ChainGiftTest, HardLevelsBringMoreAndAllOfItIsDoubled) {
  using config::LevelDifficulty;
  auto& buffs = boosters::BuffSystemManager::Instance();
  buffs.AddRepayBuff(600);
  for (const auto& [difficulty, mushrooms] : {std::pair(LevelDifficulty::Default, 2),
                                              {LevelDifficulty::Hard, 4},
                                              {LevelDifficulty::SuperHard, 6}}) {
    config::LevelScriptable level;
    level.data.difficulty = difficulty;
    level::LevelManager::Instance().SetLevel(std::move(level));
    // Must follow SetLevel, since the buff is taken up for the level that is being entered.
    buffs.OnEntryLevel();
    // Starts from nothing each time, so that the balance is what this one level brought: 4, 8 and
    // 12 with the doubling.
    data.mushroom_balance = 0;
    chain.SyncRealData();
    EXPECT_EQ(chain.GetMushroomBalance(), 2 * mushrooms);
  }
  // The buff manager is shared with other tests. Clearing the buff and entering a level once more
  // leaves nothing doubled behind.
  buffs.ClearRepayBuff();
  buffs.OnEntryLevel();
}

}  // namespace
