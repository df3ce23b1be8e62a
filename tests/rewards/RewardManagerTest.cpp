/*
 * Checks what the player owns after a grant, whether it is credited at once or parked until it
 * lands. SendReward turns a reward into entries, Land credits the parked ones, and Restart credits
 * what was still waiting. One test runs a thousand random grants against a second, simpler
 * reckoning; the others take single rules, such as replaced items, an unreadable box and a mark
 * that fails. Catalogue and tables are global, and some tests load their own before they grant
 * anything.
 */
#include "rewards/RewardManager.h"

#include "activities/GivePrize.h"
#include "config/TableFormat.h"
#include "core/GameServices.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Random.h"
#include "engine/base/Log.h"
#include "player/UserAvatarData.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/RewardTables.h"
#include "support/Player.h"
#include "support/Server.h"

namespace {

using namespace rewards;
using core::Utils::RandomRange;

constexpr char kGiftWay[] = "test";

struct RewardManagerTest : tests::Player {
  static RewardManager& Rewards() { return RewardManager::Instance(); }
  static BackpackManager& Backpack() { return BackpackManager::Instance(); }
  static DelayRewardManager& Parked() { return DelayRewardManager::Instance(); }
};

TEST_F(RewardManagerTest, ADateThatIsAheadTakesNoBoosters) {
  const tests::SilentServer server;
  // Makes the game's time the player's AppTime, so that UpdateAppTime and FixAppTime below decide
  // what the backpack sees. It lives on the stack and must be unset in its destructor, or the
  // global pointer would outlast it.
  struct PlayersClock : core::WithoutGame {
    PlayersClock() { SetCurrent(this); }
    ~PlayersClock() override { SetCurrent(nullptr); }
    core::DateTime AppTime() override { return player::User::Instance().AppTime; }
  } clock;
  constexpr int kColourBombs = 12;
  const core::DateTime today = user().AppTime;
  Rewards().SendRewardByNum(kColourBombs, 4, kGiftWay);
  {
    const core::StoppedClock ahead{today.AddDays(3)};
    user().UpdateAppTime();
    // Init meets the boosters with a date three days ahead. If it dropped them as run out, setting
    // the date right and calling Init again couldn't bring them back.
    Backpack().Init();
  }
  user().FixAppTime(today);
  Backpack().Init();
  EXPECT_GT(Backpack().GetBackpackItemCount(kColourBombs), 0);
}

// What the player must have of each item, worked out from the catalogue alone.
struct Expected {
  // Coins and builds begin with what the player already has; unlimitedLives counts minutes from
  // zero.
  int coins, builds, unlimitedLives = 0;
  std::map<std::pair<int, int>, std::pair<int, int>> rows;  // by type and limit: count and minutes
  std::set<int> nameStyles;

