#pragma once
// The page that opens the game is shown before content, tables and clock are there. So its picture for this festival
// and the next one is laid ready while the game runs, with when it holds: assets/FestivalLoadingCache.h keeps both.
#include <set>

#include "assets/FestivalLoadingCache.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"

namespace activities {

class FestivalLoadingPreloader : public core::SingletonBase<FestivalLoadingPreloader> {
 public:
  void Refresh();  // now and then

 private:
  using Entry = assets::FestivalLoadingCache::Entry;
  using Manifest = assets::FestivalLoadingCache::Manifest;
  void ListFestivals();
  void TakeTime();
  Entry* Kept(const Entry& entry);  // null when it is no longer on the list
  engine::Task<> Verify(Entry entry);
  void Fetch(const Entry& entry);
  engine::Task<> PrepareImage(Entry entry);
  void Save();

  std::optional<Manifest> m_manifest;
  std::set<std::string> m_downloading;  // groups, also those that have come
  std::set<std::string> m_verified;     // hashes of pictures, also of those that are being read
  std::string m_savedJson;
};

}  // namespace activities
