/*
 * Turns orders for products of the gift table into rewards. Valid rows are offered to the store as
 * product definitions; when such an order comes in, TryProcessPendingOrder checks the row, the
 * sign-in and whether it was given before, then gives the contents and marks the payment. Its
 * result tells the caller whether the order is settled; after false it can be tried again.
 */
#include "shop/purchase/PlayGamesRewardManager.h"

#include <algorithm>

#include "account/gamecenter/GameCenterManager.h"
#include "account/QNLoginManager.h"
#include "analytics/Report.h"
#include "app/device/Platform.h"
#include "core/DebugView.h"
#include "core/names/CommonSourceAlias.h"
#include "rewards/RewardManager.h"
#include "rewards/ServerGifts.h"
#include "rewards/ui/RewardWindows.h"
#include "shop/purchase/PaymentData.h"
#include "shop/purchase/PurchaseDelivery.h"
#include "ui/popups/AutoPopUIManager.h"

namespace shop {

using core::DebugView;

bool PlayGamesRewardTableData::IsValidEnabledConfig() const {
  // Needs the qualified name, since the member ProductType hides the enum in here.
  const auto type = shop::ProductType(ProductType);
  return Enabled && !ProductId.empty() && RewardId > 0 &&
         (type == shop::ProductType::Consumable || type == shop::ProductType::NonConsumable);
}

const PlayGamesRewardTableData* PlayGamesRewardManager::FindConfig(const std::string& sku) {
  const auto& rows = config::GameTable::PlayGamesRewardTableAsset.Rows();
  const auto row =
      std::find_if(rows.begin(), rows.end(), [&](const auto& each) { return each.ProductId == sku; });
  // An empty sku finds nothing, even if a row has an empty product.
  return row == rows.end() || sku.empty() ? nullptr : &*row;
}

bool PlayGamesRewardManager::HasEnabledProducts() {
  const auto& rows = config::GameTable::PlayGamesRewardTableAsset.Rows();
  return std::ranges::any_of(rows, &PlayGamesRewardTableData::IsValidEnabledConfig);
}

void PlayGamesRewardManager::AppendProductDefinitions(std::vector<ProductDefinition>& products) {
  for (const PlayGamesRewardTableData& row : config::GameTable::PlayGamesRewardTableAsset.Rows()) {
    if (!row.IsValidEnabledConfig()) continue;
    // FindConfig returns the first row with a product, so only that one passes. An enabled row
    // behind a disabled one of the same product is not used either.
    if (FindConfig(row.ProductId) == &row) {
      products.push_back({row.ProductId, ProductType(row.ProductType)});
    } else {
      DebugView::Assert("[PlayGamesReward] Duplicate product will be ignored, product:" + row.ProductId);
    }
  }
}

// Who plays is signed in, here and at the phone's games service, by accounts that belong together.
static bool CanClaimReward() {
  return app::Platform::Instance().NetworkState() && account::QNLoginManager::IsLoggedInDb() &&
         account::GameCenterManager::Instance().IsGPGAccountMatchingGameAccount();
}

bool PlayGamesRewardManager::TryProcessPendingOrder(const std::string& sku, const std::string& order) {
  PaymentData& data = PaymentData::Instance();
  // There must be a row for this sku: callers ask FindConfig first, as null is not handled here.
  const PlayGamesRewardTableData& row = *FindConfig(sku);
  if (!row.IsValidEnabledConfig()) {
    DebugView::Assert(
        "[PlayGamesReward] Order remains pending because config is disabled or invalid, product:" + sku);
    return false;
  }
  Payment* known = data.Find(sku, order);
  // Comes before the sign-in check, so an order already delivered here is settled even without a
  // connection.
  if (known && known->isDelivered) return true;
  if (!CanClaimReward()) return false;
  constexpr auto kWay = core::CommonSourceAlias::PlayGamesReward;
  if (rewards::ServerGifts::Instance().Has(kWay, order)) return true;  // on his other phone
  const rewards::RewardList bundle = rewards::RewardManager::Instance().GetRewardBundle(row.RewardId);
  // A known payment carries its own contents, so an empty bundle only stops a new one.
  if (!known && bundle.empty()) {
    DebugView::Assert("[PlayGamesReward] Config contains no reward, product:" + sku);
    return false;
  }
  Payment& gift = known ? *known : data.Begin(sku, 0);
  // A known gift keeps what it was promised, even if the table has changed since.
  if (!known) gift.Promise(bundle);
  // Set before giving: if that returns false, the next try finds this payment by its number and
  // doesn't begin another.
  gift.order = order;
  if (!GiveContents(gift, kWay, {.delay = true})) return false;
  gift.isDelivered = true;
  rewards::ServerGifts::Instance().Keep({kWay, order, gift.Contents()});
  analytics::Report("GoogleRewards_Get", {{"reward_id", std::to_string(row.ID)}});
  ui::AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonReward>(
      ui::UIPopDefinitionEnum::PLAY_GAMES_REWARD_POP, {.RewardDataList = gift.Contents()});
  return true;
}

}  // namespace shop
