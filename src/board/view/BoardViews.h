#pragma once
// What a rule shows in passing; nothing while the board isn't shown.
#include "board/cells/Tiled.h"

namespace board {

void ShowComposeFlight(const Blocker& piece, const Tiled& to);  // into the cell where a special piece is born
void ShowSwap(const Tiled& src, const Tiled& dest, bool isBackMove);

}  // namespace board
