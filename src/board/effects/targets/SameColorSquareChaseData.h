#pragma once
// A lollipop with a square piece sends a whole swarm. This spreads it: no cell is chosen twice, and a kind
// of obstacle with many parts gets no more of the swarm than its share of all that is worth hitting.
#include <map>
#include <vector>

namespace board {

class Tiled;

struct SameColorSquareChaseData {
  int SamecolorSquareCount = 0;                       // of this swarm, still to choose
  std::vector<const Tiled*> SamecolorSquareTileds;    // chosen by it
  std::map<int, int> SameColorSquareChaseBlockTypes;  // by class type: how many more may choose it
  bool IsCheckBlockChaseMaxLimit = false;             // the shares have been dealt

  void Reset() { *this = {}; }
  void Begin(int squares) { *this = {.SamecolorSquareCount = squares}; }
  void OnChosen(const Tiled& tiled) {
    if (SamecolorSquareCount < 1) return;
    if (--SamecolorSquareCount == 0) return Reset();
    SamecolorSquareTileds.push_back(&tiled);
  }
};

}  // namespace board
