/*
 * Works out what a thing gives and whether it may open, reading IntParams by the rules of its
 * ItemUnlockType, and turns lists of things into bytes and back. Gift decodes the reward, and
 * CoinCount and IsBottle build on it. MayUnlock keeps nothing itself and asks LandRecords about
 * all progress, so callers with different records share one set of rules.
 */
#include "exploration/FogExplorationItemData.h"

#include <algorithm>
#include <array>

#include "storage/TagWire.h"

namespace exploration {
namespace {

constexpr std::array kGifts{5, 10, 20};  // coins or energy, of a small, a middle and a large one
constexpr char kBankKeySprite[] = "ui_fogexplorationmap1_key1";

struct FogExplorationMapItemDatas {
  std::vector<FogExplorationItemData> Items;
  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.Items);
  }
};

}  // namespace

bool FogExplorationItemData::IsPaidWithEnergy() const {
  using enum FogExplorationItemUnlockType;
  return ItemUnlockType == CollectEnergyItem || ItemUnlockType == MultiProgressItem ||
         ItemUnlockType == EnergyUnlockSendRewardItem;
}

LandGift FogExplorationItemData::Gift() const {
  using enum FogExplorationItemUnlockType;
  if (ItemUnlockType == SendRewardItem && IntParams.size() >= 2) {
    // The clamp keeps the index inside kGifts: {1, 2} gives 10 coins, and {2, 9} is cut to the
    // third size, 20 energy.
    return {IntParams[0] == 1, kGifts[size_t(std::clamp(IntParams[1], 1, int(kGifts.size())) - 1)]};
  }
  // {30, 1, 15} costs 30 energy and gives 15 coins.
  if (ItemUnlockType == EnergyUnlockSendRewardItem && IntParams.size() == 3) {
    return {IntParams[1] == 1, IntParams[2]};
  }
  // An empty gift also has isCoin false, which reads as energy, so IsBottle has to check the count
  // too.
  return {};
}

int FogExplorationItemData::CoinCount() const {
  // Coins held by a thing that is paid with energy are left out, though Gift does return them.
  const bool isPickedUp = ItemUnlockType == FogExplorationItemUnlockType::SendRewardItem;
  return isPickedUp && Gift().isCoin ? Gift().count : 0;
}

bool FogExplorationItemData::IsBottle() const {
  return ItemUnlockType == FogExplorationItemUnlockType::SendRewardItem && !Gift().isCoin && Gift().count > 0;
}

bool FogExplorationItemData::IsBankKey() const {
  return ItemUnlockType == FogExplorationItemUnlockType::ClickHandToUnlockItem &&
         SpriteName == kBankKeySprite;
}

std::string ItemsToBytes(const std::vector<FogExplorationItemData>& items) {
  return storage::ToTagWire(FogExplorationMapItemDatas{items});
}
std::vector<FogExplorationItemData> ItemsFromBytes(std::string_view bytes) {
  return storage::FromTagWire<FogExplorationMapItemDatas>(bytes).Items;
}

bool MayUnlock(const FogExplorationItemData& item, const LandRecords& records) {
  using enum FogExplorationItemUnlockType;
  const auto isOpen = [&](int itemId) { return records.IsItemUnlock(itemId); };
  if (isOpen(item.ItemId) || (item.IsBornHide && !records.IsShown(item.ItemId))) return false;
  // Decided ahead of PreUnlockItemIds, which therefore play no part for things that are picked up.
  if (item.ItemUnlockType == SendRewardItem) return records.IsCloudAreaUnlocked(item.BelongCloudAreaId);
  if (!std::ranges::all_of(item.PreUnlockItemIds, isOpen)) return false;
  switch (item.ItemUnlockType) {
    case CollectEnergyItem:
    case MultiProgressItem:
    case EnergyUnlockSendRewardItem:
      return !item.IntParams.empty();
    case ClickHandToUnlockItem:
      return true;
    case CollectItemToUnlock:  // the last parameter is a text
      // {7, 8, 0} asks for tasks 7 and 8 and skips the 0 at the end.
      return item.IntParams.size() >= 2 && item.IntParams.size() <= 6 &&
             std::all_of(item.IntParams.begin(), item.IntParams.end() - 1,
                         [&](int taskId) { return records.IsTaskDone(taskId); });
    default:  // not by itself
      return false;
  }
}

}  // namespace exploration
