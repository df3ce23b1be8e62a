/*
 * Shares out the files of one package among the groups to be served and the game's own pack.
 * WriteServed asks GroupOf where a file belongs and collects it in Parts, one for the first
 * package and one for the levels. Write then saves the groups, fills in their digests and sizes
 * and derives the version from the manifest. The manifests go into game.pack last, because they
 * are complete only after Write.
 */
#include "pack/Served.h"

#include <algorithm>

#include "assets/served/ContentManifest.h"
#include "config/CdnVersion.h"
#include "config/GameSettings.h"
#include "core/utils/Digests.h"
#include "engine/base/JsonFields.h"
#include "engine/content/Presets.h"
#include "engine/draw/SheetShape.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Files.h"

namespace pack {
namespace {

using assets::ContentManifest;
using assets::ServedGroup;
using engine::Files;
using engine::Package;
using engine::PackageWriter;

constexpr std::string_view kFile = "groups.json", kLevels = "levels/";

// Of a package, while its files are shared out.
struct Parts {
  std::map<std::string, PackageWriter> writers;
  ContentManifest manifest;

  void Add(const std::string& group, std::string_view name, std::string_view bytes) {
    writers[group].Add(std::string(name), std::string(bytes));
    // The manifest lists the bare name behind the last slash. Without a slash rfind gives npos,
    // and npos + 1 is 0, so the whole name stays.
    manifest.groups[group].assets.emplace_back(name.substr(name.rfind('/') + 1));
  }
};

std::string GroupOf(const Package& whole, const AssetGroups& groups, std::string_view name) {
  std::string file(name);
  // A sprite has to travel with its picture, so the patterns are tried on the picture's path
  // instead of its own.
  if (name.starts_with(engine::Sprite::Folder)) {
    engine::SpriteData sprite;
    engine::FromJson(engine::Json::Parse(whole.Find(name).value(), name), sprite);
    file = std::string(engine::Picture::Folder) + sprite.picture;
  }
  if (name.starts_with(engine::SheetShape::Folder))  // it is asked for with its picture
    file = std::string(engine::Picture::Folder).append(name.substr(engine::SheetShape::Folder.size()));
  // The first group with a fitting pattern wins; a file that fits none gets an empty name and
  // stays with the game.
  for (const auto& [group, patterns] : groups) {
    if (std::ranges::any_of(patterns, [&](const auto& each) { return engine::FitsPattern(file, each); }))
      return group;
  }
  return {};
}

void CheckPatterns(const Package& whole, const AssetGroups& groups) {
  const std::vector<std::string_view> names = whole.Names();
  for (const auto& [group, patterns] : groups) {
    for (const std::string& pattern : patterns) {
      // A pattern without a match stops the work before a file is written, as a misspelt one would
      // leave its files in game.pack unnoticed.
      if (std::ranges::none_of(names, [&](auto name) { return engine::FitsPattern(name, pattern); }))
        throw std::runtime_error(std::string(kFile) + ": " + group + ": nothing is called " + pattern);
    }
  }
}

// The version is made of what the groups hold.
void Write(Parts& parts, std::string_view package, const std::string& code, const std::string& folder) {
  const auto write = [&](const std::string& file, const std::string& bytes) {
    Files::Write(folder + "/" + assets::ServedName(code, file), bytes);
  };
  for (auto& [name, group] : parts.manifest.groups) {
    const std::string part = folder + "/part";
    parts.writers[name].Write(part);
    const std::string bytes = Files::Read(part).value();
    Files::Delete(part);
    group.sha256 = core::Utility::GenerateSHA256(bytes);
    group.size = int64_t(bytes.size());
    write(group.FileName(), bytes);
  }
  constexpr size_t kDigits = 12;
  std::string& version = parts.manifest.version;
  // The digest is taken before the version is set; the JSON below then carries it. Digests and
  // sizes of the groups have to be there by now, for they make the version change with the
  // content.
  version = core::Utility::GenerateSHA256(engine::ToJson(parts.manifest).Dump()).substr(0, kDigits);
  const std::string json = engine::ToJson(parts.manifest).Dump(), file = std::string(package) + "_" + version;
  write(file + ".bytes.ab", json);
  write(file + ".hash.ab", core::Utility::GenerateSHA256(json));
  const bool isLevels = package == assets::LevelPackageName;
  // The name of this file holds no version, so it can be found first and leads to the two above.
  write(std::string(package) + ".version.ab", isLevels ? "0," + version : version);
}

}  // namespace

AssetGroups ReadGroups(Packing& packing) {
  AssetGroups groups;
  const std::string file(kFile);
  if (!packing.Has(file)) return groups;
  packing.mistakes.Catch(packing.Shown(file),
                         [&] { engine::FromJson(engine::Json::Parse(packing.Read(file), file), groups); });
  return groups;
}

void WriteServed(const Package& whole, const AssetGroups& groups, const std::string& folder) {
  CheckPatterns(whole, groups);
  std::filesystem::create_directories(folder);
  config::GameSettings build;
  engine::FromJson(engine::Json::Parse(whole.Find("settings/GameSettings").value_or("{}"), "GameSettings"),
                   build);
  PackageWriter game;
  Parts first, levels;
  for (const std::string_view name : whole.Names()) {
    const std::string_view bytes = whole.Find(name).value();
    const std::string group = GroupOf(whole, groups, name);
    if (!group.empty()) first.Add(group, name, bytes);
    if (name.starts_with(kLevels)) levels.Add("levels", name, bytes);
    // The first group goes both into its package and into game.pack. So does a level that fits no
    // group, by way of the levels package, while files of other groups are left out of game.pack.
    if (group.empty() || group == assets::FirstGroup) game.Add(std::string(name), std::string(bytes));
  }
  // Set before Write, since the manifest goes into the version. The brackets also make the group
  // if no file fell into it.
  first.manifest.groups[std::string(assets::FirstGroup)].isBuiltIn = true;
  levels.manifest.groups["levels"].isBuiltIn = true;
  Write(first, assets::FirstPackageName, config::CdnVersion(), folder);
  // Version 1.2 with code 34 gives 1.2-34.
  Write(levels, assets::LevelPackageName, build.buildVersion + "-" + build.buildVersionCode, folder);
  for (const auto& [parts, package] :
       {std::pair(&first, assets::FirstPackageName), std::pair(&levels, assets::LevelPackageName)}) {
    game.Add(std::string(ContentManifest::Folder) + std::string(package),
             engine::ToJson(parts->manifest).Dump());
  }
  game.Write(folder + "/game.pack");
}

}  // namespace pack
