// Killed at any moment of his runs, a player has had each gift of the nest once, and has paid for each spin.
//
// MATCH3_KILLS=200 kills each of them that often.
#include <atomic>

#include "activities/TimeActivityControllerManager.h"
#include "app/AppStateManager.h"
#include "core/utils/Random.h"
#include "rewards/RewardManager.h"
#include "storage/TestData.h"
#include "support/KilledProcess.h"
#include "support/NestPlayer.h"
#include "support/ProbeState.h"

namespace {

using namespace events;
using core::Utils::RandomRange;
using player::User;

// Plays the nest in a process that is killed again and again, and proves by bookkeeping that
// nothing was lost or doubled. Won, Spent and Runs lie in the stored TestData, so they must
// survive a kill together with the player's own records. Each start of DISABLED_Play first logs
// Missing, the gap between tallies and records, and then plays on. EachGiftComesOnce reads that
// first line and wants zeros. The number here is the coins a fresh player has to start with for
// the sum to come out.
constexpr int kFirstCoins = 2000;

DragonNestData& Data() { return DragonNestData::Instance(); }

// What the gifts were worth, what the spins of this run have cost, and how many runs there were, as the same moment has
// kept it.
storage::StorageField<int>& Won() { return storage::TestData::Instance().testInt; }
// Counts for the current run alone, as the tokens it is compared with do; BeginRun sets it back.
storage::StorageField<int>& Spent() { return storage::TestData::Instance().otherData->id; }
storage::StorageField<int>& Runs() { return storage::TestData::Instance().otherData->tmpData->index; }

// Zero twice means that the books agree. With 300 coins won and 2200 held, 2000 + 300 - 2200
// leaves 100 missing; a gift paid twice would make the number negative.
std::string Missing() {
  const int coins = kFirstCoins + Won() - User::Instance().Gems;
  const int tokens = Data().NewUserInfo->TotalEarnedTokens - Spent() - Data().CoinNum;
  return std::to_string(coins) + " coins, " + std::to_string(tokens) + " tokens";
}

// Other rewards are passed over, since Missing compares coins. Call it right after the claim, with
// no PassStep between, or a kill could part the gift from its tally.
void Count(const rewards::RewardList& gift) {
  for (const rewards::RewardData& reward : gift) {
    if (reward.rewardId == rewards::BoostProductId::Coin) Won() += reward.rewardNum;
  }
}

// Runs lie 28 days apart, so each begins on the same weekday: run 3 is 84 days on, 30 June 2026.
// After a hundred runs the dates repeat.
void GoToRun() { User::Instance().FixAppTime(core::DateTime(2026, 4, 7, 9).AddDays(28 * (Runs() % 100))); }

// The counter goes up first, because GoToRun reads the date from it. The search for a new loop
// ends after 1000 updates, and Spent is cleared just when one was found, for otherwise the old
// tokens still count.
void BeginRun() {
  Runs() += 1;
  GoToRun();
  const int before = Data().PersonalEventLoop;
  for (int i = 0; i < 1000 && Data().PersonalEventLoop == before; ++i)
    activities::TimeActivityControllerManager::Instance().OnFixedUpdate();
  if (Data().PersonalEventLoop != before) Spent() = 0;
  for (const auto& robot : Data().PlayerDatas.List())
    M3DragonMgr::Instance().AcceptRobot(robot->basicInfo->userId);
}

// One minute of play. The first three steps are passed by chance and the last one always, so the
// gifts fall now into one step, now into several.
void PlayOn() {
  const int place = RandomRange(1, 4), tokens = RandomRange(0, 2) == 0 ? 1 : 5;
  User::Instance().FixAppTime(User::Instance().AppTime.Get().AddSeconds(60));
  Nest().SyncRealData();
  if (Nest().CanSpin(place, tokens)) {
    // Any other answer than Normal has cost no tokens and must not be tallied.
    if (Nest().Spin(place, tokens).type == DragonNestWheelBtnType::Normal) Spent() += tokens;
  }
  if (RandomRange(0, 3) == 0) tests::KilledProcess::PassStep();
  for (DragonSlotInfo& slot : Data().SlotInfos) {
    for (const int stage : slot.GetCanClaimStages()) Count(Nest().ClaimStage(slot, stage));
  }
  if (RandomRange(0, 3) == 0) tests::KilledProcess::PassStep();
  for (const DragonNestStage& stage : Nest().TakeNewStages()) Count(stage.box);
  if (RandomRange(0, 3) == 0) tests::KilledProcess::PassStep();
  Count(Nest().TakeFinalReward());
  tests::KilledProcess::PassStep();
}

TEST(DragonNestKillTest, DISABLED_Play) {
  // In an ordinary process this ends the test; the work below is for the one that is to be killed.
  if (!tests::KilledProcess::Begin()) return;
  core::ConnectServices();
  tests::LoadRewardTables();
  tests::LoadTables({"AutoPopTable", "TimeActivityControllerTable", "TimeActivityOpenConfigTable"});
  tests::LoadNestTables();
  tests::StartPlayer();
  User::Instance().MaxLevel = 60;
  // Returns to the date of the run that was cut short, before the activities start and look at the
  // clock.
  GoToRun();
  std::string states;
  tests::ProbeState::Put(app::ENState::enMain, states);
  app::AppStateManager::Instance().SwitchState(app::ENState::enMain);
  activities::TimeActivityControllerManager::Instance().Init();
  // Logged before anything is played, so it speaks of what the last kill left behind.
  tests::KilledProcess::Log(Missing());
  // There is no way out of this loop but the kill. A run that was under way goes on before a new
  // one begins.
  for (;;) {
    while (Nest().IsRunning()) PlayOn();
    BeginRun();
    tests::KilledProcess::Log(std::to_string(Runs()) + " runs, " + std::to_string(Won()) + " coins won");
  }
}

TEST(DragonNestKillTest, EachGiftComesOnce) {
  std::atomic<int> played = 0;
  tests::KilledProcess::KillAgainAndAgain({.test = "DragonNestKillTest.DISABLED_Play", .kills = 5},
                                          [&](int, const auto& lines) {
                                            EXPECT_EQ(lines[0], "0 coins, 0 tokens");
                                            // A second line is written by the end of BeginRun, so
                                            // more than one line means that this life got as far
                                            // as a new run.
                                            played += lines.size() > 1;
                                          });
  EXPECT_GT(played, 4) << "hardly anything was played";
}

}  // namespace
