#pragma once
// What a server offers of a package in one of its versions, and where its files are. A file is called after its
// contents wherever it lies, so each version has files of its own, and none that is there is written over.
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"

namespace assets {

// Assets that are fetched together: one file.
struct ServedGroup {
  std::string sha256;
  int64_t size = 0;
  bool isBuiltIn = false;           // comes with the game
  std::vector<std::string> assets;  // by the names that the game asks for
  FIELDS(sha256, size, isBuiltIn, assets)

  std::string FileName() const { return sha256 + ".ab"; }
};

struct ContentManifest {
  std::string version;
  std::map<std::string, ServedGroup> groups;
  FIELDS(version, groups)

  // Throws std::runtime_error unless all of it makes sense: it comes from outside.
  static ContentManifest Read(std::string_view json);

  static constexpr std::string_view Folder = "manifests/";  // of those that come with the game, by package
};

// The packages, and in each the group that has a part of its own.
inline constexpr std::string_view FirstPackageName = "App2", FirstGroup = "First";  // what the start needs
inline constexpr std::string_view LevelPackageName = "LevelPackage";  // a group for each group of players

// May stand in a file's name and in an address.
bool IsSafeVersion(std::string_view version);
// "levelconfig-plumvex-CODE-FILE", on any content server.
std::string ServedName(std::string_view versionCode, std::string_view file);

}  // namespace assets
