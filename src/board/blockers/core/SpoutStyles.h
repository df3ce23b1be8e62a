#pragma once
// What the styles of several spawners begin with.
#include "board/blockers/core/Spout.h"

namespace board {

// Something small throws out of its top, a third of a second after the hit.
constexpr Spout::Style SmallSpoutStyle() {
  constexpr float kThrows = 0.333333f;
  return {.Pop_Time = kThrows,
          .PopEnd_Time = kThrows,
          .PopFail_Time = kThrows,
          .PopY_Offset = 0.25f,
          .Orgin_Scale = 0.4f};
}

}  // namespace board
