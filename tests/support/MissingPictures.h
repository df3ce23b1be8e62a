#pragma once
// Pictures that are still to come to the phone, by the names of their groups:
//
//   tests::MissingPictures season{{"season"}};
//   ...                                      // a new start
//   season.canCome = true;                   // with the next download
//   season.hasOlder = true;                  // those of before an update of the game
#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "assets/AssetManager.h"
#include "assets/ContentSupply.h"

namespace tests {

struct MissingPictures {
  explicit MissingPictures(const std::vector<std::string>& groups) {
    struct Supply : assets::ContentSupply {
      Supply(std::vector<std::string> late, const bool& can, const bool& has)
          : groups(std::move(late)), canCome(can), hasOlder(has) {}
      bool IsGroupReady(std::string_view name) override {
        return areHere || std::ranges::find(groups, name) == groups.end();
      }
      bool IsGroupHere(std::string_view name) override { return hasOlder || IsGroupReady(name); }
      engine::Task<bool> DownloadGroup(std::string name, assets::DownloadPriority, bool) override {
        areHere |= canCome;
        co_return IsGroupReady(name);
      }
      std::vector<std::string> groups;
      const bool &canCome, &hasOlder;
      bool areHere = false;
    };
    assets::AssetManager::SetSupply(std::make_unique<Supply>(groups, canCome, hasOlder));
  }
  ~MissingPictures() { assets::AssetManager::SetSupply(nullptr); }
  MissingPictures(const MissingPictures&) = delete;
  bool canCome = false, hasOlder = false;
};

}  // namespace tests
