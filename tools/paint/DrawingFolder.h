#pragma once
// What the files of content/drawings/ hold. To take one apart, with all that it borrows from others, takes long. So the
// list of its sprites is kept beside the painted sheets, and their texts are put together only where they are painted.
#include <map>
#include <string>
#include <vector>

#include "paint/Packing.h"
#include "paint/SpriteList.h"

namespace pack {

class DrawingFolder {
 public:
  DrawingFolder(Packing& packing, Icons& icons);
  void ListSprites(SpriteList& list);
  // For those that have none yet.
  void PutTexts(std::vector<AtlasEntry>& atlases);

 private:
  struct File {
    std::string text;
    Borrowed borrowed;
    uint64_t version = 0;  // changes with all that is drawn there
    bool isVersionWhole = false;  // what it borrows is part of it
  };
  static std::string PathOf(const std::string& name) { return "drawings/" + name + ".svg"; }
  uint64_t VersionOf(const std::string& path);
  std::vector<NamedDrawing> Read(const std::string& path) const;

  Packing& m_packing;
  Icons& m_icons;
  std::map<std::string, File> m_files;  // by path
};

}  // namespace pack
