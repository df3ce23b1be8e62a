#pragma once
// Paints pictures in depth, for the back end over OpenGL ES: first what the sun sees, for the shadows, then everything
// with several samples a pixel, and then once more from behind, a little larger, for the ink.
#include <map>

#include "engine/draw/Solids.h"

namespace engine {

class SolidPainter {
 public:
  static inline int Samples = 4;  // a pixel; 0: one, without any smoothing
  uint32_t CreateShape(const SolidMesh& mesh);
  void FreeShape(uint32_t shape);
  bool Paint(uint32_t target, int width, int height, const SolidPicture& picture);

 private:
  struct Shape {
    uint32_t array = 0, buffers[2] = {};
    int count = 0;
  };
  bool Prepare();  // the next piece of what it needs; true once all is there
  void End();      // with the last shape goes what the pictures took: as much as some screens
  void Resize(int width, int height);
  void DrawAll(const SolidPicture& picture, const Matrix& view, Vec2 ink) const;

  std::map<uint32_t, Shape> m_shapes;
  int m_prepared = 0;  // pieces
  uint32_t m_program = 0, m_shadow = 0, m_shadowTarget = 0;
  uint32_t m_target = 0, m_layers[2] = {};  // colours and depths, with their samples
  int m_width = 0, m_height = 0;
  int m_view = -1, m_light = -1, m_place = -1, m_color = -1, m_eye = -1, m_sun = -1, m_ink = -1,
      m_inkColor = -1, m_paint = -1, m_paintPlace = -1;
};

}  // namespace engine
