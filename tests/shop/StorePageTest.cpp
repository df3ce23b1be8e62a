// The shop's page, as a player uses it: from the tap on a price back to where he came from.
#include "shop/page/UICtrlStore.h"

#include "app/device/Platform.h"
#include "core/Answers.h"
#include "level/LevelManager.h"
#include "rewards/lives/UICtrlLife.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/purchase/windows/PurchaseProgressWindows.h"
#include "support/BoardGame.h"
#include "support/Player.h"
#include "support/Purchases.h"
#include "support/Topics.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace {

using namespace shop;

constexpr const char* kCouponIsOn = R"({"poster-a0g7tuw6u": {"unpurchase_coupon_switch": true}})";

// Drives the page as a finger would: the store's answers are written down first, then buttons are
// tapped by name, and time runs on until the windows have followed. Shop::Open gets a callback
// that counts how often the page was left and keeps the gift bag it was told of, so a test can
// tell a closed page from one that reported back.
struct StorePageTest : tests::PlayerData, tests::Windows, tests::Purchases {
  using tests::Windows::Wait;
  int timesLeft = 0;
  std::string boughtBag;

  StorePageTest() {
    tests::LoadTables({"IconTable"});
    core::ConnectServices();
  }
  // The answers are used up in order, one for each purchase that reaches the store. A failed
  // ASSERT leaves only this helper, not the test that called it.
  void Open(const char* answers, PurchaseFrom from = PurchaseFrom::NormalWayToShop) {
    Answer(answers);
    ASSERT_TRUE(Shop::Open(from, [this](const std::string& bag) {
      ++timesLeft;
      boughtBag = bag;
    }));
    Wait(2);
  }
  void Buy() {
    Click("PurchaseBtn");  // of the first tile
    Wait(3);
  }
  // The topics with the switch must be in place before this is called. It clears first, since a
  // coupon or a rest left over from another test would keep a new one from coming; whoever calls
  // it clears again at the end.
  static void GetCoupon() {
    ShopCouponData::Instance().Clear();
    user().AppTimeIsValid = true;
    user().MaxLevel = 450;
    for (int i = 0; i < ShopCouponManager::ENTER_LEVEL_THRESHOLD; ++i)
      ShopCouponManager::Instance().OnEnterLevel();
    ASSERT_TRUE(ShopCouponManager::Instance().HasValidCoupon());
  }
  static bool IsOpen() { return UICtrlStore::UICtrl() && UICtrlStore::UICtrl()->IsActive(); }
};

TEST_F(StorePageTest, WhoHasFoundLivesThereGoesOn) {
  bool goesOn = false;
  Answer("paid");
  user().Lives = 0;
  rewards::UICtrlLife::OpenUI({.then = [&] { goesOn = true; }});
  Wait(2);
  Click("Coins");
  Wait(2);
  ASSERT_TRUE(IsOpen());
  // The life comes without any purchase, so the window for lives has to look again when the shop
  // closes, and go on by itself.
  user().Lives = 1;
  PressBack();
  Wait(2);
  EXPECT_TRUE(goesOn);
  EXPECT_FALSE(rewards::UICtrlLife::UICtrl());
}

TEST_F(StorePageTest, ClosesAfterAPurchase) {
  const int before = user().Gems;
  Open("paid");
  EXPECT_EQ(TextOf("PurchaseBtn"), "$1.99");
  Buy();
  EXPECT_EQ(timesLeft, 0) << "the player is thanked first";
  Click("OKBtn_obj");
  Wait(6);
  EXPECT_EQ(timesLeft, 1);
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(user().Gems, before + 2000);
}

// The store's answer is lost, and so is the page that waits for it: he has played on his other phone meanwhile.
TEST_F(StorePageTest, SellsOnThoughNobodyWaitsAnyMore) {
  Open("silent, paid");
  Buy();
  ui::GUIManager::Instance().CloseAllUI();
  Wait(1);
  // Read only after the first purchase has lost its page, so that the 1000 below are those of ware
  // 101 alone.
  const int before = user().Gems;
  // The fixture's own Buy() hides the one that takes a ware, which is why the base is named.
  Purchases::Buy(101);
  Wait(3);
  Click("OKBtn_obj");
  Wait(6);
  EXPECT_EQ(user().Gems, before + 1000);
}

