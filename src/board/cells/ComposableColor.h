#pragma once

namespace board {

class Tiled;

// The colour that, dropped onto `landing`, would make a lollipop there at once or with one move; 0 for
// none. `automatic` also counts those that need no move. `feed` is the cell where new pieces of that column
// come in.
int FindComposableColor(const Tiled* landing, const Tiled& feed, bool automatic);

}  // namespace board
