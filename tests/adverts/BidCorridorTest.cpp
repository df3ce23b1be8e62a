/*
 * Feeds a bid corridor with earnings and failures and checks the floor and ceiling of its next
 * bids, then checks which advert way a device gets from its memory, model and graphics chip. The
 * corridor reaches its data through functions it is handed, which lead to the player's rewarded
 * fields and to one shared set of bounds. The order of calls matters, because both Next and
 * OnEarned change what the following bids are.
 */
#include "adverts/BidCorridor.h"

#include "adverts/AdPosters.h"
#include "adverts/DeviceInfoTable.h"
#include "support/Player.h"
#include "support/Topics.h"

namespace {

using namespace adverts;
using player::User;

struct BidCorridorTest : tests::Player {
  // Static, so that the lambda below reaches it without a capture. The constructor fills it anew,
  // since a test may change it.
  static inline CorridorBounds bounds;
  BidCorridor corridor{{
      .Earnings = []() -> db::PrefList<double>& { return User::Instance().AdBidCorridorRewardedEcpmList; },
      .First = []() -> db::Pref<int>& { return User::Instance().AdBidCorridorRewardedFirst; },
      .FailTimes = []() -> int& { return User::Instance().AdBidCorridorRewardedFailTimes; },
      .IsOn = [] { return true; },
      .Bounds = [] { return bounds; },
  }};
  BidCorridorTest() {
    bounds = {.floor = {0.5, 1}, .ceiling = {2, 8}, .maxWaterfall = 10, .minWaterfall = 1};
  }
};

TEST_F(BidCorridorTest, FollowsWhatAdvertsEarnedWithinTheCountrysLimits) {
  const auto expect = [&](double floor, double ceiling) {
    const BidCorridor::Bids bids = corridor.Next();
    EXPECT_NEAR(bids.floor, floor, 1e-6);
    EXPECT_NEAR(bids.ceiling, ceiling, 1e-6);
  };
  expect(0, 10);  // nothing is known yet
  expect(0, 1);
  // 0.002 for one showing is 2 for a thousand. Both factors lie a fifth of the way through their
  // ranges, as 2 does in 10: 0.5 + 0.2 * 0.5 = 0.6 and 2 + 0.2 * 6 = 3.2.
  corridor.OnEarned(0.002, "Google AdMob");
  expect(2 * 0.6, 2 * 3.2);
  corridor.OnEarned(0.5, "Facebook Audience");  // knows only later what it pays
  // Three earnings of 4 have pushed out the 2, or the average would be 3.5. The factor of the
  // ceiling is now 4.4, and 4 * 4.4 = 17.6 is cut to maxWaterfall, 10.
  for (double revenue : {0.004, 0.004, 0.004}) corridor.OnEarned(revenue, "Unity");
  expect(4 * 0.7, 10);
  for (int i = 0; i < 3; ++i) corridor.OnFailed();  // together one that earned nothing
  // The zero takes the place of the oldest 4: 4, 4 and 0 make 8 / 3.
  EXPECT_NEAR(corridor.AverageEcpm(), 8.0 / 3, 1e-6);
  EXPECT_EQ(corridor.FailTimes(), 0);
}

TEST_F(BidCorridorTest, StandsSettingsOfZero) {
  tests::Topics topics(
      R"({"poster-8pel13sff": {"count_times": 0, "reward_max_waterfall": "0,x,3,4,5", "inter_bid_ceiling": "4"}})");
  bounds.maxWaterfall = 0;
  corridor.Next();
  corridor.OnEarned(0.002, "Unity");
  EXPECT_EQ(corridor.Next().ceiling, 0);
  Poster_AdsBidCorridor& poster = Poster_AdsBidCorridor::Instance();
  poster.RefreshConfigValue();
  EXPECT_EQ(poster.Reward.maxWaterfall, (std::array<double, 4>{0, 3, 4, 10}));
  EXPECT_EQ(poster.Inter.ceiling, (std::array<double, 2>{4, 10}));
}

TEST(DeviceInfoTableTest, WeakPhonesSeeNoAdverts) {
  using enum player::DeviceInfoAdWay;
  DeviceInfoTable table;
  table.Add(
      {.ID = 1, .MobileModel = "P1", .GpuName = "G1", .MemThreshold = 3000, .AdWay = 2, .CheckType = 0});
  table.Add({.ID = 2, .GpuName = "G2", .MemThreshold = 2000, .AdWay = 0, .CheckType = 1});
  table.Add(
      {.ID = 3, .MobileModel = "P3", .GpuName = "G2", .MemThreshold = 4000, .AdWay = 2, .CheckType = 2});
  struct Case {
    DeviceKind device;
    player::DeviceInfoAdWay way;
  };
  // A threshold itself still counts as weak: 3000 gets no adverts, 3001 does. Unknown memory, 0,
  // is not taken for weak. For P3 with G2 the limit of 2000 comes from the row of G2 and the way
  // from that of P3, whose own 4000 is not applied.
  for (const Case& each :
       {Case{{1056}, NoAd}, Case{{1057}, Default}, Case{{0}, Default}, Case{{3000, "P1"}, NoAd},
        Case{{3001, "P1"}, Default}, Case{{3001, "P1", "G1"}, NewLogic}, Case{{2000, "P3", "G2"}, NoAd},
        Case{{2001, "P3", "G2"}, NewLogic}}) {
    EXPECT_EQ(AdWayOf(each.device, table), each.way) << each.device.megabytes << each.device.model;
  }
}

}  // namespace
