#pragma once
// "Red" for the red piece, as effects are named that come in the colour of a piece; empty for anything else.
#include <string>

#include "board/blockers/core/BlockerKinds.h"

namespace board {

inline std::string ColorName(int id) {
  constexpr const char* kNames[] = {"Red", "Green", "Blue", "Yellow", "Purple"};
  return IsBaseBlock(id) ? kNames[id - BlockerID::baseredid] : "";
}

}  // namespace board
