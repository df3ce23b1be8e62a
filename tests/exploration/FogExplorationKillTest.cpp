// Killed at any moment on the land, a player has all that was opened, and has paid for it once.
//
// MATCH3_KILLS=200 kills each of them that often.
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "rewards/RewardManager.h"
#include "storage/TestData.h"
#include "support/KilledProcess.h"
#include "support/LandVisitor.h"
#include "support/Player.h"

namespace {

using namespace exploration;
using player::User;

// The coins have to be those with which a new player starts, or the first report is already off;
// the energy is given by BeginLand itself.
constexpr int kFirstCoins = 2000, kFirstEnergy = 50;

FogExplorationActivityData& Kept() { return FogExplorationActivityData::Instance(); }
// A saved field borrowed for the sum of all finished lands, since a plain variable would be gone
// after a kill.
storage::StorageField<int>& CoinsOfEarlierLands() { return storage::TestData::Instance().testInt; }

// Works out what the land should have paid from what is recorded as opened: coins lying at opened
// things, and the boxes of each chapter before the current one.
int CoinsOfLand() {
  int coins = 0;
  for (const int id : Kept().CurMapUnlockItemId) {
    const LandGift gift = Event().Land().Find(id)->Gift();
    if (gift.isCoin) coins += gift.count;
  }
  for (int chapter = 1; chapter < Kept().CurChapter; ++chapter) {
    for (const auto& reward :
         rewards::RewardManager::Instance().GetRewardBundle(Event().GetChapterRewardId(chapter))) {
      if (reward.IsCoin()) coins += reward.rewardNum;
    }
  }
  return coins;
}

// Expected less actual, so a positive number is something lost and a negative one something paid
// twice.
std::string Missing() {
  const FogExplorationAnalysisData& sums = Kept().AnalysisData;
  return engine::Format(
      "{} coins, {} energy", kFirstCoins + CoinsOfEarlierLands() + CoinsOfLand() - User::Instance().Gems,
      kFirstEnergy + sums.AllEarnEnergy - sums.AllConsumeEnergy - Event().GetCurEnergyCount());
}

void BeginLand() {
  // This has to come first, as the sum is read from the very records that the new land clears.
  CoinsOfEarlierLands() += CoinsOfLand();
  Kept().BeginLand(1);
  Kept().EnergyCount = kFirstEnergy;
  // The sums begin anew together with the energy, or the balance in Missing would still hold the
  // last land's.
  Kept().AnalysisData->AllConsumeEnergy = Kept().AnalysisData->AllEarnEnergy = 0;
}

// Runs only in the process that is to be killed; in any other, Begin returns false and nothing
// happens.
TEST(FogExplorationKillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  tests::LoadRewardTables();
  tests::StartPlayer();
  tests::UseSmallLand();
  // Only the very first start finds no land; later ones go on with what the kill left behind.
  if (Kept().CurMapId == 0) BeginLand();
  // Reported before any further step, so the first line shows the state in which the kill left the
  // player.
  tests::KilledProcess::Log(Missing());
  tests::LandVisitor visitor(
      [](size_t choices) { return size_t(core::Utils::RandomRange(0, int(choices))); });
  // Has no end of its own: only the kill stops it.
  for (int lands = 1;; ++lands) {
    while (visitor.Step()) tests::KilledProcess::PassStep();
    BeginLand();
    tests::KilledProcess::Log(engine::Format("{} lands", lands));
  }
}

TEST(FogExplorationKillTest, NothingIsLostOrPaidTwice) {
  tests::KilledProcess::KillAgainAndAgain(
      {.test = "FogExplorationKillTest.DISABLED_Play",
       .count = 2,
       .kills = 5,
       .shortest = 0.1,
       .longest = 0.8},
      [](int, const auto& lines) { EXPECT_EQ(lines[0], "0 coins, 0 energy"); });
}

}  // namespace
