/*
 * Picks two packs when a run opens, judged by what the player has paid lately, and stops offering
 * each once it is bought. OnOpen stores the choice in the activity data, and ShopIds, IsOpen and
 * OnBought work from that instead of choosing again, so the same packs stay up through a run. The
 * run number, raised at each opening, ties a purchase to the run it was made in.
 */
#include "exploration/FogExplorationEnergyGiftBag.h"

#include <algorithm>
#include <limits>

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "engine/base/Format.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "ui/core/OpeningPop.h"

namespace exploration {

using config::GameTable::FogExplorationEnergyGiftBagConfigTableAsset;
using shop::PriceSteps;
using enum ui::UIPopDefinitionEnum;

FogExplorationEnergyGiftBagManager::FogExplorationEnergyGiftBagManager()
    : OfferOf({.ActivityID = 56,
               .ActivityName = "FogEnergyGiftBag",
               .Page = PageOf<UICtrlFogExplorationEnergyGiftBag>(FOG_EXPLORATION_INGAME_ENERGY_GIFT)}) {}

std::string FogExplorationEnergyGiftBagManager::GetEventTimeIds() const {
  return "5601,5602,5603,5604,5605,5606,5607,5608,5609,5610,5611,5612,5613,5614";
}

// Not after the land's end: what isn't spent on that visit is lost.
bool FogExplorationEnergyGiftBagManager::IsOpen() {
  // Both ids are 0 when the two packs are sold, or when OnOpen found no packs to offer.
  return BaseTimeActivityManager::IsOpen() && FogExplorationActivityManager::Instance().IsRunning() &&
         std::ranges::any_of(ShopIds(), [](int id) { return id > 0; });
}

// ---------------------------------------------------------------- which two are sold

void FogExplorationEnergyGiftBagManager::OnOpen() {
  FogEnergyGiftBagData& data = Data();
  data.LeftPurchased = data.RightPurchased = data.HasShownDailyAutoPop = false;
  // Zeroed ahead of the lookup, so the early return below leaves no pack of the run before on
  // sale.
  data.LeftShopId = data.RightShopId = data.DailyPopCount = 0;
  ++data.ActivityLoopNum;
  constexpr int kPurchases = 5;
  data.CurrentTier = CalcRecommendTier(
      shop::GoodsPurchaseInfoManager::Instance().GetLastNTimesTotalConsumeMoney(kPurchases, false));
  const auto* tier = FogExplorationEnergyGiftBagConfigTableAsset.Lookup(data.CurrentTier);
  if (!tier || tier->ShopIds.empty()) return;
  // When the tier has a single id, both iterators point at it and the same pack stands on both
  // sides.
  const auto [cheapest, dearest] = std::ranges::minmax_element(tier->ShopIds, {}, PriceSteps::PriceOf);
  data.LeftShopId = *cheapest;
  data.RightShopId = *dearest;
}

// With cheapest packs at 2, 5 and 10 in three tiers, a spent of 5 gives the third, since 5 is not
// more than 5, and a spent of 12 passes them all and gets the last.
int FogExplorationEnergyGiftBagManager::CalcRecommendTier(float spent) {
  auto tiers = FogExplorationEnergyGiftBagConfigTableAsset.Rows();
  if (tiers.empty()) return 1;
  std::ranges::sort(tiers, {}, &FogExplorationEnergyGiftBagConfigTableData::Tier);
  if (spent <= 0) return tiers.front().Tier;
  for (const auto& tier : tiers) {
    float least = std::numeric_limits<float>::max();
    for (const int id : tier.ShopIds) least = std::min(least, PriceSteps::PriceOf(id));
    // A tier without packs keeps least at the float maximum and would win at once, hence the check
    // for empty.
    if (!tier.ShopIds.empty() && least > spent) return tier.Tier;
  }
  return tiers.back().Tier;
}

std::vector<int> FogExplorationEnergyGiftBagManager::ShopIds() const {
  return {Data().LeftPurchased ? 0 : Data().LeftShopId.Get(),
          Data().RightPurchased ? 0 : Data().RightShopId.Get()};
}

// ---------------------------------------------------------------- it is bought

static analytics::Parameters WareFacts(const shop::StoreWaresInfo& ware) {
  return {{"Goods_Name", ware.Name}, {"goods_price", engine::Format("{}", ware.DollarPrice)}};
}

// What is paid in a later run leaves that as it is.
void FogExplorationEnergyGiftBagManager::OnBought(const shop::Purchase& purchase) {
  // Sent before the run is compared, so a payment that arrives late is still reported.
  analytics::Report("EnergyPack_Purchase_Success", WareFacts(*purchase.ware));
  if (purchase.offer != Run()) return;
  // Both sides can hold the same id: the first purchase then marks the left one, the second the
  // right.
  const bool isLeft = purchase.ware->ID == Data().LeftShopId && !Data().LeftPurchased;
  (isLeft ? Data().LeftPurchased : Data().RightPurchased) = true;
  if (IsAllWon()) End();
}

void FogExplorationEnergyGiftBagManager::OnPriceTapped(const shop::StoreWaresInfo& ware,
                                                       shop::PurchaseFrom) const {
  analytics::Report("EnergyPack_Purchase_Click", WareFacts(ware));
}

void FogExplorationEnergyGiftBagManager::OnNotBought(const shop::StoreWaresInfo& ware, shop::PurchaseFrom,
                                                     shop::PurchaseFailureReason reason) const {
  analytics::Parameters facts = WareFacts(ware);
  facts.emplace_back("error_reason", core::NameOf(reason));
  analytics::Report("EnergyPack_Purchase_Fail", facts);
}

void FogExplorationEnergyGiftBagManager::TryAutoPop() {
  if (!IsOpen() || Data().HasShownDailyAutoPop) return;
  // Set before the page opens, so a call that comes in meanwhile turns back above.
  Data().HasShownDailyAutoPop = true;
  ++Data().DailyPopCount;
  const ui::OpeningPop opening(FOG_EXPLORATION_INGAME_ENERGY_GIFT);
  UICtrlFogExplorationEnergyGiftBag::OpenUI();
}

}  // namespace exploration
