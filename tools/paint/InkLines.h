#pragma once
// Turns a softly shaded icon into something drawn: few clear tones, and ink where they meet.
#include "paint/Canvas.h"

namespace pack {

// The lines are so many pixels wide.
Canvas WithInkLines(const Canvas& icon, float width);

}  // namespace pack
