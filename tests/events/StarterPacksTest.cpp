// The packs for new players: which of them is offered on which day.
#include "events/starterpacks/StarterPacks.h"

#include "config/RemoteConfig.h"
#include "engine/content/Content.h"
#include "engine/loop/Time.h"
#include "events/doublegiftbags/DoubleGiftBagsManager.h"
#include "home/icons/HomePageIconManager.h"
#include "rewards/RewardManager.h"
#include "shop/page/StoreWares.h"
#include "shop/strategy/PurchasePopManager.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace {

using namespace events;

// A clock is moved by hand and each test asks which packs have a live icon. The level of 10 is set
// before Begin, so the events start for a player who has already reached it.
struct StarterPacksTest : tests::TimedEvents, tests::Purchases {
  StarterPacksTest()
      : TimedEvents({"GiftBagUnlockTable", "RewardTable", "ShopTable", "StartAtZoneForPeriodActivityTable"}) {
    user().MaxLevel = 10;
    Begin();
  }
  // Joins the names of the packs whose icon is active, in the order of the list and with nothing
  // between them. Two packs at once would read "all1.99", so an exact comparison also proves that
  // no other pack is on offer beside the expected one.
  static std::string Offered() {
    std::string offered;
    const std::pair<const char*, StarterPack*> packs[] = {{"all", &NewFriendGiftBagManager::Instance()},
                                                          {"1.99", &NewFriendGiftBag199Mgr::Instance()},
                                                          {"0.99", &NewFriendGiftBag099Mgr::Instance()},
                                                          {"front", &FrontIceBreakGiftBagManager::Instance()},
                                                          {"ice", &IceBreakManager::Instance()}};
    for (const auto& [name, pack] : packs) {
      if (pack->CheckIconActive()) offered += name;
    }
    return offered;
  }
  // Writes down each day before it moves the clock on, so the first entry is today and the clock
  // ends up the given number of days later. OfferedFor(2) therefore reports days 0 and 1 and
  // leaves the player on day 2. A day without a pack becomes "-", and a space follows each entry,
  // the last one too.
  std::string OfferedFor(int days) {
    std::string shown;
    for (int day = 0; day < days; ++day) {
      shown += (Offered().empty() ? "-" : Offered()) + " ";
      user().AppTime = user().AppTime.Get().AddSeconds(86400);
      // The jump of 86400 seconds alone isn't enough: the new day has to be announced and the
      // timetable checked before the next turn of the loop reads the offers.
      core::EventDispatcher::Notify(player::event::OnNewDay);
      for (int i = 0; i < 3; ++i) Check();
    }
    return shown;
  }
};

TEST_F(StarterPacksTest, OneAfterTheOther) {
  // Nothing here opens the page, so it must have come with the fixture's Begin.
  EXPECT_TRUE(UICtrlNewFriendGift::UICtrl()) << "it opens by itself";
  // Counted from day 0: the full pack on days 0 and 1, the 1.99 one on 2 and 3, a pause on 4 and
  // 5, then the 0.99 one on 6 and 7, 9 and 10, 12 and 13, with one free day between its runs.
  EXPECT_EQ(OfferedFor(14), "all all 1.99 1.99 - - 0.99 0.99 - 0.99 0.99 - 0.99 0.99 ");
}

TEST_F(StarterPacksTest, HoldNoBoosterThatIsStillLocked) {
  // The list's type is written out because the addresses are of different classes, and a plain
  // braced list wouldn't settle on their common base.
  for (const StarterPack* pack : std::initializer_list<const StarterPack*>{
           &NewFriendGiftBagManager::Instance(), &NewFriendGiftBag199Mgr::Instance(),
           &NewFriendGiftBag099Mgr::Instance(), &FrontIceBreakGiftBagManager::Instance(),
           &IceBreakManager::Instance()}) {
    for (const int id : pack->ShopIds()) {
      const int bundle = config::GameTable::ShopTableAsset.Lookup(id)->ContentIndex;
      // Follows a pack from its shop row to the row's content and on to the rewards in it. The
      // comparison is strict: for a pack that opens at level 10, a booster unlocked at 9 passes
      // and one unlocked at 10 fails.
      for (const auto& reward : rewards::RewardManager::Instance().GetRewardBundle(bundle, 1, false))
        EXPECT_LT(reward.GetBoostData()->UnlockLevel, pack->OpenLevel()) << id << ": " << reward.rewardId;
    }
  }
}

