// What is given once a day, to those who move their phone's date.
#include "player/DailyGift.h"

#include "shop/wares/ShopManager.h"
#include "support/Player.h"

namespace {

using core::DateTime;
using shop::ShopManager;

struct DailyGiftTest : tests::Player {
  const DateTime today = DateTime::UtcNow();
  // The program starts with this date on the phone, and a server tells the true one.
  static void StartOn(const DateTime& phone, const DateTime& server) {
    const core::StoppedClock date{phone};
    Restart();
    user().FixAppTime(server);
  }
  static void Claim() { ShopManager::OnFreeGoodsPurchase(), ShopManager::OnFreeGoodsPurchaseEnd(); }
};

TEST_F(DailyGiftTest, MovingTheDateBringsNone) {
  Claim();
  for (int round = 0; round < 3; ++round) {
    StartOn(today.AddDays(1 + round), today);
    EXPECT_TRUE(ShopManager::IsFreeGoodsClaimed()) << round;
    StartOn(today, today);
  }
  StartOn(today.AddDays(1), today.AddDays(1));
  EXPECT_FALSE(ShopManager::IsFreeGoodsClaimed());
}

// One that was far ahead doesn't keep the player waiting until it has come.
TEST_F(DailyGiftTest, AClaimOfAnotherYearCountsAsOneOfToday) {
  user().FixAppTime(today.AddDays(365));
  Claim();
  user().FixAppTime(today);
  EXPECT_TRUE(ShopManager::IsFreeGoodsClaimed());
  StartOn(today.AddDays(1), today.AddDays(1));
  EXPECT_FALSE(ShopManager::IsFreeGoodsClaimed());
}

}  // namespace
