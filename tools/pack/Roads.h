#pragma once
// The roads from content to package, one for each kind. Each walks its files, reports what is wrong with them
// and adds what the game loads.
#include "pack/Packing.h"

namespace pack {

void PackAssets(Packing& packing);     // textlooks/, materials/ and others that the game reads as they stand
void PackFonts(Packing& packing);      // fonts.json
void PackMotion(Packing& packing);     // clips.json, particles.json, sounds.json, motion/
void PackSprites(Packing& packing);    // looks.json, sprites.json, sprites/, drawings/
void PackTables(Packing& packing);     // tables/, levels/, texts/, settings/
void PackTemplates(Packing& packing);  // templates/; last, since they name what the others pack

}  // namespace pack
