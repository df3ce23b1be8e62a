/*
 * Reads the things of a land from its table on first demand and keeps them by map id for the life
 * of the program. Find goes through an index of positions in the list, not pointers, so the index
 * stays right when a land is copied or moved.
 */
#include "exploration/FogExplorationLand.h"

#include <map>

#include "assets/AssetManager.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "storage/Wire.h"

namespace exploration {
namespace {

std::map<int, FogExplorationLand>& Lands() {
  static std::map<int, FogExplorationLand> lands;
  return lands;
}

FogExplorationLand Read(int mapId) {
  const std::string name = engine::Format("FogExplorationMap_{}_MapItemDatas", mapId);
  const auto bytes = assets::AssetManager::LoadTable(name);
  if (!bytes) return {};
  try {
    return FogExplorationLand(ItemsFromBytes(*bytes));
  } catch (const storage::WireError& error) {
    core::DebugView::Assert(engine::Format("{} can't be read: {}", name, error.what()));
    return {};
  }
}

}  // namespace

FogExplorationLand::FogExplorationLand(std::vector<FogExplorationItemData> items)
    : m_items(std::move(items)) {
  // emplace leaves an existing key alone, so of two things with one ItemId the first is found.
  for (size_t i = 0; i < m_items.size(); ++i) m_index.emplace(m_items[i].ItemId, i);
}

// One that isn't there yet may still be downloaded.
const FogExplorationLand& FogExplorationLand::Of(int mapId) {
  FogExplorationLand& land = Lands()[mapId];
  // An empty result is not remembered as final: each later call reads again. Once filled, the land
  // stays put until Replace, which ends the life of pointers that Find gave out.
  if (land.IsEmpty()) land = Read(mapId);
  return land;
}

void FogExplorationLand::Replace(int mapId, FogExplorationLand land) { Lands()[mapId] = std::move(land); }

const FogExplorationItemData* FogExplorationLand::Find(int itemId) const {
  const auto found = m_index.find(itemId);
  return found == m_index.end() ? nullptr : &m_items[found->second];
}

}  // namespace exploration
