// The player's coins and other currencies.
#include "account/gamecenter/OrvixGameCenter.h"
#include "analytics/Report.h"
#include "core/Call.h"
#include "core/names/CommonSourceAlias.h"
#include "db/UserPrefs.h"
#include "player/CoinEvents.h"
#include "player/User.h"

namespace player {

void User::AddGems(int count, const std::string& coinsFrom, GainFrom from) {
  Gems += count;

  // The coins of levels are reported in one sum at every tenth level.
  int coins = count, level = OpenLevel();
  bool isReported = true;
  if (coinsFrom == core::CommonSourceAlias::LevelCoin) {
    db::UserPrefs& prefs = db::UserPrefs::Instance();
    bool isInfinite = PlayedLevel::Current().IsInfiniteLevel();
    auto& pending =
        isInfinite ? prefs.PendingInfiniteLevelCoinReportCount : prefs.PendingLevelCoinReportCount;
    int infiniteLevel = PlayedLevel::Current().InfiniteRankLevel();
    pending = isInfinite && infiniteLevel == 1 ? count : pending + count;
    isReported = isInfinite ? infiniteLevel >= 1 && infiniteLevel % 10 == 0 : level % 10 == 9;
    if (isReported) {
      coins = pending;
      pending = 0;
    }
  }
  if (isReported) {
    analytics::Report("Coins_Gain",
                      {{"coins", std::to_string(coins)},
                       {"coins_from", coinsFrom},
                       {"game_current_level", std::to_string(level)},
                       {"ispurchase_item", std::to_string(int(from))},
                       {"level_color", std::to_string(PlayedLevel::Current().LevelColorCount())}});
  }
  analytics::ReportToTests("coins_gain", count);
  if (from == GainFrom::Reward) analytics::ReportToTests("coins_gain_free", count);
  core::Call<&account::OrvixGameCenter::AddCoinCollect>(count);
  engine::Guarded("coins gained", [&] { PlayerCounts::Current().OnCoinsGained(count, coinsFrom, from); });
}

bool User::SpendGems(int count, const std::string& coinToStr) {
  if (count < 0 || Gems < 1 || Gems < count) return false;
  Gems -= count;
  analytics::Report("Coins_Consume",
                    {{"coins", std::to_string(count)},
                     {"coins_to", coinToStr},
                     {"game_current_level", std::to_string(OpenLevel())},
                     {"level_color", std::to_string(PlayedLevel::Current().LevelColorCount())}});
  analytics::ReportToTests("coins_consume", count);
  if (IsForecastUser) UseCoinCount += count;
  engine::Guarded("coins spent", [&] { PlayerCounts::Current().OnCoinsSpent(count, coinToStr); });
  app::EventDispatcher::Notify(event::OnCoinsSpent, count, coinToStr);
  return true;
}

bool User::SpendMiniBuildCurrency(int count) {
  if (MiniBuildCurrencyCount < count) return false;
  MiniBuildCurrencyCount -= count;
  return true;
}

void User::AccumulateMoney(float price) {
  if (IsProfitAccumulateUser) UserAccumulateProfit += price;
}

float User::CalculationCurProfit() const {
  constexpr float kShare = 0.7f;  // what the store leaves; adverts are counted per thousand
  return BannerADRevenueTotalAccumulateRevenue + InterstitialADRevenueTotalAccumulateRevenue +
         RewardADRevenueTotalAccumulateRevenue + UserAccumulateProfit * 1000 * kShare;
}

int User::CapOfLife() {
  constexpr int kLives = 5, kLivesWithGoldenPass = 8;
  bool hasMore = PlayerServices::Current().IsSeasonRunning() && Instance().SeasonActivityGoldenState;
  return hasMore ? kLivesWithGoldenPass : kLives;
}

}  // namespace player
