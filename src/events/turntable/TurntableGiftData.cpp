#include "events/turntable/TurntableGiftData.h"

#include <algorithm>

#include "shop/strategy/GiftOrderChooseManger.h"

namespace events {

using config::GameTable::TurntableGiftTableAsset;

constexpr int kAll = 10000, kWaresOfWheel = 3;

void TurntableGiftData::ShowWheel(int level) {
  ShopIds.Clear();
  const auto* first = TurntableGiftTableAsset.Lookup(1);
  if (!first) return;
  CurShopIdGroupIndex = std::clamp(level, 0, std::max(0, int(first->RewardIDs.size()) - 1));
  for (int i = 0; i < kWaresOfWheel; ++i) {
    const auto at = size_t(CurShopIdGroupIndex * kWaresOfWheel + i);
    if (at < first->ShopIds.size()) ShopIds.Add(first->ShopIds[at]);
  }
}

void TurntableGiftData::Reset(bool isPlusLv) {
  GetSlots.Clear();
  LastWheelRotation = CurShopIdIndex = 0;
  CurrentSlotWeight.Clear();
  for (const TurntableGiftTableData& slot : TurntableGiftTableAsset.Rows())
    CurrentSlotWeight.Set(slot.ID, slot.Weight);
  const int suits = shop::GiftOrderChooseManger::Instance().GetGiftOrder(shop::GiftType::TurntableGift) - 1;
  ShowWheel(isPlusLv ? CurShopIdGroupIndex + 1 : suits);
}

// The last slot takes what rounding leaves over.
void TurntableGiftData::OnWon(int slot) {
  GetSlots.Add(slot);
  const int last = int(TurntableGiftTableAsset.Rows().size());
  std::vector<std::pair<int, int>> left;
  int sum = 0;
  for (const auto& [id, weight] : CurrentSlotWeight.Dict()) {
    if (GetSlots.Contains(id)) continue;
    left.emplace_back(id, weight);
    sum += weight;
  }
  CurrentSlotWeight.Clear();
  int given = 0;
  for (const auto& [id, weight] : left) {
    const int share = id == last ? kAll - given : int(float(weight) * float(kAll) / float(std::max(1, sum)));
    CurrentSlotWeight.Set(id, share);
    given += share;
  }
}

int TurntableGiftData::GetCurShopId() {
  if (ShopIds.Count() == 0) return 0;
  if (CurShopIdIndex >= ShopIds.Count()) CurShopIdIndex = 0;
  return ShopIds.List()[size_t(CurShopIdIndex)];
}

}  // namespace events
