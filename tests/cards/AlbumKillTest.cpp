// Killed at any moment between pack, card, book, round and wild card: each prize is the player's once, and no card is
// lost.
#include <gmock/gmock.h>

#include <atomic>

#include "activities/TimeActivityControllerManager.h"
#include "cards/CollectCardsMgr.h"
#include "cards/WildCards.h"
#include "core/Answers.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardManager.h"
#include "rewards/RewardReplaceData.h"
#include "support/KilledProcess.h"
#include "support/Player.h"

namespace {

using namespace cards;
using config::GameTable::CollectCardBookTableAsset;
using player::User;
using rewards::RewardManager;

// Checks that card rewards come through a process that is killed again and again. The disabled
// test is what the killed process runs: it goes on from the stored data, earns and opens packs
// without end, and logs how far what the player has differs from what that data says was given.
// The other test starts and kills it, and wants zeros in every logged line.
constexpr int kFirstCoins = 2000;

// How many cards of this round were chosen, as the same moment has kept it.
storage::StorageField<int>& Chosen() { return rewards::RewardReplaceData::Instance().WaterRaceRewardCount; }

// IsCoin counts as 0 or 1 here, so rewards of other kinds add nothing.
int CoinsIn(int bundle) {
  int coins = 0;
  for (const auto& reward : RewardManager::Instance().GetRewardBundle(bundle))
    coins += reward.IsCoin() * reward.rewardNum;
  return coins;
}

// What the books and rounds so far have given, but isn't there; and cards.
std::string Missing() {
  const CollectCardsData& data = CollectCardsData::Instance();
  constexpr int kFirstBook = 390001, kFirstRound = 390101;
  int coins = kFirstCoins, copies = 0;
  for (int round = 1; round <= data.Round(); ++round) {
    // A finished round has paid its own prize. From the third on the bundle stays the same: round
    // 5 reads 390101 + 3 - 1 = 390103.
    if (round < data.Round()) coins += CoinsIn(kFirstRound + std::min(round, 3) - 1);
    for (const auto& book : CollectCardBookTableAsset.Rows()) {
      // In a finished round every book it offered counts as given; in the current one, only those
      // listed as collected.
      const bool isGiven = round < data.Round() ? CollectCardConfigExtend::IsAvailableInRound(book, round)
                                                : data.alreadyCollectBook.Contains(book.ID);
      if (isGiven) coins += CoinsIn(kFirstBook + book.ID - 1);
    }
  }
  for (const CardDataModel& card : data.cardList) copies += card.cardNum;
  // Coins that are parked for later are the player's already, and without them a kill before they
  // are handed over would look like a loss.
  const int parked = rewards::DelayRewardManager::Instance().PendingCount(rewards::ItemType::Coin);
  // Each number is what is there less what should be: below 0 something was lost, above 0 it was
  // given twice. Chosen cards are taken off separately, and the rest must come to three for each
  // opened pack.
  return std::to_string(User::Instance().Gems + parked - coins) + " coins, " +
         std::to_string(copies - data.totalGetCardNum - Chosen()) + " cards, " +
         std::to_string(data.totalGetCardNum - 3 * data.usePackNumer) + " of packs";
}

void Play(int number) {
  constexpr int kPack = 281, kWildCard = 293;
  const int round = CollectCardsData::Instance().curLoopNum;
  // One to three packs, in turn.
  RewardManager::Instance().SendReward(rewards::RewardList{{kPack, 1 + number % 3}}, "test");
  if (number % 20 == 0) {
    RewardManager::Instance().SendReward(rewards::RewardList{{kWildCard, 1}}, "test",
                                         {.deferWildCards = true});
    // Tries the ids from the top down until one is accepted, then counts it at once, so that the
    // choice and the count are kept together.
    for (int id = 144; id > 0; --id) {
      if (WildCardRewardFlow::Choose(id)) {
        Chosen() += 1;
        break;
      }
    }
  }
  CollectCardsMgr::Instance().OpenAllPack();
  // The count is for one round, so it starts again when the packs have completed the album and the
  // round has moved on.
  if (CollectCardsData::Instance().curLoopNum != round) Chosen() = 0;
}

TEST(AlbumKillTest, DISABLED_Play) {
  // Lets an ordinary run that includes disabled tests leave here; the loop below has no end.
  if (!tests::KilledProcess::Begin()) return;
  core::ConnectServices();
  tests::LoadRewardTables();
  tests::LoadTables({"TimeActivityControllerTable", "TimeActivityOpenConfigTable", "TimeActivityExtendTable",
                     "GlobalConfigTable", "CollectCardTable", "CollectCardBookTable", "CollectCardPackTable",
                     "CollectCardStarWeightTable", "CollectCardGuaranteedTable",
                     "CollectCardDiamondRuleTable", "CollectCardWildCardRuleTable", "RewardReplaceTable"});
  tests::StartPlayer();
  User::Instance().MaxLevel = 20;  // packs are never bigger
  activities::TimeActivityControllerManager::Instance().Init();
  for (int i = 0; i < 200; ++i) activities::TimeActivityControllerManager::Instance().OnFixedUpdate();
  CollectCardsData& data = CollectCardsData::Instance();
  data.IsAlertFirstOpen = true;
  data.pendingCollectCardsRoundStart = 0;
  // Logged before anything new is earned, so this line shows what the last kill left behind.
  tests::KilledProcess::Log(Missing());
  for (int i = 1;; ++i) {
    Play(i);
    tests::KilledProcess::PassStep();
    if (i % 100 == 0) tests::KilledProcess::Log(Missing());
  }
}

TEST(AlbumKillTest, NothingIsLostOrPaidTwice) {
  std::atomic<size_t> played = 0;  // each line but the first stands for a hundred packs and more
  // A busy machine takes its time.
  for (double patience = 1; played <= 32 && patience < 100; patience *= 2) {
    tests::KilledProcess::KillAgainAndAgain(
        {.test = "AlbumKillTest.DISABLED_Play", .shortest = 0.3 * patience, .longest = 2 * patience},
        [&](int, const auto& lines) {
          played += lines.size();
          EXPECT_THAT(lines, testing::Each("0 coins, 0 cards, 0 of packs"));
        });
  }
  // Each also holds for no lines at all, so without this check a process that never got to log
  // anything would pass.
  EXPECT_GT(played, 32u);
}

}  // namespace
