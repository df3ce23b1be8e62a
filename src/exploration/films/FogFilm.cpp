#include "exploration/films/FogFilm.h"

#include <algorithm>
#include <map>

#include "assets/AssetManager.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "storage/TagWire.h"

namespace exploration {

using enum FogStoryMarkerType;

namespace {

std::map<int, FogFilms>& Lands() {
  static std::map<int, FogFilms> lands;
  return lands;
}

}  // namespace

std::vector<int> FogFilm::ShownItems() const {
  std::vector<int> items;
  for (const FogStoryEventMarker& marker : Markers) {
    if (marker.EventType == SetItemShowHide && marker.GetInt("Show") == 1) {
      items.push_back(marker.GetInt("ItemID"));
    }
  }
  return items;
}

std::vector<std::pair<int, bool>> FogFilm::Weather() const {
  std::map<int, bool> kinds;
  for (const FogStoryEventMarker& marker : Markers) {
    if (marker.EventType == SetWeatherEffect) {
      kinds[marker.GetInt("WeatherType")] = marker.GetInt("Show") == 1;
    }
  }
  return {kinds.begin(), kinds.end()};
}

std::string FogFilms::NameOf(int mapId) { return engine::Format("FogExplorationMap_{}_Films", mapId); }

const FogFilms& FogFilms::Of(int mapId) {
  const auto [films, isNew] = Lands().try_emplace(mapId);
  if (!isNew) return films->second;
  if (const auto bytes = assets::AssetManager::LoadTable(NameOf(mapId))) {
    try {
      films->second = storage::FromTagWire<FogFilms>(*bytes);
    } catch (const storage::WireError& error) {
      core::DebugView::Assert(engine::Format("{} can't be read: {}", NameOf(mapId), error.what()));
    }
  }
  return films->second;
}

void FogFilms::Replace(int mapId, FogFilms films) { Lands()[mapId] = std::move(films); }

const FogFilm* FogFilms::Find(std::string_view name) const {
  const auto film = std::ranges::find(Films, name, &FogFilm::Name);
  return film == Films.end() ? nullptr : &*film;
}

}  // namespace exploration
