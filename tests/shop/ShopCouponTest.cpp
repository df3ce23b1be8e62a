// A coupon: who is given one and when, what it doubles, and how it ends.
#include "shop/coupons/ShopCouponManager.h"

#include "core/time/TimeUtils.h"
#include "support/Player.h"
#include "support/Topics.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"

namespace {

using namespace shop;
using core::DateTime;

// Plays a coupon's life through with a clock set by hand: levels are entered, the date moves
// within March 2026, and the shared manager is asked what still counts. A test begins on the 11th
// at noon with level 450 and both switches on. The coupon is kept in the shared ShopCouponData, so
// the destructor clears it; otherwise the next test would begin with it.
struct ShopCouponTest : tests::PlayerData, tests::Windows {
  ShopCouponManager& coupons = ShopCouponManager::Instance();
  ShopCouponData& data = ShopCouponData::Instance();
  tests::Topics topics{
      R"({"poster-a0g7tuw6u": {"unpurchase_coupon_switch": true, "purchase_coupon_switch": true}})"};

  ShopCouponTest() {
    user().AppTimeIsValid = true;
    user().MaxLevel = 450;
    At(11, 12);
  }
  ~ShopCouponTest() override { data.Clear(); }
  static void At(int day, int hour, int minute = 0) { user().AppTime = DateTime(2026, 3, day, hour, minute); }
  void Play(int levels) {
    for (int i = 0; i < levels; ++i) coupons.OnEnterLevel();
  }
  static StoreWaresInfo WareWith(int couponEnable) {
    ShopTableData row;
    row.ContentIndex = 914101;
    row.CouponEnable = couponEnable;
    return StoreWaresInfo(row);
  }
};

TEST_F(ShopCouponTest, ComesWithTheThirdLevelOfADay) {
  // Four levels in two days aren't enough: the count starts anew on the 12th, so only the fifth,
  // the third of that day, brings the coupon.
  Play(2);
  At(12, 1);
  Play(2);
  EXPECT_FALSE(coupons.HasValidCoupon()) << "another day";
  Play(1);
  EXPECT_TRUE(coupons.HasValidCoupon());
}

// Its window may wait for some visits to home.
TEST_F(ShopCouponTest, ItsIconIsThereFromTheFirstVisitOn) {
  engine::Node* coins = ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Main);
  // The place is known before there is a coupon, so the third level has to put the icon there by
  // itself.
  coupons.SetGemSlotPlace({.anchor = coins});
  Play(3);
  EXPECT_TRUE(coins->Find("UICtrlShopCouponGemSlot")) << "home is kept while he plays";
  coupons.HideGemSlot();
  coupons.SetGemSlotPlace({.anchor = coins});
  EXPECT_TRUE(coins->Find("UICtrlShopCouponGemSlot")) << "or built anew";
}

TEST_F(ShopCouponTest, ComesToThoseWhoHaveComeFarOrHaventBoughtForLong) {
  user().MaxLevel = 449;
  Play(3);
  EXPECT_FALSE(coupons.HasValidCoupon());
  user().IsPurchaseGood = true;
  coupons.OnAnyPurchaseSuccess();
  At(25, 11);
  Play(3);
  EXPECT_FALSE(coupons.HasValidCoupon()) << "13 days and 23 hours";
  At(25, 12);
  // One level is enough here: the three from eleven o'clock still count for this day, and the
  // fourteen days since the purchase are now full.
  Play(1);
  EXPECT_TRUE(coupons.HasValidCoupon());
}

TEST_F(ShopCouponTest, DoublesOnePurchaseOfWhatItIsFor) {
  Play(3);
  const StoreWaresInfo doubled = WareWith(1), plain = WareWith(0);
  EXPECT_FALSE(coupons.ShouldApplyCouponBonus(plain));
  coupons.OnPurchaseSuccess(plain);
  EXPECT_TRUE(coupons.ShouldApplyCouponBonus(doubled));
  coupons.OnPurchaseSuccess(doubled);
  EXPECT_FALSE(coupons.ShouldApplyCouponBonus(doubled));
  Play(1);
  EXPECT_FALSE(coupons.HasValidCoupon()) << "the used one rests first";
}

TEST_F(ShopCouponTest, EndsAfterADayAndRestsForAWeek) {
  Play(3);
  At(12, 11, 59);
  EXPECT_EQ(ShopCouponManager::FormatCountdown(coupons.GetCouponRemainSeconds()), "01:00");
  At(12, 12);
  EXPECT_FALSE(coupons.HasValidCoupon());
  // The rest counts from the coupon's end on the 12th at noon, so an hour is still missing.
  At(19, 11);
  Play(3);
  EXPECT_FALSE(coupons.HasValidCoupon());
  At(19, 12);
  Play(1);
  EXPECT_TRUE(coupons.HasValidCoupon());
}

TEST_F(ShopCouponTest, AClockSetBackBringsNoMoreThanADay) {
  Play(3);
  // From here the old end on the 12th is ten days off. The check runs while the clock is wrong and
  // cuts that to a day.
  At(2, 12);
  coupons.CheckCouponExpiry();
  At(3, 12);
  EXPECT_FALSE(coupons.HasValidCoupon());
}

TEST_F(ShopCouponTest, IsThereAgainOnceTheDateIsKnownToBeWrong) {
  Play(3);
  user().AppTimeIsValid = false;
  At(28, 12);
  coupons.CheckCouponExpiry();
  EXPECT_FALSE(coupons.HasValidCoupon());
  // At three in the afternoon 21 of the 24 hours are left. The end seen under the wrong date
  // mustn't have wiped the coupon.
  user().FixAppTime(DateTime(2026, 3, 11, 15));
  EXPECT_TRUE(coupons.HasValidCoupon());
}

TEST_F(ShopCouponTest, GoesWhenTheServerSwitchesItOff) {
  Play(3);
  // Hides the fixture's topics for the rest of the test and leaves out the switch for who has
  // never bought.
  const tests::Topics off(R"({"poster-a0g7tuw6u": {"purchase_coupon_switch": true}})");
  coupons.OnFeatureConfigUpdated(false);
  EXPECT_EQ(data.couponState, int(CouponState::Granted)) << "only this phone says so";
  coupons.OnFeatureConfigUpdated(true);
  EXPECT_EQ(data.couponState, int(CouponState::None));
  EXPECT_EQ(data.cooldownEndTime, 0) << "the next one may come at once";
}

}  // namespace
