// The packs for new players: which of them is offered on which day.
#include "events/starterpacks/StarterPacks.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;

struct StarterPacksTest : tests::TimedEvents, tests::Purchases {
  StarterPacksTest()
      : TimedEvents({"GiftBagUnlockTable", "RewardTable", "ShopTable", "StartAtZoneForPeriodActivityTable"}) {
    user().MaxLevel = 8;
    Begin();
  }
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
  std::string OfferedFor(int days) {
    std::string shown;
    for (int day = 0; day < days; ++day) {
      shown += (Offered().empty() ? "-" : Offered()) + " ";
      user().AppTime = user().AppTime.Get().AddSeconds(86400);
      app::EventDispatcher::Notify(player::event::OnNewDay);
      for (int i = 0; i < 3; ++i) Check();
    }
    return shown;
  }
};

TEST_F(StarterPacksTest, OneAfterTheOther) {
  EXPECT_TRUE(UICtrlNewFriendGift::UICtrl()) << "it opens by itself";
  EXPECT_EQ(OfferedFor(14), "all all 1.99 1.99 - - 0.99 0.99 - 0.99 0.99 - 0.99 0.99 ");
}

TEST_F(StarterPacksTest, EndWithTheFirstPurchase) {
  Answer("paid");
  Buy(194);
  TimedEvents::Wait(1);
  EXPECT_EQ(OfferedFor(8), "- - - - - - - - ");
}

}  // namespace