  void Add(const RewardData& reward) {
    using enum ItemType;
    const BoostProductTableData* product = reward.GetBoostData();
    const std::set<ItemType> countedElsewhere = {
        DoubleRepayBuff, DoubleBoostToken, WildCard,        FogExplorationEnergy, GemDashGem,
        DragonNestCoin,  JackpotFrenzyX2,  JackpotFrenzyX4, JackpotFrenzyX8,      Buff};
    // An id that isn't in the catalogue must change nothing. The types listed are left out of the
    // reckoning, so this test says nothing about them.
    if (!product || countedElsewhere.contains(product->ItemType)) return;
    const int minutes = reward.rewardNum * product->ExtParam;
    if (product->ItemType == ItemType::Coin) {
      coins += reward.rewardNum;
    } else if (product->ItemType == ItemType::Diamond || product->ItemType == ItemType::Star) {
      builds += reward.rewardNum;
    } else if (product->ItemType == ItemType::UnlimitedLives) {
      unlimitedLives += minutes;
    } else if (product->ItemType == ItemType::NameStyle) {
      nameStyles.insert(product->IconId);
    } else {
      // A pre-level booster with limit 1 keeps its row, and so does whatever has limit 0. The rest
      // is swapped for its TransitionBoostID in the same number and goes through Add again, so the
      // catalogue must not lead in a circle.
      const bool isLocked = !boosters::IsPreLevelBooster(product->ItemType) || product->LimitCondition != 1;
      if (isLocked && product->LimitCondition != 0)
        return Add({product->TransitionBoostID, reward.rewardNum});
      auto& [count, sum] = rows[{int(product->ItemType), product->LimitCondition}];
      // For an unlimited kind the time adds up and the count stays 1: three pieces with an
      // ExtParam of 15 make count 1 and 45 minutes. A normal kind adds up its count and gets no
      // minutes.
      count = product->LimitCondition == db::enUnlimited ? 1 : count + reward.rewardNum;
      sum += product->LimitCondition == db::enNormal ? 0 : minutes;
    }
  }
};

TEST_F(RewardManagerTest, WhatIsGivenIsWhatThePlayerHas) {
  // The fixed seed gives the same series in each run, so a failure can be repeated.
  core::Utils::SeedRandom(7);
  const auto& catalogue = config::GameTable::BoostProductTableAsset.Rows();
  Expected expected{user().Gems, user().MiniBuildCurrencyCount};
  RewardList flying;
  // Deadlines are reckoned from this moment and compared to the second, so it has to be read
  // before the first grant.
  const int start = core::TimeUtils::GetTotalSecondsFromAppTime();
  for (int i = 0; i < 1000; ++i) {
    // About one in ten has the unknown id 4711. The upper bound of RandomRange is left out, as its
    // use for the index shows, so the numbers are 1 to 3.
    const bool isKnown = RandomRange(0, 10) > 0;
    const RewardData reward{isKnown ? catalogue[size_t(RandomRange(0, int(catalogue.size())))].ID : 4711,
                            RandomRange(1, 4)};
    const bool isParked = RandomRange(0, 2) == 1;
    const RewardList given = Rewards().SendReward(reward, kGiftWay, {.delay = isParked});
    // Also takes in rewards that were credited at once, and is never emptied. Land therefore gets
    // entries that no longer wait, and must pay nothing for them.
    flying.insert(flying.end(), given.begin(), given.end());
    expected.Add(reward);
    if (RandomRange(0, 5) == 0) {
      core::Utils::ShuffleList(flying);
      Parked().Land(flying);  // what has landed before, too
    }
    // True for i = 249, 499, 749 and 999. The last restart follows the last grant, which is why
    // the box must be empty below.
    if (i % 250 == 249) Restart();  // what still flew is credited
  }
  EXPECT_TRUE(Parked().Box().empty());
  EXPECT_EQ(user().Gems, expected.coins);
  EXPECT_EQ(user().MiniBuildCurrencyCount, expected.builds);
  EXPECT_EQ(LifeManager::Instance().UnlimitedSeconds(), expected.unlimitedLives * 60);
  std::set<int> nameStyles;
  for (int style : player::UserAvatarData::Instance().nameStyleList) nameStyles.insert(style);
  EXPECT_EQ(nameStyles, expected.nameStyles);
  for (const auto& [kind, row] : expected.rows) {
    const auto* item =
        Backpack().GetByItemTypeAndLimitCondition(ItemType(kind.first), db::LimitCondition(kind.second));
    ASSERT_TRUE(item);
    EXPECT_EQ(item->count, row.first) << kind.first << " " << kind.second;
    // A row without minutes has no deadline, and that is kept as 0.
    EXPECT_EQ(item->deadlineTime, row.second ? start + row.second * 60 : 0) << kind.first;
  }
}

TEST_F(RewardManagerTest, ParkedRewardsAreCreditedAsTheyLand) {
  const int coins = user().Gems;
  config::LoadTable(config::GameTable::RewardTableAsset,
                    config::EncodeTable<RewardTable>(engine::Json::Parse(
                        R"([{"ID": 1, "RewardDatasGroup": [[{"rewardId": 11, "rewardNum": 100},
                                                            {"rewardId": 5, "rewardNum": 2}]]}])")));
  // The 1 is the ID of the table row above, not an item: its group brings 100 coins and 2 hammers.
  const RewardList given = Rewards().SendReward(1, kGiftWay, {.delay = true});
  EXPECT_EQ(user().Gems, coins);
  EXPECT_EQ(Parked().PendingCount(ItemType::Coin), 100);
  // Lands the coins alone. The hammers stay in the stored box, and the restart credits them and
  // empties it.
  Parked().Land({given.front()});
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_EQ(Backpack().GetBackpackItemCount(BoostProductId::HammerMallet), 0);
  Restart();
  EXPECT_EQ(Backpack().GetBackpackItemCount(BoostProductId::HammerMallet), 2);
  EXPECT_TRUE(user().UserDelayRewardFormatStr->empty());
}

