// The pack before a super hard level: once a level and day, not for who has it, and passed over when it's too often.
#include "config/ContentSource.h"
#include "engine/content/Content.h"
#include "events/hardlevelgift/HardLevelGiftManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "support/Content.h"
#include "support/Purchases.h"
#include "support/ReportsOf.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"

namespace {

using namespace events;
using enum HardLevelGiftManager::OpenType;

// Offers the pack before and after levels and checks when it comes and when it stays away. The
// settings in topics and the level files are in place before Begin() starts the events.
// ComesBeforePlaying asks as the level button does, and GoTo with OnLevelEnds stands for a try
// that was played. What was shown or bought is remembered by the manager's data, so the order of
// the calls within a test matters.
struct HardLevelGiftTest : tests::TimedEvents, tests::Purchases {
  // open_policy is JSON within a string, hence the escaped quotes. It opens the pack from level 60
  // on.
  tests::Topics topics{R"({"poster-9xps72no2": {"superhard_level_offer_switch": true, "pop_up_rate": 1,
                           "open_policy": "{\"open_level\": 60}"}})"};
  HardLevelGiftManager& gift = HardLevelGiftManager::Instance();
  HardLevelGiftData& data = HardLevelGiftData::Instance();
  HardLevelGiftTest() : TimedEvents({"HardLevelGiftTable"}) {
    for (const char* level : {"60", "61", "75", "90"}) {
      const std::string source = std::string("levels/0000") + level + ".txt";
      const config::PackedFile file = config::EncodeContent(source, tests::ReadContent(source));
      engine::Content::AddBuiltIn(file.name, file.bytes);
    }
    user().MaxLevel = 60;
    Begin();
    Answer("paid");
  }
  // Closes the pack again if it came, since the level is opened by leaving it: levelsOpened grows
  // then.
  bool ComesBeforePlaying(int level) {
    user().MaxLevel = level;
    const bool comes = gift.TryPopGift(ClickLevelBtn, [this] { ++levelsOpened; });
    if (comes) {
      TimedEvents::Wait(1);
      Click("CloseBtn");
      TimedEvents::Wait(1);
    }
    return comes;
  }
  int levelsOpened = 0;
};

TEST_F(HardLevelGiftTest, ComesOnceADayBeforeASuperHardLevelWhichThenOpens) {
  EXPECT_FALSE(ComesBeforePlaying(61));
  EXPECT_TRUE(ComesBeforePlaying(60));
  EXPECT_EQ(levelsOpened, 1);
  EXPECT_FALSE(ComesBeforePlaying(60));
  core::EventDispatcher::Notify(player::event::OnNewDay);
  EXPECT_TRUE(ComesBeforePlaying(60));
  EXPECT_FALSE(ComesBeforePlaying(75)) << "one is passed over after each";
  EXPECT_TRUE(ComesBeforePlaying(90));
}

TEST_F(HardLevelGiftTest, ComesAfterATryWithMoreMovesUnlessItIsBought) {
  GoTo(app::ENState::enGamePlay);
  gift.OnLevelEnds(LevelEnd::Failed);
  EXPECT_EQ(data.LastPopLevel, 0) << "without more moves";
  // The same loss counts once more moves were had in the try. The pack then shows back at home.
  core::EventDispatcher::Notify(level::event::OnGettedAddFiveRevard, 5, true);
  gift.OnLevelEnds(LevelEnd::Failed);
  GoTo(app::ENState::enMain);
  TimedEvents::Wait(2);
  const int coins = user().Gems;
  Click("PurchaseBtn");
  TimedEvents::Wait(2);
  Land();
  EXPECT_GT(user().Gems, coins);
  // A new day lifts the daily limit, so it is the purchase that keeps the pack away.
  core::EventDispatcher::Notify(player::event::OnNewDay);
  EXPECT_FALSE(ComesBeforePlaying(60));
}

TEST_F(HardLevelGiftTest, WhoWantsToPlayAndBuysItHasTappedNoIcon) {
  // Must stand before the tap, to hear its report.
  const tests::ReportsOf taps("Shop_Click_Goods");
  ASSERT_TRUE(gift.TryPopGift(ClickLevelBtn));
  TimedEvents::Wait(1);
  Click("PurchaseBtn");
  ASSERT_EQ(taps.told.size(), 1u);
  EXPECT_EQ(taps.told[0].at("purchase_from"), "show_click");
}

}  // namespace
