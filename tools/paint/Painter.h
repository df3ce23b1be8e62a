#pragma once
// Draws layers.
#include <functional>
#include <vector>

#include "paint/Icons.h"
#include "paint/Layer.h"

namespace pack {

// Gives the layer's icon, cut to what can be seen.
using FindIcon = std::function<const Icon&(const Layer& layer)>;

Canvas Paint(const std::vector<Layer>& layers, int width, int height, const FindIcon& findIcon);

}  // namespace pack
