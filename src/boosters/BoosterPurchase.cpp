/*
 * Sells a pack of one booster for coins and reports how it went. A purchase reports the click,
 * takes the coins, puts the pack into the backpack, notifies the listeners and reports success, in
 * that order. If the coins can't be taken, it ends after the click and offers coins instead.
 */
#include "boosters/BoosterPurchase.h"

#include "config/GameTable.h"
#include "level/LevelManager.h"
#include "level/windows/LevelReport.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "shop/OfferCoins.h"

namespace boosters {

void ReportPurchase(std::string_view event, const BoostProductTableData& product) {
  const bool isInLevel = product.ActionSpace != ActionSpace::enGameBefore;
  // Boosters for use before a level report 0 moves, without asking the level for its limit.
  const int moves = isInLevel ? level::LevelManager::Instance().CurrentLevelLimit() : 0;
  level::ReportLevel(
      event,
      {"booster_name", "level_difficulty", "game_current_level", "game_attempt_time", "game_remain_step"},
      {{"booster_name", config::GameTable::GetDefaultLanguageStr(product.NameId)},
       {"game_remain_step", std::to_string(moves)}});
}

bool BuyBooster(const BoostProductTableData& product) {
  ReportPurchase("Booster_Purchase_Show_Click", product);
  const std::string name = config::GameTable::GetDefaultLanguageStr(product.NameId);
  // Payment comes before the pack is added, so a failed payment leaves the backpack as it was.
  if (!player::User::Instance().SpendGems(product.PreisGemPrice, name)) {
    shop::OfferCoins(shop::PurchaseFrom::BoostItemPurchase);
    return false;
  }
  rewards::BackpackManager::Instance().AddNewBackpackItem(
      {product.ID, product.PreisCount, "PurchaseBoost", rewards::GainFrom::SpendCoinPurchase});
  core::EventDispatcher::Notify(level::event::OnSuccessInterrupt, "Coins");
  ReportPurchase("Booster_Purchase_Show_Success", product);
  return true;
}

}  // namespace boosters
