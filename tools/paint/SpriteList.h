#pragma once
// The sprites that content asks for: content/sprites.json and one file a feature in content/sprites/.
//
//   { "Interface": {                          an atlas: what it holds is loaded together
//       "scale": 1.25,                        pixels for each pixel of a page 1080 wide
//       "quality": 100,                       of its pages: from 95 on fine edges and soft gradients keep, less
//                                             takes less memory
//       "apart": true,                        a page for each sprite: of many heads, home shows one
//       "sprites": { "ui_common_coin": "🪙",
//                    "ButtonGreen": { "look": "button", "top": "#A8EE62" },
//                    "prize_{coin=🪙,gem=💎}": { "look": "badge", "icon": "{1}" } } } }
//
// Sprites drawn by hand need no entry: see Drawings.h. One of the list gives way to a drawing of its name. Each file of
// drawings is an atlas of its own, so that an obstacle takes memory only where it is met. An entry can give it a scale,
// or join several: "Garden": { "scale": 1, "drawings": ["garden"] }.
//
// A name that is written out wins over one that braces make. One with a star ("ui_tennis_*") stands for all
// names that fit it and have no sprite of their own.
#include <map>
#include <string>
#include <vector>

#include "paint/Drawings.h"
#include "paint/Icons.h"
#include "paint/Looks.h"

namespace pack {

constexpr int kPageSize = 2048;  // pixels of an atlas page; every phone can hold such a one

struct SpriteEntry {
  std::string name, file;
  int line = 0;
  bool fromPattern = false;
  Drawing drawing;
};

struct AtlasEntry {
  std::string name;
  float scale = 1.25f, quality = 90;
  bool apart = false;
  std::vector<SpriteEntry> sprites;  // by name
};

class SpriteList {
 public:
  SpriteList(const Looks& looks, const Icons& icons, Mistakes& mistakes)
      : m_looks(looks), m_icons(icons), m_mistakes(mistakes) {}
  void Read(const engine::Json& json, const std::string& file);
  // What a file of drawings holds: into an atlas of its name, unless one has it.
  void AddDrawings(std::vector<NamedDrawing> drawings, const std::string& file);
  std::vector<AtlasEntry> Atlases() const;  // by name

 private:
  void ReadAtlas(AtlasEntry& atlas, const engine::Json& json, const std::string& file);
  void Add(const std::string& atlas, SpriteEntry sprite);
  void CheckIcons(const Drawing& drawing, int line) const;

  const Looks& m_looks;
  const Icons& m_icons;
  Mistakes& m_mistakes;
  std::map<std::string, AtlasEntry> m_atlases;                          // without sprites
  std::map<std::string, std::string> m_drawings;                        // the atlas of a file of drawings
  std::map<std::string, std::pair<std::string, SpriteEntry>> m_places;  // sprite: its atlas and itself
};

}  // namespace pack
