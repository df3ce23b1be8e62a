#pragma once
// All that stands on a land, as the packer has written it from its drawing.
//
//   const FogExplorationLand& land = FogExplorationLand::Of(1);
//   if (const auto* item = land.Find(12)) ...
#include <unordered_map>

#include "exploration/FogExplorationItemData.h"

namespace exploration {

class FogExplorationLand {
 public:
  static const FogExplorationLand& Of(int mapId);           // read once; empty when there is none
  static void Replace(int mapId, FogExplorationLand land);  // for tests

  FogExplorationLand() = default;
  explicit FogExplorationLand(std::vector<FogExplorationItemData> items);

  bool IsEmpty() const { return m_items.empty(); }
  const std::vector<FogExplorationItemData>& Items() const { return m_items; }
  const FogExplorationItemData* Find(int itemId) const;  // null when there is none; the first of two

 private:
  std::vector<FogExplorationItemData> m_items;
  std::unordered_map<int, size_t> m_index;
};

}  // namespace exploration