TEST_F(StarterPacksTest, WhoClosesTheGameBeforeItsPageSeesItAtTheNextStart) {
  // Takes back the mark for this activity's page, which puts the player where he was before he saw
  // it.
  user().PeriodicActivityPopSwitch.Set(false, NewFriendGiftBagManager::Instance().Def.ActivityID);
  StartAnew();
  EXPECT_TRUE(Comes<UICtrlNewFriendGift>());
  UICtrlNewFriendGift::CloseUI();
  TimedEvents::Wait(1);
  StartAnew();
  // Gives the page three seconds to turn up, so that its absence means more than that it hasn't
  // come yet.
  TimedEvents::Wait(3);
  EXPECT_FALSE(UICtrlNewFriendGift::UICtrl()) << "once";
}

// The event's run has ended by then, and he comes some hours later than yesterday.
TEST_F(StarterPacksTest, AreOfferedWhileTheirBagsHaveTimeLeft) {
  constexpr int kHour = 3600;
  // Moves the clock by hours instead of whole days and still announces a new day each time, so an
  // offer can be looked at between two daily steps.
  const auto offeredAfter = [&](int hours) {
    user().AppTime = user().AppTime.Get().AddSeconds(hours * kHour);
    core::EventDispatcher::Notify(player::event::OnNewDay);
    for (int i = 0; i < 3; ++i) Check();
    return Offered();
  };
  OfferedFor(2);
  // Two days on, the second pack has just begun. The hours below are counted from here.
  ASSERT_EQ(Offered(), "1.99");
  tests::LoadTables({"HomePageIconTable"});
  auto& icons = home::HomePageIconManager::Instance();
  StarterPack& pack = NewFriendGiftBag199Mgr::Instance();
  icons.RegisterAll({{&pack}});
  // Without this, the later question whether the icon is over could be answered by a list that
  // never held it.
  ASSERT_EQ(icons.GetCurStateIconInfos().size(), 1u);
  EXPECT_EQ(offeredAfter(28), "1.99");
  EXPECT_FALSE(icons.IsOver(pack.IconType())) << "it doesn't say goodbye, either";
  icons.RegisterAll({});
  // 28 and 19 make 47 hours since the pack began, and it is still there. Two more make 49 and it
  // is gone, so the end lies between the two.
  EXPECT_EQ(offeredAfter(19), "1.99");
  EXPECT_EQ(offeredAfter(2), "") << "its clock says so";
}

TEST_F(StarterPacksTest, AreInTheShopForAsLong) {
  constexpr int kSecond = 197;
  const auto isInShop = [] {
    // Asks for the list anew on each call, because the wares change as the days pass.
    return std::ranges::any_of(shop::StoreWares::Listed(),
                               [](const shop::Ware& ware) { return ware->ID == kSecond; });
  };
  Answer("paid");
  EXPECT_FALSE(isInShop());
  // The ware follows the second pack: absent on day 0, listed on day 2, gone on day 4, which are
  // the days on which the first test sees "1.99" begin and end.
  OfferedFor(2);
  EXPECT_TRUE(isInShop());
  OfferedFor(2);
  EXPECT_FALSE(isInShop());
}

TEST_F(StarterPacksTest, EndWithTheFirstPurchase) {
  Answer("paid");
  Buy(194);
  TimedEvents::Wait(1);
  // Without the purchase, days 2 and 3 would show "1.99" and days 6 and 7 "0.99". Eight empty days
  // prove that one purchase ends the whole series and not just the pack that was bought.
  EXPECT_EQ(OfferedFor(8), "- - - - - - - - ");
}

