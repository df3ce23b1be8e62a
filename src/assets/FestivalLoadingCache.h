#pragma once
// Pictures for the page that opens the game during a festival. That page is shown before content and network
// are there, so both the pictures and when they hold lie on the phone from the last time.
//
//   if (auto manifest = FestivalLoadingCache::Read()) {
//     if (const auto* entry = FestivalLoadingCache::Select(*manifest, DateTime::UtcNow().Ticks())) ...
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"

namespace assets {

class FestivalLoadingCache {
 public:
  struct Entry {
    int id = 0;  // of the festival's skin
    std::string skin;
    int64_t startTicks = 0, endTicks = 0;
    std::string hash;  // of its picture; empty until that is stored
    FIELDS(id, skin, startTicks, endTicks, hash)
  };
  struct Manifest {
    int schema = 1;
    std::string product, appVersion;  // that wrote it
    std::string resourceVersion;
    int groupId = 0;
    std::string country;
    bool clockValid = false;  // the next two are the same moment, by the game's clock and by the phone's
    int64_t appTimeTicks = 0, utcTicks = 0;
    std::vector<Entry> entries;
    FIELDS(schema, product, appVersion, resourceVersion, groupId, country, clockValid, appTimeTicks, utcTicks,
           entries)
  };

  static std::string DirectoryPath();
  static std::optional<Manifest> Read();  // nothing when this version of the game didn't write it
  static const Entry* Select(const Manifest& manifest, int64_t utcTicks);  // null: the usual picture
  static void Save(const Manifest& manifest);

  static std::string WriteImage(std::string_view png);  // its hash; throws std::runtime_error
  // Nothing when it is missing or was changed.
  static std::optional<std::string> ReadImage(const Entry& entry);
  static void RemoveUnusedImages(const Manifest& manifest);
};

}  // namespace assets
