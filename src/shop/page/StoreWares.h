#pragma once
// What the shop's page shows. A kind of ware without a line here isn't on it; whoever sells one adds it in the
// Register.cpp of its folder, with its tile if it has one of its own:
//
//   const core::Registration<StoreWares> s_wares([](StoreWares& wares) {
//     wares.Add(EnStoreWaresType::GiftBag, [](const StoreWaresInfo& ware) { return IsUnlocked(ware.ID); });
//     wares.AddTile<UICtrlWaresSeasonTicket>(EnStoreWaresDisplayStyle::enSeason);
//   });
#include <vector>

#include "core/Registration.h"
#include "shop/page/UICtrlWares.h"

namespace shop {

class StoreWares {
 public:
  using CouldShow = bool (*)(const StoreWaresInfo&);
  using OpenTile = UICtrlWaresBase* (*)(engine::Node* parent, WaresShown shown);

  // Without a condition it is always there.
  void Add(EnStoreWaresType type, CouldShow couldShow = nullptr) { m_types.push_back({type, couldShow}); }
  template <class Tile>
  void AddTile(EnStoreWaresDisplayStyle style) {
    m_tiles.push_back({style, [](engine::Node* parent, WaresShown shown) -> UICtrlWaresBase* {
                         return Tile::OpenChildUI(parent, std::move(shown));
                       }});
  }

  static std::vector<Ware> Listed();  // now, in the shop's order
  // Null when its style has no tile.
  static UICtrlWaresBase* Open(engine::Node* parent, WaresShown shown);

 private:
  static const StoreWares& All();
  std::vector<std::pair<EnStoreWaresType, CouldShow>> m_types;
  std::vector<std::pair<EnStoreWaresDisplayStyle, OpenTile>> m_tiles;
};

// Offers of their own that stand among the shop's.
struct OtherOffers {
  int count = 0;
  std::string names = "null";  // for reports: "weekend|team"
};
OtherOffers CountOtherOffers(const std::vector<Ware>& listed);

// The few wares that suit a player who lacks coins in the middle of something: offers, and packs and coins about the
// price step `rank` that he is used to; 0: any. `maxRank` is the highest that packs have.
std::vector<Ware> SelectForFold(const std::vector<Ware>& listed, int rank, int maxRank);

}  // namespace shop
