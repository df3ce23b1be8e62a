/*
 * Builds the ware that is shown from its table row: it copies the row, takes the price that is
 * known for its product, and then looks up its contents. RefreshIAP alone can run again when
 * prices change.
 */
#include "shop/wares/StoreWaresInfo.h"

#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "rewards/RewardTables.h"
#include "shop/purchase/IAPManager.h"

namespace shop {

static bool DecidesByItself(EnStoreWaresType type) {
  using enum EnStoreWaresType;
  return type == Subscribe || type == SeasonActivity || type == SavingPotGiftBag ||
         type == EverlastingTreasure || type == CoinBonanza || type == NewChainGift ||
         type == SeasonActivitySvip || type == TurntableGift || type == MergePass;
}

StoreWaresInfo::StoreWaresInfo(const ShopTableData& row) : ShopTableData(row) {
  RefreshIAP();
  // Contents stays empty for these, so that their ContentIndex isn't looked up or reported as
  // missing.
  if (DecidesByItself(Type)) return;
  const rewards::RewardTableData* bundle = config::GameTable::RewardTableAsset.Lookup(ContentIndex);
  if (bundle && !bundle->RewardDatasGroup.empty()) {
    Contents = bundle->RewardDatasGroup.front();
  } else {
    core::DebugView::Assert(
        engine::Format("shop goods info <{0}> error : RewardTable no such ID:<{1}>", ID, ContentIndex));
  }
}

void StoreWaresInfo::RefreshIAP() {
  if (SKUIndex > 0) IAPStruct = IAPManager::Instance().GetIAPPriceInfo(SKUIndex);
}

}  // namespace shop
