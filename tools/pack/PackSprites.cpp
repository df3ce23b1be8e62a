/*
 * Gathers sprites from JSON files and drawings into one list, divides them into atlases and paints
 * those for which no finished result is kept. Looks and icons have to be there before the list
 * reads anything. All names are announced before painting starts, and a single mistake up to then
 * ends the work.
 */
#include <algorithm>

#include "engine/base/JsonFields.h"
#include "engine/draw/SpriteFamilies.h"
#include "pack/Atlas.h"
#include "pack/Roads.h"
#include "pack/SpriteList.h"

namespace pack {
namespace {

// The names with a star, those that say most first.
std::string Families(const std::vector<AtlasEntry>& atlases) {
  engine::SpriteFamilies families;
  for (const AtlasEntry& atlas : atlases) {
    for (const SpriteEntry& sprite : atlas.sprites) {
      if (sprite.name.find('*') != std::string::npos) families.patterns.push_back(sprite.name);
    }
  }
  std::sort(families.patterns.begin(), families.patterns.end(),
            [](const std::string& a, const std::string& b) {
              // A longer pattern says more: "tile_red_*" comes before "tile_*". Equal lengths go
              // by the alphabet, so the order doesn't depend on that of the atlases.
              return a.size() != b.size() ? a.size() > b.size() : a < b;
            });
  return engine::ToJson(families).Dump();
}

}  // namespace

void PackSprites(Packing& packing) {
  Icons icons(packing.Modules().string());
  if (!icons.AreThere()) {
    packing.mistakes.Add("node_modules", 0, "the icons are missing; run tools/setup");
    return;
  }
  Looks looks;
  if (packing.Has("looks.json")) {
    if (auto json = packing.ReadJson("looks.json")) {
      looks.Read(*json, packing.Shown("looks.json"), packing.mistakes);
    }
  }
  SpriteList list(looks, icons, packing.mistakes);
  std::vector<std::string> files = packing.FilesIn("sprites");
  if (packing.Has("sprites.json")) files.insert(files.begin(), "sprites.json");
  for (const std::string& file : files) {
    if (auto json = packing.ReadJson(file)) list.Read(*json, packing.Shown(file));
  }
  for (const std::string& file : packing.FilesIn("drawings"))
    list.ReadSvg(packing.Read(file), packing.Shown(file));
  std::vector<AtlasEntry> atlases = list.Atlases(), changed;
  for (const AtlasEntry& atlas : atlases) {
    // Done before the return below, so that checks of sprite names still work when nothing is
    // painted.
    for (const SpriteEntry& sprite : atlas.sprites) packing.Announce("sprites/" + sprite.name);
  }
  packing.Add(std::string(engine::SpriteFamilies::File), Families(atlases), "sprites.json");
  if (!packing.mistakes.IsEmpty()) return;  // painting takes long, and nothing will be written

  for (AtlasEntry& atlas : atlases) {
    // The description is the key: an atlas whose description has a kept result is taken over
    // without painting. Its first sprite names the source, so an atlas can't be empty.
    if (auto made = packing.FindMade(Description(atlas))) {
      packing.AddAll(std::move(*made), atlas.sprites.front().file);
    } else {
      packing.progress("painting " + atlas.name + ": " + std::to_string(atlas.sprites.size()) + " sprites");
      changed.push_back(std::move(atlas));
    }
  }
  std::vector<std::vector<NamedFile>> made = PackAtlases(changed, icons);
  for (size_t i = 0; i < changed.size(); ++i) {
    // Must come before AddAll, which is handed the files by move. Entry i of the result belongs to
    // atlas i of those changed.
    packing.KeepMade(Description(changed[i]), made[i]);
    packing.AddAll(std::move(made[i]), changed[i].sprites.front().file);
  }
}

}  // namespace pack
