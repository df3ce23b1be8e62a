// The train of gifts: each wagon once, however and whenever it is paid.
#include "activities/TimeActivityControllerManager.h"
#include "config/GameTable.h"
#include "events/gifttrain/EverlastingTreasureManager.h"
#include "events/gifttrain/EverlastingTreasureWindows.h"
#include "net/cloud/CloudRecords.h"
#include "rewards/ui/RewardWindows.h"
#include "shop/purchase/windows/PurchaseProgressWindows.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;

// Empties the wagons of the gift train through its manager and checks what arrives, also when the
// payment comes late or the run has ended. OnDealPurchase takes the wagon whose turn it is, and
// Stage() then names the next one. Many tests write the stage into the user's record to begin at a
// sold wagon. Answer() sets how the shop replies, and Land() is called before goods are counted.
// PassDays carries the train over the end of a run.
struct GiftTrainTest : tests::TimedEvents, tests::Purchases {
  EverlastingTreasureManager& train = EverlastingTreasureManager::Instance();
  // The wagons before it are free, which is why five red points show at the start.
  static constexpr int kFirstSold = 6;

  GiftTrainTest() : TimedEvents({"EverlastingTreasureTable", "EverlastingTreasureRewardTable"}) {
    user().MaxLevel = 40;
    user().AppTime = core::DateTime(2026, 3, 9, 9);                       // a Monday
    TimeActivityControllerManager::OnlyPagesOf = train.Def.ActivityName;  // no other lies above its own
    Begin();
    Answer("paid");
  }
  // The filter is static and outlives the fixture. Left as it is, it would hold back the pages of
  // other events in later tests.
  ~GiftTrainTest() override { TimeActivityControllerManager::OnlyPagesOf.clear(); }
  static void LeavePage() {
    if (auto* page = UICtrlEverlastingTreasureNew::UICtrl()) page->OnClickClose();
    TimedEvents::Wait(1);
  }
  // Leaves the page before the clock moves. Several checks follow, so that one run can end and the
  // next can open within the same call.
  void PassDays(int days) {
    LeavePage();
    user().AppTime = user().AppTime.Get().AddDays(days);
    for (int i = 0; i < 4; ++i) Check();
  }
};

TEST_F(GiftTrainTest, WagonsAreEmptiedOneAfterTheOther) {
  ASSERT_TRUE(train.IsOpen());
  EXPECT_EQ(train.RedPointCount(), 5);
  EXPECT_FALSE(train.OnDealPurchase(2, 0)) << "it isn't its turn";
  const int coins = user().Gems;
  for (int wagon = 1; wagon < kFirstSold; ++wagon) EXPECT_TRUE(train.OnDealPurchase(wagon, 0));
  EXPECT_GT(user().Gems, coins);
  EXPECT_EQ(train.RedPointCount(), 0) << "the next one is sold";
  EXPECT_TRUE(train.OnDealPurchase(kFirstSold, 0));
  TimedEvents::Wait(1);
  EXPECT_EQ(train.Stage(), kFirstSold + 1);
  // Wagons 7 and 8 are free, and the one after them is sold again.
  EXPECT_EQ(train.RedPointCount(), 2);
}

TEST_F(GiftTrainTest, AWagonThatIsPaidInTheNextRunIsHadAndMovesNoOther) {
  Answer("deferred 3");
  // The purchase is begun in this run and paid in the next, 14 days later. Its goods must arrive,
  // but the new run stays at its first wagon.
  user().EverlastingTreasureCurStage = kFirstSold;
  const int coins = user().Gems;
  EXPECT_TRUE(train.OnDealPurchase(kFirstSold, 0));
  PassDays(14);
  ASSERT_TRUE(train.IsOpen());
  ASSERT_EQ(train.Stage(), 1);
  TimedEvents::Wait(6);
  ASSERT_TRUE(Comes<shop::UICtrlPurchaseSuccess>());
  EXPECT_FALSE(rewards::UICtrlCommonRewardNew::UICtrl()) << "thanks come first";
  Click("OKBtn_obj");
  EXPECT_TRUE(Comes<rewards::UICtrlCommonRewardNew>()) << "and what lay behind it";
  Land();
  EXPECT_GT(user().Gems, coins);
  EXPECT_EQ(train.Stage(), 1);
}

