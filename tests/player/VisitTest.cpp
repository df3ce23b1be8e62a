// A player with two phones: how long he was away, and whose counts of the day hold.
#include "player/Visit.h"

#include <gtest/gtest.h>

#include "exploration/FogExplorationActivityManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "support/Phones.h"

namespace {

using core::DateTime;
using player::Visit;

struct VisitTest : testing::Test, tests::Phones {
  const std::string phone = engine::Files::PersistentFolder(), tablet = NewPhone(), older = NewPhone();

  // Made anew at each call; the destructor can remove the listener because the same method and
  // object give an equal one.
  static auto OnTaken() { return engine::On<&Visit::OnRecordsTaken>(&Visit::Instance()); }

  VisitTest() {
    exploration::FogExplorationActivityManager::Instance();
    core::EventDispatcher::AddListener(level::event::OnApplyDataEnd, OnTaken());
  }
  ~VisitTest() override { core::EventDispatcher::RemoveListener(level::event::OnApplyDataEnd, OnTaken()); }

  static exploration::FogExplorationCoinBuyEnergyData& Energy() {
    return *exploration::FogExplorationActivityData::Instance().CoinBuyEnergyData;
  }
  // Has no value until it is settled when the player's last visit ended.
  static bool IsKnown() { return Visit::Instance().EndOfLast().has_value(); }
  // One whole visit on one phone, from login to upload. The count is added to what the phone has
  // after signing in, and stored before the upload, so that the cloud gets it.
  void Play(const std::string& folder, int level, int energyBought) {
    TakePhone(folder);
    Visit::Instance().OnLogin();
    ASSERT_TRUE(SignsIn());
    PlayUpTo(level, level * 10);
    Energy().DailyCoinBuyEnergyCount += energyBought;
    user().StoreAll();
    user().IsOnEnterGame = false;  // he has left
    ASSERT_TRUE(Uploads());
  }
};

// Two phones play on day 0 and buy once each, the third plays on day 5 and buys three times. The
// tablet, taken up on day 5, must show those 3 and no day away. The older one comes on day 6: a
// new day with 0 bought and one day away, not the six it lay idle.
TEST_F(VisitTest, TheDayIsThatOfThePlayerNotOfThePhone) {
  const DateTime begin = DateTime::UtcNow();
  for (const std::string& each : {tablet, older}) Play(each, 20, 1);
  {
    core::StoppedClock later{begin.AddDays(5)};
    Play(phone, 30, 3);
  }
  const struct {
    std::string phone;
    int day, bought, away;
  } cases[] = {{tablet, 5, 3, 0}, {older, 6, 0, 1}};
  for (const auto& each : cases) {
    core::StoppedClock later{begin.AddDays(each.day)};
    TakePhone(each.phone);
    Visit::Instance().OnLogin();
    EXPECT_FALSE(IsKnown()) << "the cloud is asked first";
    ASSERT_TRUE(Comes(&IsKnown));
    EXPECT_EQ(Energy().DailyCoinBuyEnergyCount, each.bought) << "day " << each.day;
    EXPECT_EQ(Visit::Instance().DaysAway(), each.away) << "day " << each.day;
  }
}

TEST_F(VisitTest, WhoCantReachTheCloudWasAwayAsLongAsHisPhone) {
  const DateTime begin = DateTime::UtcNow();
  Play(phone, 20, 0);
  core::StoppedClock later{begin.AddDays(5)};
  TakePhone(phone);
  // The cloud stays silent for a hundred requests, so only the phone's own record of its last
  // visit is left, five days old.
  server.Next("/qn/user", "silent", {{"times", 100}});
  Visit::Instance().OnLogin();
  ASSERT_TRUE(Comes(&IsKnown));
  EXPECT_EQ(Visit::Instance().DaysAway(), 5);
}

}  // namespace
