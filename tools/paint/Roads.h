#pragma once
// The roads from content to package that take long, and don't ask the game.
#include "paint/Packing.h"

namespace pack {

void PackMotion(Packing& packing);  // clips.json, particles.json, sounds.json, motion/
// With a feature's own piece, whose lists go first: of the rules the first that fits counts.
engine::Json JoinMotion(engine::Json whole, const engine::Json& piece);
void PackSprites(Packing& packing);  // looks.json, sprites.json, sprites/, drawings/
// To the sheets of an atlas: engine/draw/SheetShape.h.
void AddShapes(std::vector<NamedFile>& atlas);

}  // namespace pack