TEST_F(GiftTrainTest, WhatWasPaidForIsEmptiedAfterTheEnd) {
  Answer("slow 3");
  user().EverlastingTreasureCurStage = kFirstSold;
  UICtrlEverlastingTreasureNew::OpenUI();
  TimedEvents::Wait(1);
  // The wagon is bought one second before the end, and the clock then goes two seconds on. The
  // payment thus arrives when the time is over, and must still move the stage and leave the page
  // open.
  user().FixAppTime(user().AppTime.Get().AddSeconds(train.RemainTime() - 1));
  EXPECT_TRUE(train.OnDealPurchase(kFirstSold, 0));
  user().FixAppTime(user().AppTime.Get().AddSeconds(2));
  for (int second = 0; second < 6; ++second) TimedEvents::Wait(1), Check();
  Land();
  ASSERT_EQ(train.Stage(), kFirstSold + 1);
  ASSERT_TRUE(UICtrlEverlastingTreasureNew::UICtrl());
  while (train.GetUnClaimNum(train.Stage()) > 0) ASSERT_TRUE(train.OnDealPurchase(train.Stage(), 0));
  LeavePage();
  for (int second = 0; second < 3; ++second) TimedEvents::Wait(1), Check();
  EXPECT_FALSE(train.IsOpen());
}

TEST_F(GiftTrainTest, FreeWagonsThatWerePaidForComeAtItsEnd) {
  // Adds coins and the counts of all backpack items into one number, because a gift may be either.
  const auto goods = [this] {
    Land();
    int count = user().Gems;
    for (const auto& item : user().BackpackItemList()) count += item.count;
    return count;
  };
  user().EverlastingTreasureCurStage = kFirstSold;
  EXPECT_TRUE(train.OnDealPurchase(kFirstSold, 0));
  TimedEvents::Wait(2);
  Click("OKBtn_obj");  // "Thank you!"
  TimedEvents::Wait(5);
  // Counted after the bought wagon has been given out, so that what is added later comes from the
  // free ones.
  const int before = goods();
  PassDays(8);
  EXPECT_FALSE(train.IsOpen());
  EXPECT_TRUE(Comes<rewards::UICtrlCommonRewardNew>()) << "and he sees them";
  EXPECT_EQ(TextOf("ContentText"), config::GameTable::GetStr(919400)) << "and where they come from";
  EXPECT_GT(goods(), before);
  // Wagon 6 was bought, and 7 and 8 came by themselves, so the train stands at 9.
  EXPECT_EQ(train.Stage(), kFirstSold + 3);
}

TEST_F(GiftTrainTest, TheWagonsOfAnEarlierRunAreNoneOfThisOne) {
  const net::CsDataBase& cloud = *net::CloudRecords::All().Find(storage::UserDataType::everlasting_treasure);
  user().EverlastingTreasureCurStage = 9;
  const std::string earlier = cloud.GetUploadData();
  PassDays(14);
  ASSERT_TRUE(train.IsOpen());
  user().EverlastingTreasureCurStage = 4;
  const std::string now = cloud.GetUploadData();
  // The record of the earlier run says 9, but it must not push this run on from 4.
  cloud.ApplyData(earlier);
  EXPECT_EQ(train.Stage(), 4);
  // A phone that was put away.
  --EverlastingTreasureData::Instance().run;
  user().EverlastingTreasureCurStage = 9;
  // Now the phone is one run behind and stands at 9. The record of the later run wins with its 4:
  // the run decides, not the higher stage.
  cloud.ApplyData(now);
  EXPECT_EQ(train.Stage(), 4);
}

TEST_F(GiftTrainTest, AllMarksThatAWagonPassesGiveTheirGift) {
  using namespace config::GameTable;
  constexpr int kFiftyCoins = 919401;
  EverlastingTreasureTable wagons;
  // This wagon gives three points and each mark below costs one. Three of the four marks are
  // passed at once, which makes 3 * 50 = 150 coins.
  wagons.Add({.ID = 1, .LollyScore3 = 3});
  wagons.Add({.ID = 2});
  EverlastingTreasureTableAsset = std::move(wagons);
  EverlastingTreasureRewardTable marks;
  for (int id = 1; id <= 4; ++id) marks.Add({.ID = id, .RewardID = kFiftyCoins, .Score = 1});
  EverlastingTreasureRewardTableAsset = std::move(marks);
  const int coins = user().Gems;
  EXPECT_TRUE(train.OnDealPurchase(1, 0));
  EXPECT_EQ(user().Gems, coins + 3 * 50);
}

TEST_F(GiftTrainTest, WhoHasEmptiedItFindsTheNextOne) {
  // 40 is the last wagon. Once it is emptied the train stays closed for the rest of its run, and
  // opens at wagon 1 after 1 + 13 = 14 days.
  user().EverlastingTreasureCurStage = 40;
  EXPECT_TRUE(train.OnDealPurchase(40, 0));
  EXPECT_FALSE(train.IsOpen());
  PassDays(1);
  EXPECT_FALSE(train.IsOpen());
  PassDays(13);
  EXPECT_TRUE(train.IsOpen());
  EXPECT_EQ(train.Stage(), 1);
}

}  // namespace
