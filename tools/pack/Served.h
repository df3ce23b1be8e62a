#pragma once
// What a content server offers, made out of a finished package: a file for each group of content/groups.json, one for
// the levels, and what tells a game of them. Files are added, never changed: games of earlier versions ask for theirs.
#include <map>
#include <string>
#include <vector>

#include "engine/content/Package.h"
#include "paint/Packing.h"

namespace pack {

using AssetGroups = std::map<std::string, std::vector<std::string>>;  // patterns by the group's name

AssetGroups ReadGroups(Packing& packing);

// Throws std::runtime_error when a pattern fits nothing. Also writes FOLDER/game.pack: the game as phones get it, without what can be fetched.
void WriteServed(const engine::Package& whole, const AssetGroups& groups, const std::string& folder);

}  // namespace pack
