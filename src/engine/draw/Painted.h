#pragma once
// How often each point of the window is painted, and by what: the work of the graphics chip, and a phone's battery. It is
// counted from what is drawn, so it is the same on every machine.
//
//   const Painted painted = CountPainted();
//   painted.times             // 2.5: as much as two and a half windows
//   painted.parts[0]          // {"Home/Ground", 0.9, 1}: what paints most comes first
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/DrawList.h"

namespace engine {

struct Painted {
  struct Part {
    std::string name;  // of its node, below those above it
    double times = 0;
    int triangles = 0;
  };
  double times = 0;
  std::vector<Part> parts;

  // What the chip does for this list, when its view is so large a part of the window.
  void Add(DrawList& list, const Affine& toView, double shareOfWindow);
  void Sort();

 private:
  void Add(const std::string& name, double times, int triangles);
};

Painted CountPainted();  // draws the window anew; nothing without one

}  // namespace engine
