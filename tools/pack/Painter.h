#pragma once
// Draws layers.
#include <functional>
#include <vector>

#include "pack/Canvas.h"
#include "pack/Layer.h"

namespace pack {

// Gives the pixels of an icon, cut to what can be seen.
using FindIcon = std::function<const Canvas&(const std::string& icon)>;

Canvas Paint(const std::vector<Layer>& layers, int width, int height, const FindIcon& findIcon);

}  // namespace pack