TEST_F(StorePageTest, TellsAtOnceWhatIsPaidLate) {
  const int before = user().Gems;
  Open("deferred 5");
  Buy();
  Click("OKBtn_btn");
  Wait(1);
  EXPECT_EQ(ui::UICtrlCommonToast::UICtrl(), nullptr);
  // Stops at the first half second that shows the coins, five seconds at most, so that the toast
  // is looked for while it is fresh.
  for (int i = 0; i < 10 && user().Gems == before; ++i) Wait(0.5f);
  EXPECT_EQ(user().Gems, before + 2000);
  EXPECT_NE(ui::UICtrlCommonToast::UICtrl(), nullptr);
}

TEST_F(StorePageTest, TheThanksTellOfMovesThatCameForALevelWithoutAny) {
  const auto says = [] {
    level::LevelManager::Instance().PendingPreGameSteps = 5;
    UICtrlPurchaseSuccess::OpenUI();
    Wait(1);
    const std::string moves = TextOf("Moves");
    UICtrlPurchaseSuccess::CloseUI();
    Wait(1);
    return moves;
  };
  constexpr char kNothing[] = "(no such text)";
  {
    // The board lives until the end of this block. The third call finds the same five moves
    // pending but no level, and has to keep silent about them.
    tests::BoardGame game(tests::PlainLevel("g b r y g\nr r g b b\ny b y b g\nb g b y b\n"));
    EXPECT_EQ(says(), kNothing) << "they were put aside before the level, which still has some";
    game.Level().SetCurrentLevelLimit(0);
    EXPECT_EQ(says(), "+5");
  }
  EXPECT_EQ(says(), kNothing) << "the level is over";
}

// A level that has run out of moves goes on with a gift bag, and with nothing else.
TEST_F(StorePageTest, TellsWhoOpenedItWhichGiftBagWasBought) {
  // The second round also shows that a purchase without a bag reports an empty name, since
  // boughtBag still holds the first one until then.
  for (const auto& [ware, bag] : {std::pair{25, "fresh_start"}, {102, ""}}) {
    Open("paid", PurchaseFrom::AddFive);
    Purchases::Buy(ware);
    Wait(3);
    Click("OKBtn_obj");
    Wait(6);
    EXPECT_EQ(boughtBag, bag);
    EXPECT_FALSE(IsOpen());
  }
}

// The coupon ends while the waiting opens.
TEST_F(StorePageTest, ATapHoldsWhatTheTileSaid) {
  const tests::Topics topics{kCouponIsOn};
  GetCoupon();
  const int before = user().Gems;
  Answer("paid");
  Purchases::Buy(101);
  // The whole duration passes right after the tap, before any waiting. Ware 101 brings 1000 coins
  // by itself, so the 2000 below prove that the coupon was settled at the tap.
  user().AppTime = user().AppTime.Get().AddSeconds(ShopCouponManager::COUPON_DURATION_SECONDS);
  Wait(3);
  Land();
  EXPECT_EQ(user().Gems, before + 2000);
  EXPECT_FALSE(ShopCouponManager::Instance().HasValidCoupon());
  ShopCouponData::Instance().Clear();
}

TEST_F(StorePageTest, ACouponCountsForWhatAWareIsWorth) {
  Open("paid");
  EXPECT_EQ(TextOf("RightCorner_txt_simple"), "69%");
  UICtrlStore::CloseUI();
  const tests::Topics topics{kCouponIsOn};
  GetCoupon();
  Open("paid");
  // 69% off means paying 31% of the worth. With the worth doubled it is about 15.5%, which the
  // corner shows as 85%.
  EXPECT_EQ(TextOf("RightCorner_txt_simple"), "85%") << "twice as much for the same price";
  ShopCouponData::Instance().Clear();
}

TEST_F(StorePageTest, ACouponThatIsUsedMakesNothingAnewBehindTheThanks) {
  const tests::Topics topics{kCouponIsOn};
  GetCoupon();
  Open("paid");
  // Kept across the purchase: had the used coupon made the tiles anew, this button would no longer
  // be there.
  const engine::Ref<engine::Node> tile = Find("PurchaseBtn");
  Buy();
  EXPECT_FALSE(ShopCouponManager::Instance().HasValidCoupon());
  EXPECT_TRUE(tile);
  Click("OKBtn_obj");
  Wait(6);
  EXPECT_FALSE(IsOpen());
  ShopCouponData::Instance().Clear();
}

