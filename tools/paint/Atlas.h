#pragma once
// Paints the sprites of an atlas and lays them out on as few pages as they need. Equal drawings lie there
// once, whatever their number of names.
#include <string>
#include <vector>

#include "paint/Packing.h"
#include "paint/SpriteList.h"

namespace pack {

// Everything that the result depends on, so that an atlas that didn't change needn't be painted again.
std::string Description(const AtlasEntry& atlas, const Icons& icons);

// For each atlas its pages and its sprites.
std::vector<std::vector<NamedFile>> PackAtlases(const std::vector<AtlasEntry>& atlases, Icons& icons);

}  // namespace pack
