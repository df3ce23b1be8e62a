/*
 * Sends the coins and diamonds of a won level and keeps the numbers that its page shows. OnWin
 * sends what is earned at once, and OnBonusCounted adds what the bonus brought. CheckReward only
 * works out numbers for display, and OnRewardVideoSucceed, which builds on them, adds and sends
 * the part for the advert. Rewards are sent with a delay, and OnLanded credits them by the sources
 * that CheckReward has set.
 */
#include "level/windows/end/GameCompleteManager.h"

#include <algorithm>

#include "config/level/LevelScriptableData.h"
#include "core/names/CommonSourceAlias.h"
#include "level/LevelManager.h"
#include "level/windows/LevelServices.h"
#include "level/windows/RemoteSettings.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardManager.h"
#include "storage/StorageManager.h"
#include "ui/core/UIServices.h"

namespace level {
namespace {

namespace Source = core::CommonSourceAlias;
using config::LevelDifficulty;
using player::User;

constexpr int kCoinsCountAudio[] = {18, 19, 20};  // by difficulty

// The reward with an advert is so many times the one without. Coins are doubled at least, diamonds never
// fewer.
int CoinMultiple() { return std::max(2, BaseCoinMultiplyCount()); }
// At least 1, so the extra for an advert can be 0 but not negative.
int DiamondMultiple() { return std::max(1, BaseCoinMultiplyCount()); }

bool IsCoinLevel() {
  return LevelManager::Instance().CurrentLevelScriptable().data.LevelType == config::MainLevelType::CoinLevel;
}
const char* SourceOfWin() { return IsCoinLevel() ? Source::WeflareLevel_LevelCoin : Source::LevelCoin; }

}  // namespace

// Infinite levels send no diamonds, neither for the win nor for the advert.
bool GameCompleteManager::IsSendMiniBuildCurrency() const {
  return !player::PlayedLevel::Current().IsInfiniteLevel();
}

void GameCompleteManager::OnWin() {
  // Starts the count anew; otherwise the coins of an earlier win would be taken off this one.
  m_sentCoins = 0;
  SendCoins(LevelManager::Instance().CoinsOfWinNow());
  if (!IsSendMiniBuildCurrency()) return;
  rewards::RewardManager::Instance().SendRewardByNum(rewards::BoostProductId::Diamond, DiamondCount(),
                                                     SourceOfWin(), {.delay = true});
}

void GameCompleteManager::OnBonusCounted() { SendCoins(LevelManager::Instance().GetCurrentLevelCoinCount()); }

// Takes the whole total, not an addition, and sends only what is missing: with 40 sent and 55 due
// after the buff, 15 go out. A repeated or smaller total sends nothing.
void GameCompleteManager::SendCoins(int total) {
  storage::StorageManager::Instance().FlushPendingSqliteWrites();  // the game may be closed at once
  const int more = CoinBuff::Current().ApplyCoinBuff(total) - m_sentCoins;
  if (more < 1) return;
  m_sentCoins += more;
  rewards::RewardManager::Instance().SendRewardByNum(rewards::BoostProductId::Coin, more, SourceOfWin(),
                                                     {.delay = true});
}

void GameCompleteManager::CheckReward() {
  m_oriRewardFrom = SourceOfWin();
  m_doubleFrom = IsCoinLevel() ? Source::WeflareLevel_LevelCoin_Double : Source::LevelCoin_Double;
  m_curIsDoubleReward = false;
  m_isToBeShown = true;
  CheckCoin();
  m_totalDiamondCount = IsSendMiniBuildCurrency() ? DiamondCount() : 0;
  m_diamondDoubleCount = DiamondCount();
}

// The buff is applied to the plain count first, and the difference is what goes into the buff's
// record. The advert's share is the rest up to the multiple: 60 coins at a multiple of 3 give 120
// more.
void GameCompleteManager::CheckCoin() {
  m_baseRewardCoinCount = LevelManager::Instance().GetCurrentLevelCoinCount();
  m_originRewardCoinCount = CoinBuff::Current().ApplyCoinBuff(m_baseRewardCoinCount);
  if (IsCoinBuffAppliedThisLevel()) {
    CoinBuff::Current().AddCoinBuffRecord(m_originRewardCoinCount - m_baseRewardCoinCount);
  }
  m_totalRewardCoinCount = m_originRewardCoinCount;
  m_adSuccessRewardCoinCount = m_totalRewardCoinCount * (CoinMultiple() - 1);
}

void GameCompleteManager::OnRewardVideoSucceed() {
  // Only the first success counts, until CheckReward resets the flag; a second callback would pay
  // twice.
  if (std::exchange(m_curIsDoubleReward, true)) return;
  using namespace rewards;
  const SendOptions options{.gainFrom = player::GainFrom::AD, .delay = true};
  m_totalRewardCoinCount += m_adSuccessRewardCoinCount;
  RewardManager::Instance().SendRewardByNum(BoostProductId::Coin, m_adSuccessRewardCoinCount, m_doubleFrom,
                                            options);
  // The extra coins hold the buff's share again: 40 plain and 60 buffed at a multiple of 3 record
  // 20 * 2 = 40 more.
  if (const int buffed = m_originRewardCoinCount - m_baseRewardCoinCount; buffed > 0) {
    CoinBuff::Current().AddCoinBuffRecord(buffed * (CoinMultiple() - 1));
  }
  if (!IsSendMiniBuildCurrency()) return;
  m_diamondDoubleCount = DiamondCount() * DiamondMultiple();
  // Only the difference is sent, as OnWin has sent the plain diamonds already.
  const int more = m_diamondDoubleCount - DiamondCount();
  m_totalDiamondCount += more;
  RewardManager::Instance().SendRewardByNum(BoostProductId::Diamond, more, m_doubleFrom, options);
}

// Credits both sources, since what lands together may come from the win and from the advert.
void GameCompleteManager::OnLanded(int rewardId) {
  for (const std::string& way : {m_oriRewardFrom, m_doubleFrom}) {
    rewards::DelayRewardManager::Instance().CreditFromWay(rewardId, way);
  }
}

void GameCompleteManager::PlayCoinCountAudios() const {
  // As an unsigned number a negative difficulty becomes huge, so the one comparison covers both
  // ends; outside the table no sound is played.
  const auto difficulty = size_t(LevelManager::Instance().CurrentLevelScriptable().data.difficulty);
  if (difficulty < std::size(kCoinsCountAudio)) {
    ui::UIServices::Current().PlaySound(kCoinsCountAudio[difficulty]);
  }
}

// Needs CheckReward to have run, as that is what sets m_isToBeShown here.
bool GameCompleteManager::CheckFlyWindow() {
  return m_isToBeShown && LevelManager::Instance().IsPassLevelSuccess() && !User::Instance().IsReloadUser;
}

}  // namespace level
