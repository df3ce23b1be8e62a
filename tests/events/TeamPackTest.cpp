// The team's bags: each is sold once in a run, and brings the others a gift.
#include "events/teampack/TeamPackManager.h"
#include "support/Purchases.h"
#include "support/TeamEvents.h"

namespace {

using namespace events;
using core::DateTime;

struct TeamPackTest : tests::TeamEvents, tests::Purchases {
  TeamPackManager& offer = TeamPackManager::Instance();
  TeamPackTest() {
    Begin(DateTime(2026, 3, 20, 1));  // a Friday
    Answer("paid");
  }
  void BuyBag(int ware) {
    Buy(ware);  // on the shop's page, which names no run
    Purchases::Wait(2);
    Settle();
  }
  size_t Gifts() { return server.Rows("select * from chat where kind='share' and clan_id='T1'").size(); }
};

TEST_F(TeamPackTest, EachBagIsSoldOnceAndBringsTheTeamAGift) {
  ASSERT_TRUE(offer.IsOpen());
  BuyBag(163);
  EXPECT_EQ(offer.ShopIds(), (std::vector{0, 164, 165}));
  EXPECT_TRUE(Comes([&] { return Gifts() == 1; }));
  BuyBag(164);
  EXPECT_TRUE(offer.IsOpen());
  BuyBag(165);
  EXPECT_FALSE(offer.IsOpen());
  EXPECT_TRUE(Comes([&] { return Gifts() == 3; }));
}

TEST_F(TeamPackTest, IsOnlyForWhoIsInATeam) {
  JoinTeam("");
  EXPECT_FALSE(offer.IsOpen());
}

}  // namespace
