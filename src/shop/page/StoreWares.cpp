/*
 * Decides which wares the shop's page lists, which tile draws a ware, and which few are kept for
 * the folded page. Listed filters the shop's wares through the registered types, Open picks a tile
 * by display style, and both read the one table that All builds. CountOtherOffers and
 * SelectForFold work on a list that is handed to them and keep its order.
 */
#include "shop/page/StoreWares.h"

#include <algorithm>

#include "shop/purchase/IAPManager.h"
#include "shop/wares/ShopManager.h"

namespace shop {

const StoreWares& StoreWares::All() {
  // Built once, at the first call, and not refilled: a registration must be in place before the
  // page first asks.
  static const StoreWares all = [] {
    StoreWares wares;
    core::Registration<StoreWares>::FillAll(wares);
    return wares;
  }();
  return all;
}

std::vector<Ware> StoreWares::Listed() {
  const ShopManager& shop = ShopManager::Instance();
  std::vector<Ware> listed;
  for (const Ware& ware : shop.GetWaresLst()) {
    const auto& types = All().m_types;
    const auto type =
        std::find_if(types.begin(), types.end(), [&](const auto& each) { return each.first == ware->Type; });
    if (type == types.end() || !shop.IsStoreInfo(ware) || !IAPManager::Instance().IsSold(*ware)) continue;
    if (!type->second || type->second(*ware)) listed.push_back(ware);
  }
  return listed;
}

UICtrlWaresBase* StoreWares::Open(engine::Node* parent, WaresShown shown) {
  for (const auto& [style, open] : All().m_tiles) {
    if (style == shown.info->DisplayStyle) return open(parent, std::move(shown));
  }
  return nullptr;
}

OtherOffers CountOtherOffers(const std::vector<Ware>& listed) {
  using enum EnStoreWaresType;
  OtherOffers others{.names = ""};
  for (const Ware& ware : listed) {
    const auto type = ware->Type;
    if (type != ActivityGiftBag && type != GiftBag && type != DoubleGiftBags && type != TeamPacks) continue;
    if (others.count++ > 0) others.names += "|";
    others.names += ware->Name;
  }
  if (others.names.empty()) others.names = "null";
  return others;
}

std::vector<Ware> SelectForFold(const std::vector<Ware>& listed, int rank, int maxRank) {
  using enum EnStoreWaresType;
  constexpr int kPlaces = 4, kPlacesBesideOffers = 3, kManyOffers = 3;
  constexpr int kPacks = 2, kPlacesForSecondPack = 2;
  // isAbout takes a step and the one above it. The highest step has none above, so it looks one
  // lower: with rank and maxRank both 6, coinRank is 5 and steps 5 and 6 pass. Rank 0 stays 0,
  // which lets any pass.
  const int coinRank = rank > 0 && rank == maxRank ? rank - 1 : rank;
  const auto isAbout = [](const Ware& ware, int wanted) {
    return wanted == 0 || ware->GoodsRank == wanted || ware->GoodsRank == wanted + 1;
  };
  const auto isExactly = [=](const Ware& ware) { return rank == 0 || ware->GoodsRank == rank; };

  std::vector<Ware> selected;
  int places = 0, packs = 0, offers = CountOtherOffers(listed).count;
  bool hasScroller = false;  // the double gift bags and the team's pack share a place
  for (const Ware& ware : listed) {
    if (places == kPlaces || (offers >= kManyOffers && places == kPlacesBesideOffers)) break;
    bool isShown = true, isPack = false;
    switch (ware->Type) {
      case ActivityGiftBag:
      case GiftBag:
      case SeasonActivitySvip:
        ++offers;
        break;
      case DoubleGiftBags:
      case TeamPacks:
        ++offers;
        // From the second of these on, this gives back the place that ++places below takes again:
        // each is selected, but one place is counted.
        if (std::exchange(hasScroller, true)) --places;
        break;
      case Coin:
        isShown = isAbout(ware, coinRank);
        break;
      case FantasticPack:
        isPack = true;
        break;
      case SweetPack:
        isPack = true;
        isShown = isExactly(ware);
        break;
      case Normal:
        isPack = true;
        // With one pack chosen, places is at least 1, so a second fits only while nothing else has
        // been chosen.
        isShown = packs < kPacks && (packs == 0 || places < kPlacesForSecondPack) &&
                  (offers > 0 ? isExactly(ware) : isAbout(ware, coinRank));
        break;
      default:
        isShown = false;
    }
    if (!isShown) continue;
    selected.push_back(ware);
    ++places;
    packs += isPack;
  }
  return selected;
}

}  // namespace shop
