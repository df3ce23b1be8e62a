// What stands beside the card before a level: the tag that says what the level pays, and double boosts.
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/DoubleBoostData.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "boosters/buffs/UICtrlDoubleBoost.h"
#include "core/time/TimeUtils.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "home/buffs/HomeBuffs.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/LevelWindowEvents.h"
#include "support/LevelWindows.h"

namespace {

using namespace level;
using boosters::DoubleBoostData;
using boosters::DoubleBoostManager;
using boosters::UICtrlDoubleBoost;
using Double = boosters::DoubleStateKind;

struct SidePanelsTest : tests::LevelWindows {
  // The clock stands at a fixed time, from which the end of the coin buff is counted.
  SidePanelsTest() { user.AppTime = core::DateTime(2026, 3, 10, 12); }
  ~SidePanelsTest() override {
    // The buffs belong to singletons and would otherwise go on into the next test.
    RunBuffs(Double::None, 0);
    DoubleBoostData::Instance().Clear();
  }
  // Sets every source of a buff at each call, on or off, so a call also ends what an earlier one
  // began; None and 0 switch all of them off. The coins are given as seconds from now.
  static void RunBuffs(Double collecting, int coins) {
    auto& buffs = boosters::BuffSystemManager::Instance();
    DoubleBoostData& boosts = DoubleBoostData::Instance();
    boosts.posterData->featureSwitch = collecting == Double::CountBased;
    boosts.remainingCount = collecting == Double::CountBased;
    events::CoinBuffData& more = events::CoinBuffData::Instance();
    more.isBuffActivated = coins > 0;
    more.finishTime = coins > 0 ? int64_t(core::TimeUtils::GetTotalSecondsFromAppTime()) + coins : 0;
    // Cleared first, so that repeated calls don't pile up time.
    buffs.ClearRepayBuff();
    buffs.AddRepayBuff(collecting == Double::TimeBased ? 60 : 0);
  }
  static void OpenCard() {
    UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
    Wait(0.6f);
  }
  // Names the first look that is on the screen, or none if there is no tag.
  static std::string Tag() {
    for (const char* look : {"BuffShort", "Buff", "SuperHard", "Hard", "OneHitWin"}) {
      if (IsShown("UICtrlLevelRepay" + std::string(look))) return look;
    }
    return "none";
  }
};

// It changes while the card stands.
TEST_F(SidePanelsTest, TheTagFollowsTheLevelAndTheBuffs) {
  struct Case {
    const char* difficulty;
    Double collecting;
    int coins;
    const char* tag;
  };
  // On a plain level one timed buff, of either kind, gives the short tag, and both together the
  // long one. A hard level with coins alone already gets the long one. Boosts that are counted and
  // not timed change nothing.
  for (const Case& c :
       {Case{"", Double::None, 0, "none"}, Case{"", Double::TimeBased, 0, "BuffShort"},
        Case{"", Double::None, 60, "BuffShort"}, Case{"", Double::TimeBased, 60, "Buff"},
        Case{"", Double::CountBased, 0, "none"}, Case{"difficulty hard\n", Double::None, 0, "Hard"},
        Case{"difficulty superhard\n", Double::None, 0, "SuperHard"},
        Case{"difficulty hard\n", Double::None, 60, "Buff"}}) {
    SCOPED_TRACE(testing::Message() << c.difficulty << int(c.collecting) << " " << c.coins);
    // The card opens without buffs and they start afterwards, so the tag has to follow while it is
    // on the screen.
    RunBuffs(Double::None, 0);
    level.SetLevel(MakeLevel(config::ParseLevel(c.difficulty + std::string(tests::kSmallLevel)), 12));
    OpenCard();
    RunBuffs(c.collecting, c.coins);
    EXPECT_EQ(Tag(), c.tag);
    Click("CloseBtn_btn");
    Wait(0.5f);
  }
}

struct CollectingForTest : boosters::IBuffSystemActivity {
  bool isOpen = false;
  bool IsValidForBuff() const override { return isOpen; }
  std::string BuffIcon() const override { return "ui_common_star"; }
};

TEST_F(SidePanelsTest, ATapOnTheTagListsWhoCollectsMore) {
  // Made and registered once and never deleted, as the manager is never told to let go of it. From
  // then on isOpen alone decides whether it takes part.
  static CollectingForTest& event = *[] {
    auto* made = new CollectingForTest;
    boosters::BuffSystemManager::Instance().Register(*made);
    return made;
  }();
  event.isOpen = true;
  level.SetLevel(MakeLevel(config::ParseLevel("difficulty hard\n" + std::string(tests::kSmallLevel)), 12));
  OpenCard();
  Click("InfoBtn");
  EXPECT_EQ(TextOf("DoubleTxt_simple"), "x3");
  // It stays registered after this test, so it has to be closed for the others.
  event.isOpen = false;
}

// The state in which boosts are offered: the feature is on, its guide is done, and none are left.
// One purchase costs 600 gems and brings 50.
struct DoubleBoostScreensTest : SidePanelsTest {
  DoubleBoostScreensTest() {
    DoubleBoostData& data = DoubleBoostData::Instance();
    data.Clear();
    data.remainingCount = 0;
    data.popData->popSkipCounter = 0;
    data.posterData->featureSwitch = true;
    data.posterData->popTime = 1;
    data.posterData->purchasePrice = 600;
    data.posterData->purchaseCount = 50;
    data.guideData->hasEverObtained = true;
    data.guideData->isGuideCompleted = true;
  }
};

TEST_F(DoubleBoostScreensTest, BoughtOnesFlyToTheirIcon) {
  user.Gems = 1500;
  OpenCard();
  Wait(1);  // none is left: more are offered
  ASSERT_TRUE(UICtrlDoubleBoost::UICtrl());
  EXPECT_TRUE(IsShown("AddMark"));
  Click("BuyBtn");
  // The gems would pay for two purchases, but the second tap must not buy again: 1500 less 600
  // leaves 900.
  Click("BuyBtn");
  EXPECT_EQ(DoubleBoostManager::Instance().RemainingCount(), 50);
  EXPECT_EQ(user.Gems, 900);
  // The manager has all 50 at once, while the figure on the icon waits for the flight to end.
  EXPECT_EQ(TextOf("CountTxt"), "0") << "they are on their way";
  Wait(1);
  EXPECT_EQ(TextOf("CountTxt"), "50");
  Wait(1);
  EXPECT_FALSE(IsShown("BuyBtn"));
  Click("SelfBtn");
  Wait(0.5f);
  EXPECT_TRUE(IsShown("ContinueBtn")) << "with some, they are explained";
}

TEST_F(DoubleBoostScreensTest, TheOfferComesByItselfOnceAndGoesWithATapOnTheIcon) {
  OpenCard();
  Wait(1);
  ASSERT_TRUE(IsShown("BuyBtn"));
  // With the offer open, a tap on the icon closes it.
  Click("SelfBtn");
  Wait(0.5f);
  EXPECT_FALSE(IsShown("BuyBtn"));
  Click("CloseBtn_btn");
  Wait(0.5f);
  OpenCard();
  Wait(1);
  // The card is open for the second time and still none are left, but the offer must not come by
  // itself again.
  EXPECT_FALSE(IsShown("BuyBtn"));
}

}  // namespace
