#pragma once
// Large sheets that come to a window for little: their sprites belong to several places and would better lie apart.
#include <string>
#include <vector>

#include "engine/content/Package.h"

namespace pack {

// A line for each: "Profile1, 4.1 million pixels: 3% of it in UICtrlHomepage".
std::vector<std::string> FindMixedSheets(const engine::Package& package);

}  // namespace pack
