#pragma once
// JSON as our content files are written by hand: whatever fits stands on one line.
#include <string>

#include "engine/base/Json.h"

namespace engine {

std::string CompactJson(const Json& json);  // ends with a new line

}  // namespace engine
