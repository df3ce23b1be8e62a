/*
 * Gives out the coins and diamonds of a won level in parts and lists them in m_given until home
 * takes the list. OnWin sends what is sure, and OnBonusCounted only what the final total has more,
 * since m_sentCoins remembers what went out. CheckReward works out the amounts to be shown and
 * what an advert would add; OnRewardVideoSucceed pays by those fields, so CheckReward has to come
 * before it.
 */
#include "level/GameCompleteManager.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "boosters/buffs/CoinsWithBuff.h"
#include "config/level/LevelScriptableData.h"
#include "core/names/CommonSourceAlias.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/LevelManager.h"
#include "level/windows/RemoteSettings.h"
#include "player/CoinEvents.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "rewards/RewardManager.h"
#include "storage/StorageManager.h"

namespace level {
namespace {

namespace Source = core::CommonSourceAlias;
using events::CoinBuffMgr;
using player::User;

// The reward with an advert is so many times the one without. Coins are doubled at least, diamonds never
// fewer.
int CoinMultiple() { return std::max(2, BaseCoinMultiplyCount()); }
int DiamondMultiple() { return std::max(1, BaseCoinMultiplyCount()); }

bool IsCoinLevel() {
  return LevelManager::Instance().CurrentLevelScriptable().data.LevelType == config::MainLevelType::CoinLevel;
}
// Of the last levels: they are reported in one sum at every tenth.
auto& CoinsToReport() {
  player::UserPrefs& prefs = player::UserPrefs::Instance();
  return InfiniteLevelsManager::IsInfiniteLevel() ? prefs.PendingInfiniteLevelCoinReportCount
                                                  : prefs.PendingLevelCoinReportCount;
}

const char* SourceOfWin() { return IsCoinLevel() ? Source::WeflareLevel_LevelCoin : Source::LevelCoin; }

}  // namespace

bool GameCompleteManager::IsSendMiniBuildCurrency() const {
  return !InfiniteLevelsManager::IsInfiniteLevel();
}

void GameCompleteManager::OnWin() {
  m_sentCoins = 0;
  // A new round starts its sum at nothing; what an earlier one left unreported is dropped.
  const bool isFirstOfRound =
      InfiniteLevelsManager::IsInfiniteLevel() && InfiniteLevelsManager::Instance().Self().current_level == 1;
  if (isFirstOfRound) CoinsToReport() = 0;
  SendCoins(LevelManager::Instance().CoinsOfWinNow());
  if (!IsSendMiniBuildCurrency()) return;
  Send(rewards::BoostProductId::Diamond, DiamondCount(), SourceOfWin(), player::GainFrom::Reward);
}

void GameCompleteManager::OnBonusCounted() {
  SendCoins(LevelManager::Instance().GetCurrentLevelCoinCount());
  ReportCoins();
}

void GameCompleteManager::ReportCoins() {
  // In endless levels this is level 10, 20 and so on of the round; elsewhere the player's open
  // level has to end in 9. Until then the sum waits in the preferences.
  const bool isDue = InfiniteLevelsManager::IsInfiniteLevel()
                         ? InfiniteLevelsManager::Instance().Self().current_level % 10 == 0
                         : User::Instance().OpenLevel() % 10 == 9;
  auto& coins = CoinsToReport();
  if (!isDue || coins < 1) return;
  player::ReportCoinsGain(coins, Source::LevelCoin, player::GainFrom::Reward);
  coins = 0;
}

void GameCompleteManager::SendCoins(int total) {
  storage::StorageManager::Instance().FlushPendingSqliteWrites();  // the game may be closed at once
  // The buff is worked out on the whole total and what was sent comes off, so a growing total
  // isn't paid twice: 60 after the win and 90 after the bonus send 60, then 30. A smaller total
  // takes nothing back.
  const int more = boosters::CoinsWithBuffOfLevel(total) - m_sentCoins;
  if (more < 1) return;
  m_sentCoins += more;
  // Coins of a coin level stay out of the reported sum.
  if (!IsCoinLevel()) CoinsToReport() = CoinsToReport() + more;
  Send(rewards::BoostProductId::Coin, more, SourceOfWin(), player::GainFrom::Reward);
}

void GameCompleteManager::Send(int rewardId, int count, const std::string& from, player::GainFrom gainFrom) {
  const auto given = rewards::RewardManager::Instance().SendRewardByNum(
      rewardId, count, from, {.gainFrom = gainFrom, .delay = true});
  m_given.insert(m_given.end(), given.begin(), given.end());
}

void GameCompleteManager::CheckReward() {
  m_curIsDoubleReward = false;
  m_isToBeShown = true;
  CheckCoin();
  m_diamondDoubleCount = DiamondCount();
}

void GameCompleteManager::CheckCoin() {
  m_baseRewardCoinCount = LevelManager::Instance().GetCurrentLevelCoinCount();
  m_originRewardCoinCount = boosters::CoinsWithBuffOfLevel(m_baseRewardCoinCount);
  // Compares the two counts set just above, so it has to follow both.
  if (IsCoinBuffAppliedThisLevel()) {
    CoinBuffMgr::Instance().AccumulateExtraCoins(m_originRewardCoinCount - m_baseRewardCoinCount);
  }
  // The plain reward has its own payment, so an advert adds one multiple less: 100 coins at three
  // times add 200.
  m_adSuccessRewardCoinCount = m_originRewardCoinCount * (CoinMultiple() - 1);
}

void GameCompleteManager::OnRewardVideoSucceed() {
  // A second call for the same win gives nothing; CheckReward opens the way again.
  if (std::exchange(m_curIsDoubleReward, true)) return;
  const char* from = IsCoinLevel() ? Source::WeflareLevel_LevelCoin_Double : Source::LevelCoin_Double;
  Send(rewards::BoostProductId::Coin, m_adSuccessRewardCoinCount, from, player::GainFrom::AD);
  if (const int buffed = m_originRewardCoinCount - m_baseRewardCoinCount; buffed > 0) {
    CoinBuffMgr::Instance().AccumulateExtraCoins(buffed * (CoinMultiple() - 1));
  }
  if (!IsSendMiniBuildCurrency()) return;
  // At three times this is 30, of which 10 belong to the win and 20 are sent now.
  m_diamondDoubleCount = DiamondCount() * DiamondMultiple();
  Send(rewards::BoostProductId::Diamond, m_diamondDoubleCount - DiamondCount(), from, player::GainFrom::AD);
}

bool GameCompleteManager::CheckFlyWindow() {
  return m_isToBeShown && LevelManager::Instance().IsPassLevelSuccess() && !User::Instance().IsReloadUser;
}

}  // namespace level
