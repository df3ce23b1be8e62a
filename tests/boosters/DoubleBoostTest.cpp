// What events collect is doubled: for some time, or in levels that spend a double boost.
#include "activities/ActivityManagerBase.h"
#include "boosters/buffs/BuffManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/DoubleBoostData.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "rewards/BackpackManager.h"
#include "support/BoardGame.h"
#include "support/Player.h"

namespace tests {
namespace {

using namespace boosters;

// Tests the doubling of what events collect, which comes in two kinds: a time that runs in
// BuffSystemManager, and a count in DoubleBoostManager of which each new level spends one. The
// fixture supplies the remote topic itself; its isOn decides which kind is left after BeginRound
// has announced an event. The last test is about BuffManager, which doubles what single obstacles
// count.
struct DoubleBoostTest : Player {
  struct Topics : config::RemoteTopics {
    engine::Json topic = engine::Json::Parse(R"({"switch": true, "boost_package": "600|7"})");
    const engine::Json* GetTopic(std::string_view name) override {
      return name == "fgbicq-g8j6uafy6" && isOn ? &topic : nullptr;
    }
    bool isOn = true;
  } topics;
  DoubleBoostTest() {
    config::RemoteTopics::SetCurrent(&topics);
    LoadRewardTables();
    LoadTables({"BuffTable"});
    // The data is a singleton, so what an earlier test left in it has to go.
    DoubleBoostData::Instance().Clear();
    boosts();  // listens
  }
  // The topics are a member of this fixture; the global pointer to them must be cleared before
  // they are destroyed.
  ~DoubleBoostTest() override { config::RemoteTopics::SetCurrent(nullptr); }
  static BuffSystemManager& buffs() { return BuffSystemManager::Instance(); }
  static DoubleBoostManager& boosts() { return DoubleBoostManager::Instance(); }
  static void BeginRound() { core::EventDispatcher::Notify(activities::event::OnActivityOpened, 7); }
  static double Minutes() { return buffs().GetRepayBuffRemainSeconds() / 60; }
};

// The least an activity needs to have its collecting doubled.
struct Event : IBuffSystemActivity {
  bool IsValidForBuff() const override { return true; }
};

TEST_F(DoubleBoostTest, OneIsSpentWithEachLevel) {
  user().PurchaseMode = 1;
  user().UserStrategyAdPurchaseOpenDay = 1;
  user().Gems = 1000;
  BeginRound();
  // The package reads 600|7: of 1000 gems 600 go and 7 boosts come, and the 400 left are too few
  // for another.
  EXPECT_TRUE(boosts().TryPurchase("icon"));
  EXPECT_FALSE(boosts().TryPurchase("icon")) << "too few coins are left";
  EXPECT_EQ(user().Gems, 400);
  EXPECT_EQ(boosts().RemainingCount(), 7);

  BoardGame game(PlainLevel("g b r y g\nr r g r b\n"));
  buffs().OnEntryLevel();
  EXPECT_EQ(boosts().RemainingCount(), 6);
  EXPECT_EQ(BuffSystemManager::GetFinalCollectCount(Event(), 5).count, 10);
  buffs().OnEntryLevel();  // the level goes on after a new start of the program
  EXPECT_EQ(boosts().RemainingCount(), 6);
  // Marks the level as over. Without it the next entry would count as the same level going on, and
  // nothing would be spent.
  boosts().ResetLevelConsumeState();
  buffs().OnEntryLevel();
  EXPECT_EQ(boosts().RemainingCount(), 5);
}

// Whenever an event that gives them begins, what is left of the other kind is exchanged.
TEST_F(DoubleBoostTest, EachKindTurnsIntoTheOther) {
  user().PurchaseMode = 1;
  user().UserStrategyAdPurchaseOpenDay = 1;
  buffs().AddRepayBuff(2000);
  EXPECT_EQ(buffs().GetDoubleStateNow(), DoubleStateKind::TimeBased);
  BeginRound();
  EXPECT_EQ(Minutes(), 0);
  EXPECT_EQ(boosts().RemainingCount(), 10);
  EXPECT_EQ(buffs().GetDoubleStateNow(), DoubleStateKind::CountBased);
  topics.isOn = false;
  BeginRound();
  EXPECT_EQ(boosts().RemainingCount(), 0);
  // The ten boosts came back as 15 minutes, that is 900 seconds or 90 for each.
  EXPECT_EQ(Minutes(), 15);
  Restart();
  EXPECT_EQ(Minutes(), 15);
}

TEST_F(DoubleBoostTest, ABuffCountsAnObstacleTwice) {
  constexpr int kCookies = 2, kLocks = 14;
  BuffManager& manager = BuffManager::Instance();
  EXPECT_EQ(manager.GetAddCollectByBuff(kCookies, 1), 1);
  manager.AddBuff(1);
  manager.AddBuff(1);  // lasts longer
  manager.CheckBuffState();
  // The second AddBuff prolongs the first instead of adding an entry, so the factor stays at two.
  EXPECT_EQ(user().Buffs.All().size(), 1u);
  EXPECT_EQ(manager.GetAddCollectByBuff(kCookies, 1), 2);
  // The buff belongs to certain obstacles; the others count once as before.
  EXPECT_EQ(manager.GetAddCollectByBuff(kLocks, 1), 1);
}

}  // namespace
}  // namespace tests