// No counter climbs for them.
TEST_F(RewardManagerTest, LooksAreHisAtOnceAndSeenWithTheRest) {
  constexpr int kBadge = 20001;
  const RewardList given =
      Rewards().SendReward(RewardList{{kBadge, 1}, {BoostProductId::Coin, 50}}, kGiftWay, {.delay = true});
  EXPECT_TRUE(player::UserAvatarData::Instance().badgeList.Contains(kBadge));
  // The badge is owned already, so the coins alone are in the box. WaitingFrom still names both,
  // so that a window can show them together.
  EXPECT_EQ(Parked().Box().size(), 1u);
  EXPECT_EQ(Parked().WaitingFrom(kGiftWay, given).size(), 2u);
}

TEST_F(RewardManagerTest, ABoxThatCannotBeReadIsSetAside) {
  engine::LogCapture log;
  // The JSON breaks off in the middle. Its text has to be kept under a key of its own, since the
  // next parked reward writes a new box over the old one.
  user().UserDelayRewardFormatStr = R"([{"BoosterID":)";
  Restart();
  Rewards().SendRewardByNum(BoostProductId::Coin, 5, kGiftWay, {.delay = true});
  EXPECT_TRUE(log.Has("DelayBox ParseError"));
  EXPECT_EQ(engine::Preferences::GetString("s_UserDelayRewardFormatStr_unreadable"), R"([{"BoosterID":)");
  EXPECT_EQ(Parked().Box().size(), 1u);
}

TEST_F(RewardManagerTest, ItemsOfAnEventThatIsOffAreReplaced) {
  boosters::BoostProductTable catalogue;
  catalogue.Add({.ID = 11, .ItemType = ItemType::Coin});
  catalogue.Add({.ID = 50, .ItemType = ItemType::CollectPack});
  catalogue.Add({.ID = 51, .ItemType = ItemType::CollectPack});
  catalogue.Add({.ID = 60, .ItemType = ItemType::WildCard});
  config::GameTable::BoostProductTableAsset = std::move(catalogue);
  RewardReplaceTable replaced;
  replaced.Add({50, 39, {11, 200}});
  replaced.Add({60, 39, {11, 50}});
  config::GameTable::RewardReplaceTableAsset = std::move(replaced);

  const RewardList bundle{{50, 3}, {51, 1}, {60, 3}, {11, 7}};
  // The packs bring 200 in all, not 200 for each, and 51, which has no row of its own, adds
  // nothing to that. The three wild cards bring 50 each, 150 together, and the 7 coins stay. The
  // result is one entry of 357.
  EXPECT_EQ(RewardCheckManager::CheckReward(bundle), (RewardList{{11, 200 + 150 + 7}}));
}

// It is due again after that, so what was paid would be paid once more.
TEST_F(RewardManagerTest, WhatCantBeMarkedIsntPaid) {
  int marks = 0;
  // Fails the first time and works from then on. The counter is held by reference, so the copy in
  // the prize and this one count together.
  const auto mark = [&marks] {
    if (++marks == 1) throw std::runtime_error("the event isn't ready");
  };
  const activities::EventPrize prize{.rewards = {{BoostProductId::Coin, 50}}, .onGiven = mark};
  // The mark runs before anything is parked, so its exception leaves no coins behind. The second
  // try marks and then parks the 50.
  EXPECT_THROW(activities::Give(prize), std::runtime_error);
  EXPECT_EQ(Parked().PendingCount(ItemType::Coin), 0);
  activities::Give(prize);
  EXPECT_EQ(Parked().PendingCount(ItemType::Coin), 50);
  Rewards().SendReward(RewardList{}, kGiftWay, {.mark = mark});
  EXPECT_EQ(marks, 2) << "with nothing in it, it stays due";
}

}  // namespace
