#include <algorithm>
#include <iterator>

#include "engine/base/InParallel.h"
#include "engine/base/JsonFields.h"
#include "engine/content/Presets.h"
#include "engine/draw/SpriteFamilies.h"
#include "paint/Atlas.h"
#include "paint/DrawingFolder.h"
#include "paint/Roads.h"
#include "paint/SpriteList.h"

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
              return a.size() != b.size() ? a.size() > b.size() : a < b;
            });
  return engine::ToJson(families).Dump();
}

// A sheet in sheets.json: of drawings that leave that of their file, or of copies.
struct OwnSheet {
  std::vector<std::string> apart, small;
  float scale = 0;  // 0: that of their file
  FIELDS(apart, small, scale)
};

AtlasEntry Gather(const std::vector<AtlasEntry>& atlases, const std::vector<std::string>& patterns,
                  const engine::Json& entry) {
  AtlasEntry found;
  for (const std::string& pattern : patterns) {
    const size_t before = found.sprites.size();
    for (const AtlasEntry& atlas : atlases) {
      for (const SpriteEntry& sprite : atlas.sprites) {
        if (!engine::FitsPattern(sprite.name, pattern)) continue;
        found.scale = atlas.scale, found.quality = atlas.quality;
        found.sprites.push_back(sprite);
      }
    }
    if (found.sprites.size() == before) engine::FailField(entry, "no drawing is called " + pattern);
  }
  return found;
}

// Some drawings are seen without the rest of their file, and leave its sheet. Of others there are small copies.
void PutApart(const engine::Json& sheets, std::vector<AtlasEntry>& atlases) {
  for (const auto& [name, entry] : sheets.Members()) {
    OwnSheet sheet;
    if (entry.IsString()) {
      sheet.apart = {entry.AsString()};
    } else {
      FromJson(entry, sheet);
    }
    AtlasEntry own = Gather(atlases, sheet.apart.empty() ? sheet.small : sheet.apart, entry);
    if (sheet.scale > 0) own.scale = sheet.scale;
    for (const std::string& pattern : sheet.apart) {
      for (AtlasEntry& atlas : atlases) {
        std::erase_if(atlas.sprites,
                      [&](const SpriteEntry& sprite) { return engine::FitsPattern(sprite.name, pattern); });
      }
    }
    if (sheet.apart.empty()) {
      for (SpriteEntry& copy : own.sprites) copy.name += "_small";
    }
    own.name = name;
    atlases.push_back(std::move(own));
  }
  std::erase_if(atlases, [](const AtlasEntry& atlas) { return atlas.sprites.empty(); });
}

// What the game has drawn itself in place of ready-made icons.
void ReadSigns(Packing& packing, Icons& icons) {
  for (const std::string& file : packing.FilesIn("signs"))
    icons.AddSign(std::filesystem::path(file).stem().string(), packing.Read(file));
  if (!packing.Has("signs.json")) return;
  packing.mistakes.Catch(packing.Shown("signs.json"), [&] {
    const engine::Json signs = engine::Json::Parse(packing.Read("signs.json"), "signs.json");
    for (const auto& [character, name] : signs.Members()) icons.LetStandFor(character, name.AsString());
  });
}

}  // namespace

void PackSprites(Packing& packing) {
  Icons icons(packing.Modules().string());
  if (!icons.AreThere()) {
    packing.mistakes.Add("node_modules", 0, "the icons are missing; run tools/setup");
    return;
  }
  ReadSigns(packing, icons);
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
  DrawingFolder drawings(packing, icons);
  drawings.ListSprites(list);
  std::vector<AtlasEntry> atlases = list.Atlases(), changed;
  if (packing.Has("sheets.json")) {
    packing.mistakes.Catch(packing.Shown("sheets.json"), [&] {
      if (auto sheets = packing.ReadJson("sheets.json")) PutApart(*sheets, atlases);
    });
  }
  for (const AtlasEntry& atlas : atlases) {
    for (const SpriteEntry& sprite : atlas.sprites) packing.Announce("sprites/" + sprite.name);
  }
  packing.Add(std::string(engine::SpriteFamilies::File), Families(atlases), "sprites.json");
  if (!packing.mistakes.IsEmpty()) return;  // painting takes long, and nothing will be written

  std::vector<std::string> descriptions(atlases.size());
  std::vector<std::optional<std::vector<NamedFile>>> kept(atlases.size());
  engine::InParallel(atlases.size(), [&](size_t i) {
    descriptions[i] = Description(atlases[i], icons);
    kept[i] = packing.FindMade(descriptions[i]);
  });
  for (size_t i = 0; i < atlases.size(); ++i) {
    if (kept[i]) {
      packing.AddAll(std::move(*kept[i]), atlases[i].sprites.front().file);
    } else {
      packing.progress("painting " + atlases[i].name + ": " + std::to_string(atlases[i].sprites.size()) +
                       " sprites");
      changed.push_back(std::move(atlases[i]));
    }
  }
  drawings.PutTexts(changed);
  std::vector<std::vector<NamedFile>> made = PackAtlases(changed, icons);
  engine::InParallel(changed.size(), [&](size_t i) {
    AddShapes(made[i]);
    packing.KeepMade(Description(changed[i], icons), made[i]);
  });
  for (size_t i = 0; i < changed.size(); ++i)
    packing.AddAll(std::move(made[i]), changed[i].sprites.front().file);
}

}  // namespace pack
