#pragma once
// Draws the frame. The loop calls DrawFrame at its place: Loop::Parts().draw = &Drawing::DrawFrame.
#include "engine/draw/Picture.h"

namespace engine {

class Drawing {
 public:
  static void DrawFrame();  // all cameras; nothing when there is no window

  // The window's picture as drawn last: Drawing::Capture().ToPng(). Empty when there is no window.
  static Picture Capture();

  struct Counts {
    int drawCalls = 0, triangles = 0, renderers = 0;
  };
  static Counts LastFrame();
};

}  // namespace engine