TEST_F(StorePageTest, StaysWhenNothingWasBought) {
  Open("cancelled, declined");
  for (const char* title : {"No problem!", "That didn't work"}) {
    Buy();
    EXPECT_EQ(TextOf("Title"), title);
    // Back closes the message alone. It takes one more, after the loop, to leave the page, and
    // only that one is reported.
    PressBack();
    Wait(1);
    EXPECT_TRUE(IsOpen());
  }
  PressBack();
  Wait(1);
  EXPECT_EQ(timesLeft, 1);
}

// They come at any time, mostly with what they were.
TEST_F(StorePageTest, SettingsLeaveThePlayerWhereHeIs) {
  Open("paid");
  auto& list = *UICtrlStore::UICtrl()->View()->ScrollRect;
  list.SetNormalizedPosition({0, 0});
  ShopCouponManager::Instance().OnFeatureConfigUpdated(true);
  Wait(1);
  EXPECT_NEAR(list.NormalizedPosition().y, 0, 0.01f);
}

TEST_F(StorePageTest, WaitsForTheStoreNoLongerThanAMinuteAndAHalf) {
  const int before = user().Gems;
  Open("silent, paid");
  Buy();
  PressBack();
  // With the three seconds in Buy this makes 83, still short of ninety; the next wait goes to 98.
  Wait(80);
  EXPECT_TRUE(IsShown("Circle")) << "the back key doesn't end it";
  Wait(15);
  EXPECT_FALSE(IsShown("Circle"));
  EXPECT_EQ(user().Gems, before + 2000) << "the store is asked what was paid";
  Purchases::Buy(102);
  Wait(3);
  EXPECT_EQ(TextOf("Title"), "Thank you!") << "the next one isn't kept waiting by it";
}

TEST_F(StorePageTest, ALostAnswerKeepsThePlayerTenSeconds) {
  const int before = user().Gems;
  Open("silent, paid");
  Buy();
  EXPECT_FALSE(IsShown("GoOnBtn"));
  // Twelve seconds after the tap in all, so the button that was missing at three has come.
  Wait(9);
  Click("GoOnBtn");
  Wait(2);
  EXPECT_EQ(user().Gems, before + 2000);
}

// Somebody else agrees after a while: what is sold once is paid once.
TEST_F(StorePageTest, ALatePaymentIsSeenAtOnceAndNotMadeTwice) {
  const int before = user().Gems;
  Open("deferred 12, paid");
  // Both taps end within eight seconds, before the twelve of the deferred payment. The second must
  // not reach the store: it would get the answer "paid" and put a second entry into the book.
  for (int taps = 1; taps <= 2; ++taps) {
    Buy();
    EXPECT_EQ(TextOf("Title"), "Just a little longer") << taps;
    PressBack();
    Wait(1);
  }
  Wait(8);
  EXPECT_EQ(user().Gems, before + 2000);
  EXPECT_EQ(TextOf("PurchaseBtn"), "Bought");
  Buy();
  EXPECT_EQ(store().Book().size(), 1u);
  EXPECT_TRUE(IsOpen());
}

TEST_F(StorePageTest, SaysWhyNothingCanBeBought) {
  Open("offline");
  EXPECT_EQ(TextOf("PurchaseBtn"), "$1.99");
  Buy();
  EXPECT_EQ(TextOf("Title"), "That didn't work") << "the store alone is out of reach";
  PressBack();
  Wait(1);
  app::Platform::Instance().OnConnectivityChanged(false);
  Buy();
  EXPECT_EQ(TextOf("Title_Text_simple"), "No connection");
  // The platform is shared by all tests, so the connection has to come back before this one ends.
  app::Platform::Instance().OnConnectivityChanged(true);
}

// Who has bought before and lacks coins sees a few wares first, and the others with a tap.
TEST_F(StorePageTest, FoldsForWhoIsInTheMiddleOfSomething) {
  const auto tiles = [] {
    int shown = 0;
    for (auto* tile : UICtrlStore::UICtrl()->View()->GetNode().AllInChildren<UIViewWaresTemplate>(false)) {
      shown += tile->GetNode().IsActive();
    }
    return shown;
  };
  // Folding needs both: a player who has bought before, and a way into the shop from the middle of
  // something.
  user().PurchaseMode = 1;
  Open("paid", PurchaseFrom::AddFive);
  EXPECT_EQ(tiles(), 4);
  UICtrlStore::UICtrl()->View()->ScrollRect->SetNormalizedPosition({0, 0});
  Wait(0.1f);
  Click("ExtendBtn");
  Wait(2);
  EXPECT_GT(tiles(), 10);
  EXPECT_FALSE(IsShown("ExtendBtn"));
}

}  // namespace
