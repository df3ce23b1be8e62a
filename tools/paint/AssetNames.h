#pragma once
// The game shows nothing for a name that content doesn't have. Where our own content names something, a
// missing one is a slip, and is reported.
#include "paint/Packing.h"

namespace pack {

// Looks at all members that name a sprite, a font or a text look. What they name must be packed by now.
void CheckAssetNames(const engine::Json& json, const std::string& path, Packing& packing);

}  // namespace pack
