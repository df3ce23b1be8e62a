#pragma once
// Draws the frame. The loop calls DrawFrame at its place: Loop::Parts().draw = &Drawing::DrawFrame.
#include <vector>

#include "engine/draw/Picture.h"

namespace engine {

class CameraFrame;

class Drawing {
 public:
  static void DrawFrame();  // all cameras; nothing when there is no window
  // Whether the last call drew anything. Where all would look as it did before, it leaves the graphics chip
  // alone, and the window needn't be presented: phones have batteries.
  static bool HasChanged();
  static void DrawAnew();  // next time in any case: the screen has lost the picture

  // For weak chips: fewer pixels, that are stretched over the window, and fewer samples of each in pictures in depth.
  struct Detail {
    float resolution = 1;
    int samples = 4;
  };
  static void SetDetail(const Detail& detail);

  // The window's picture as drawn last: Drawing::Capture().ToPng(). Empty when there is no window.
  static Picture Capture();

  struct Counts {
    int drawCalls = 0, triangles = 0, renderers = 0;
    int holes = 0;  // parts that were left out, as their sheets are on the way
  };
  static Counts LastFrame();

 private:
  static void DrawIfChanged(const std::vector<CameraFrame>& frames);
  static void DrawWithPasses(std::vector<CameraFrame>& frames);
};

}  // namespace engine
