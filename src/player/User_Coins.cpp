// The player's coins and other currencies.
#include "account/gamecenter/OrvixGameCenter.h"
#include "activities/missions/MissionSystem.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "board/falling/DropColors.h"
#include "core/Call.h"
#include "core/names/CommonSourceAlias.h"
#include "events/season/SeasonActivityManager.h"
#include "level/LevelManager.h"
#include "level/replay/ReplayWriter.h"
#include "player/CoinEvents.h"
#include "player/User.h"

namespace player {

using activities::MissionType;

// The number of colours the current level allows, as text for the reports of gains and spending.
static std::string ColorCountOfLevel() {
  return std::to_string(level::LevelManager::Instance().Colors.ColorLimitList().size());
}

// The coins of the level with which a mission event has opened don't count for it.
static void CountGain(int count, std::string_view source) {
  // May be null when no mission event is active: coins of a level then don't count for missions,
  // while those from other sources still do. The replay gets the coins in either case.
  const auto* missions = activities::MissionSystem::GetActiveMissionSystem();
  level::ReplayWriter::Instance().AddCoin(count);
  const bool isOfLevel = source == core::CommonSourceAlias::LevelCoin;
  if (!isOfLevel || (missions && !missions->IsJustCurLevelOpen()))
    MissionType::AddValue(MissionType::GetCoin, count);
}

void ReportCoinsGain(int count, const std::string& coinsFrom, GainFrom from) {
  analytics::Report("Coins_Gain", {{"coins", std::to_string(count)},
                                   {"coins_from", coinsFrom},
                                   {"game_current_level", std::to_string(User::Instance().OpenLevel())},
                                   {"ispurchase_item", std::to_string(int(from))},
                                   {"level_color", ColorCountOfLevel()}});
}

// The balance grows first, so that everything told afterwards already finds the new one. Level
// coins skip only the Coins_Gain report, not the tests, the game centre or the missions.
void User::AddGems(int count, const std::string& coinsFrom, GainFrom from) {
  Gems += count;
  // GameCompleteManager tells those of levels.
  if (coinsFrom != core::CommonSourceAlias::LevelCoin) ReportCoinsGain(count, coinsFrom, from);
  analytics::ReportToTests("coins_gain", count);
  // A reward is counted under both names, so coins_gain_free is a part of coins_gain and not an
  // addition to it.
  if (from == GainFrom::Reward) analytics::ReportToTests("coins_gain_free", count);
  core::Call<&account::OrvixGameCenter::AddCoinCollect>(count);
  engine::Guarded("coins gained", [&] { CountGain(count, coinsFrom); });
}

// How often players are short of coins, and for what.
static void ReportNotSufficient(int price, const std::string& coinToStr) {
  // For extra moves the number already taken in this level is appended: with a count of 2, the
  // reason ends in 2. Other reasons go out unchanged.
  const bool isForMoves = coinToStr == core::CommonSourceAlias::AddSteps;
  const std::string times =
      isForMoves ? std::to_string(User::Instance().CurLevelGetExtraStepCount) : std::string();
  analytics::Report("Purchase_Not_Sufficient",
                    {{"purchase_for", coinToStr + times}, {"purchase_coins", std::to_string(price)}});
}

// Takes the whole price or nothing. With 100 coins, a price of 150 is reported as not sufficient
// and returns false, while a price of 100 leaves 0 and returns true.
bool User::SpendGems(int count, const std::string& coinToStr) {
  constexpr int kSound = 10;
  if (count > 0 && Gems < count) ReportNotSufficient(count, coinToStr);
  // Stands before the sound and any change. A negative count must be refused, as subtracting it
  // would add coins.
  if (count < 0 || Gems < 1 || Gems < count) return false;
  app::AudiosManager::Instance().PlayOneShot(kSound);
  Gems -= count;
  analytics::Report("Coins_Consume", {{"coins", std::to_string(count)},
                                      {"coins_to", coinToStr},
                                      {"game_current_level", std::to_string(OpenLevel())},
                                      {"level_color", ColorCountOfLevel()}});
  analytics::ReportToTests("coins_consume", count);
  if (IsForecastUser) UseCoinCount += count;
  engine::Guarded("coins spent", [&] {
    // Negative, as the replay records gains and spending through the same call.
    level::ReplayWriter::Instance().AddCoin(-count);
    MissionType::AddValue(MissionType::CostCoin, count);
  });
  // Sent after the balance has changed, so that listeners read what is left.
  core::EventDispatcher::Notify(event::OnCoinsSpent, count, coinToStr);
  return true;
}

// The caller must look at the result: false means that nothing was taken.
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
  // Purchases are brought to the scale of the adverts: 10 spent counts as 10 * 1000 * 0.7 = 7000.
  return BannerADRevenueTotalAccumulateRevenue + InterstitialADRevenueTotalAccumulateRevenue +
         RewardADRevenueTotalAccumulateRevenue + UserAccumulateProfit * 1000 * kShare;
}

int User::CapOfLife() {
  constexpr int kLives = 5, kLivesWithGoldenPass = 8;
  // Both are needed: a golden state that outlasts its season gives 5 lives again, not 8.
  const bool hasMore = events::SeasonActivityManager::Instance().IsActivityOpenByTime() &&
                       Instance().SeasonActivityGoldenState;
  return hasMore ? kLivesWithGoldenPass : kLives;
}

}  // namespace player
