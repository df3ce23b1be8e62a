/*
 * Walks through a JSON value at every depth and reports names of sprites, fonts and text looks
 * that the packing doesn't know.
 */
#include "paint/AssetNames.h"

namespace pack {
namespace {

struct Member {
  std::string_view name, folder;
};
// A folder ends in a slash because the name is put right behind it: look with the value title asks
// for textlooks/title.
constexpr Member kMembers[] = {
    {"sprite", "sprites/"},   {"pressedSprite", "sprites/"}, {"disabledSprite", "sprites/"},
    {"IconName", "sprites/"}, {"IconShadow", "sprites/"},    {"look", "textlooks/"},
    {"font", "fonts/"},
};

}  // namespace

void CheckAssetNames(const engine::Json& json, const std::string& path, Packing& packing) {
  for (const engine::Json& item : json.Items()) CheckAssetNames(item, path, packing);
  for (const auto& [key, value] : json.Members()) {
    CheckAssetNames(value, path, packing);
    for (const Member& member : kMembers) {
      const std::string& name = value.AsString();
      // An empty name asks for nothing and is no mistake.
      if (key != member.name || name.empty() || packing.Knows(std::string(member.folder) + name)) continue;
      packing.mistakes.Add(packing.Shown(path), value.Line(),
                           "there is no \"" + name + "\" in " + std::string(member.folder));
    }
  }
}

}  // namespace pack