// The store covers the game, whose clock is set right as it comes back.
TEST_F(StarterPacksTest, WhoHasBoughtIsntToldThatItsTimeIsUp) {
  ASSERT_TRUE(UICtrlNewFriendGift::UICtrl());
  Answer("paid");
  Buy(194);
  TimedEvents::Wait(3);
  user().FixAppTime(user().AppTime);
  const double until = engine::Time::Real() + 0.05;  // by which its clock goes
  while (engine::Time::Real() < until) Step();
  Click("OKBtn_obj");  // "Thank you!"
  // Looks sixty times over six seconds, because a toast that came and went would be missed by a
  // single look at the end.
  for (int i = 0; i < 60; ++i) {
    TimedEvents::Wait(0.1f);
    EXPECT_FALSE(ui::UICtrlCommonToast::UICtrl());
  }
}

// Where the server says so, two others take their place.
struct OtherStarterPacksTest : tests::TimedEvents {
  // As a member it is built before the constructor's body runs, so the topic is in place when the
  // cache is refreshed there. The inner value is itself JSON text held in a string, hence the
  // escaped quotes.
  tests::Topics topics{
      R"({"poster-9t82h3xqb": {"noncyclical_sku_time_id": "{\"new_friend_benefits\": true}"}})"};
  shop::PurchasePopManager& pops = shop::PurchasePopManager::Instance();

  OtherStarterPacksTest()
      : TimedEvents({"DoubleGiftBagsTable", "GiftBagUnlockTable", "PurchasePopTable", "RewardTable",
                     "ShopTable", "StartAtZoneForPeriodActivityTable"}) {
    engine::Content::AddBuiltIn("tables/remoteconfig", config::RemoteConfig::Encode(R"({
        "PurchasePopRoundMaxPopCount": 9, "PurchasePopRoundPurchasePopCount": 9,
        "PurchasePopDailyTotalTimesLimit": 3, "PurchasePopNextLaunchTimeLimit": 4})"));
    shop::SkuTimeIdCacheManager::Instance().RefreshSkuTimeIdCache();
    user().MaxLevel = 10;
    pops.RegisterAll();
    Begin();
  }
  // Tells who opened the page, or "nothing", and has side effects: it lets about two seconds pass,
  // closes the page and begins a new visit. Each call thus starts without the page that the call
  // before it found.
  static std::string Shown() {
    Wait(1);
    UICtrlBreakIce* page = UICtrlBreakIce::UICtrl();
    // Is read before the click, as the page may be gone afterwards.
    const std::string from = page ? page->OpenedBy() : "nothing";
    if (page) Click("CloseBtn");
    Wait(1);
    ui::AutoPopUIManager::Instance().BeginVisit();  // he comes home again
    return from;
  }
};

TEST_F(OtherStarterPacksTest, ComeAfterAWonLevelAndAgainWithLaterLogins) {
  EXPECT_EQ(Shown(), "nothing");
  pops.CheckBackToMainCondition(true, false, true);
  EXPECT_EQ(Shown(), "nothing") << "the level was lost";
  pops.CheckBackToMainCondition(true, true, false);
  EXPECT_EQ(Shown(), "iconguide");
  for (const int day : {1, 2, 3}) {
    user().AppTime = user().AppTime.Get().AddSeconds(86400);
    // Both counters go back to zero by hand, so the pages shown on earlier days don't count
    // against the next one.
    user().DailyLaunchPurchasePopTimes = user().PurchasePopAllTimes = 0;
    core::EventDispatcher::Notify(player::event::OnNewDay);
    for (int i = 0; i < 3; ++i) Check();
    pops.CheckLoginCondition();
    EXPECT_EQ(Shown(), "popup_daily") << day;
  }
  // The checks below only mean something while the ice breaker is active, so the test stops here
  // if it isn't.
  ASSERT_TRUE(IceBreakManager::Instance().IsActive());
  user().MaxLevel = 30;
  for (int i = 0; i < 3; ++i) Check();
  EXPECT_FALSE(DoubleGiftBagsManager::Instance().IsRunning()) << "they give way for this week";
  EXPECT_EQ(DoubleGiftBagsManager::Instance().State(), activities::ActivityState::OFF);
}

}  // namespace
