// The golden wheel: each prize once, paid with the turn; the last one leads on.
#include "events/turntable/TurntableGiftWindows.h"
#include "rewards/ui/RewardWindows.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;

// Starts with one free turn on a wheel that has just been reset, so that the first spin can be
// told from the paid ones.
struct TurntableGiftTest : tests::TimedEvents {
  TurntableGiftManager& wheel = TurntableGiftManager::Instance();
  TurntableGiftData& data = TurntableGiftData::Instance();
  TurntableGiftTest() : TimedEvents({"TurntableGiftTable"}) {
    data.FreeSpanCount = 1;
    data.Reset(false);
  }
};

TEST_F(TurntableGiftTest, TurnsBringEachPrizeOnceUntilTheNextWheel) {
  const auto free = wheel.Spin();
  ASSERT_TRUE(free);
  EXPECT_EQ(free->slot, 1);
  EXPECT_FALSE(wheel.Spin()) << "without a turn";
  // Seven prizes are left after slot 1, so eight turns are enough, and the loop ends with isLast.
  data.PurchaseSpanCount = 8;
  std::vector<int> won{1};
  for (bool isOver = false; !isOver;) {
    int sum = 0;
    for (const auto& [slot, weight] : data.CurrentSlotWeight.Dict()) sum += weight;
    // The weights of the remaining slots must make up the full 10000 before each spin, also after
    // a won slot has dropped out.
    EXPECT_EQ(sum, 10000);
    const auto spin = wheel.Spin();
    ASSERT_TRUE(spin);
    EXPECT_EQ(std::ranges::count(won, spin->slot), 0);
    won.push_back(spin->slot);
    isOver = spin->isLast;
  }
  EXPECT_EQ(won.back(), 8);
  EXPECT_EQ(data.CurShopIdGroupIndex, 1);
  // The last prize moves on to the next wheel, which starts without won slots.
  EXPECT_EQ(data.GetSlots.Count(), 0);
  EXPECT_EQ(data.GetCurShopId(), 4604);
}

TEST_F(TurntableGiftTest, AClosedPageKeepsWhatItsWheelHasWon) {
  const int coins = user().Gems;
  auto* page = UICtrlTurntableGift::OpenUI();
  ASSERT_TRUE(page);
  Wait(1);
  Click("SpanBtn");
  Wait(1);
  EXPECT_EQ(user().Gems, coins) << "it turns";
  // The prize is settled but not yet paid out. Destroying the page in mid-turn has to pay it at
  // once.
  page->Destroy();
  EXPECT_EQ(user().Gems, coins + 100);
}

}  // namespace
