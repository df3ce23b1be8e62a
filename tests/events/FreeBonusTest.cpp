// The present for players of a campaign: seen early, taken once.
#include "events/freebonus/FreeRewardManager.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;

// Checks who gets the present, when its page offers itself and that only taking it ends it. The
// campaign decides whether the icon is active, the level and earlier offers whether OfferWhenDue()
// opens the page. The campaign is set after Begin(), so the tests call OfferWhenDue() themselves.
struct FreeBonusTest : tests::TimedEvents, tests::Purchases {
  FreeRewardManager& present = FreeRewardManager::Instance();
  FreeBonusTest() {
    Begin();
    user().UserCampaign = std::string("summer_bonus_us");
  }
};

TEST_F(FreeBonusTest, IsForWhoeverCameByItsCampaign) {
  for (const auto& [campaign, isFor] :
       {std::pair("summer_bonus_us", true), {"bonus_us", false}, {"", false}}) {
    user().UserCampaign = std::string(campaign);
    EXPECT_EQ(present.CheckIconActive(), isFor) << campaign;
  }
}

TEST_F(FreeBonusTest, IsShownEarlyAndTakenOnceFromItsLevelOn) {
  user().MaxLevel = 6;
  present.OfferWhenDue();
  TimedEvents::Wait(1);
  ASSERT_TRUE(UICtrlFreeReward::UICtrl());
  Click("CloseBtn");
  EXPECT_TRUE(present.CheckIconActive());
  present.OfferWhenDue();
  TimedEvents::Wait(1);
  EXPECT_FALSE(UICtrlFreeReward::UICtrl()) << "once is enough";

  user().MaxLevel = 50;
  const int coins = user().Gems;
  present.OfferWhenDue();
  TimedEvents::Wait(1);
  // Leaving by the back key takes nothing, so the icon has to stay.
  PressBack();
  EXPECT_TRUE(present.CheckIconActive()) << "only taking it ends it";
  present.OfferWhenDue();
  TimedEvents::Wait(1);
  EXPECT_FALSE(UICtrlFreeReward::UICtrl()) << "from now on he comes by himself";
  UICtrlFreeReward::OpenUI();
  TimedEvents::Wait(1);
  Click("PlayBtn_btn");
  EXPECT_FALSE(present.CheckIconActive());
  EXPECT_TRUE(present.Claim().empty());
  // The coins are compared after a restart, so they must have been kept.
  Restart();
  EXPECT_GT(user().Gems, coins);
}

}  // namespace
