/*
 * Collects sprites from lists and from drawings into one map by sprite name, m_places, and sorts
 * them into their atlases at the end. All lists have to be read before AddDrawings is called: it
 * looks up which atlas claimed a file, and its drawings replace listed sprites of the same name.
 * The other way round, a listed atlas or written name would clash with what a drawing had put
 * there. An atlas is entered before any of its sprites, which Atlases relies on.
 */
#include "paint/SpriteList.h"

#include <algorithm>
#include <filesystem>

#include "paint/Names.h"

namespace pack {
namespace {

using engine::FailField;
using engine::Json;

constexpr float kLargestScale = 4;

}  // namespace

void SpriteList::Read(const Json& json, const std::string& file) {
  m_mistakes.Catch(file, [&] {
    if (!json.IsObject()) FailField(json, "an object with the names of atlases was expected");
  });
  for (const auto& [name, atlas] : json.Members()) {
    m_mistakes.Catch(file, [&, &name = name, &atlas = atlas] {
      auto [at, isNew] = m_atlases.emplace(name, AtlasEntry{name});
      if (!isNew) FailField(atlas, "there is an atlas \"" + name + "\" already");
      ReadAtlas(at->second, atlas, file);
    });
  }
}

void SpriteList::ReadAtlas(AtlasEntry& atlas, const Json& json, const std::string& file) {
  for (const auto& [key, value] : json.Members()) {
    if (key == "scale") {
      engine::FromJson(value, atlas.scale);
      // Written as a negation so that NaN is refused too.
      if (!(atlas.scale > 0 && atlas.scale <= kLargestScale)) FailField(value, "\"scale\" must be up to 4");
    } else if (key == "quality") {
      engine::FromJson(value, atlas.quality);
      if (!(atlas.quality >= 0 && atlas.quality <= 100)) FailField(value, "\"quality\" must be 0 to 100");
    } else if (key == "apart") {
      engine::FromJson(value, atlas.apart);
    } else if (key == "drawings") {
      for (const Json& drawing : value.Items()) m_drawings[drawing.AsString()] = atlas.name;
    } else if (key != "sprites") {
      FailField(value, "\"" + key + "\" is not known here");
    }
  }
  // Read only after the other keys, as the size check needs the scale even where it stands below
  // the sprites.
  for (const auto& [pattern, entry] : json["sprites"].Members()) {
    m_mistakes.Catch(file, [&, &pattern = pattern, &entry = entry] {
      std::vector<ExpandedName> names;
      try {
        names = ExpandNames(pattern);
      } catch (const std::exception& e) {
        FailField(entry, "\"" + pattern + "\": " + e.what());
      }
      for (const ExpandedName& name : names) {
        Drawing drawing = m_looks.Draw(FillIn(entry, name.values));
        // The limit is 2032 pixels after scaling: at scale 1.25 a side of 1625 still fits, 1626
        // doesn't.
        if (std::max(drawing.size.x, drawing.size.y) * atlas.scale > kPageSize - 16) {
          FailField(entry, "the sprite is larger than a page of the atlas");
        }
        CheckIcons(drawing, entry.Line());
        Add(atlas.name, {name.name, file, entry.Line(), !name.values.empty(), std::move(drawing)});
      }
    });
  }
}

void SpriteList::AddDrawings(std::vector<NamedDrawing> drawings, const std::string& file) {
  const std::string name = std::filesystem::path(file).stem().string();
  const auto own = m_drawings.find(name);
  const std::string atlas = own == m_drawings.end() ? name : own->second;
  // Does nothing if the atlas is there, so a scale or quality from a list is kept.
  m_atlases.emplace(atlas, AtlasEntry{atlas});
  for (NamedDrawing& drawn : drawings) {
    auto [at, isNew] = m_places.try_emplace(drawn.name);
    const SpriteEntry& other = at->second.second;
    if (!isNew && other.line == 0)
      throw std::runtime_error("\"" + drawn.name + "\" is drawn in " + other.file + " already");
    at->second = {atlas, {drawn.name, file, 0, false, std::move(drawn.drawing)}};
  }
}

void SpriteList::Add(const std::string& atlas, SpriteEntry sprite) {
  auto [at, isNew] = m_places.try_emplace(sprite.name);
  if (!isNew) {
    const SpriteEntry& other = at->second.second;
    // Two written names or two from patterns clash. Otherwise the written one stays, whichever
    // came first.
    if (other.fromPattern == sprite.fromPattern) {
      throw engine::JsonError(
          "", sprite.line,
          "\"" + sprite.name + "\" stands at " + other.file + ":" + std::to_string(other.line) + " already");
    }
    if (sprite.fromPattern) return;
  }
  at->second = {atlas, std::move(sprite)};
}

void SpriteList::CheckIcons(const Drawing& drawing, int line) const {
  for (const Layer& layer : drawing.layers) {
    if (!layer.icon.empty() && !m_icons.Has(layer.icon)) {
      throw engine::JsonError("", line, "there is no icon \"" + layer.icon + "\"");
    }
  }
}

std::vector<AtlasEntry> SpriteList::Atlases() const {
  // Works on a copy, so m_atlases stays without sprites and a second call doesn't double them.
  std::map<std::string, AtlasEntry> atlases = m_atlases;
  for (const auto& [name, place] : m_places) atlases.at(place.first).sprites.push_back(place.second);
  std::vector<AtlasEntry> result;
  for (auto& [name, atlas] : atlases) {
    // An atlas can end up empty, for example when drawings in another one replaced all its
    // sprites.
    if (!atlas.sprites.empty()) result.push_back(std::move(atlas));
  }
  return result;
}

}  // namespace pack
