#pragma once
// Turns a sprite into the triangles of an image. Places within the sprite go from (0, 0) at its lower left
// corner to (1, 1), empty edges included; what lies there is left out.
#include "engine/draw/SpriteShape.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"

namespace engine {

class ImageMesh {
 public:
  ImageMesh(GraphicMesh& mesh, const Sprite* sprite, uint32_t color);

  void AddPart(const Rect& place, const Rect& part);  // that part of the sprite, stretched over the place
  void AddStretched(const Rect& place, const SpriteStretch& how);
  void AddFilled(const Rect& place, FillMethod method, FillOrigin origin, bool clockwise, float amount);

 private:
  struct Corner {
    Vec2 place, part;
  };
  void AddTriangle(const Corner& a, const Corner& b, const Corner& c);
  Vec2 UvOf(Vec2 part) const;

  GraphicMesh& m_mesh;
  const Sprite* m_sprite;
  uint32_t m_color;
  Rect m_drawn{0, 0, 1, 1};  // the part of the sprite that has pixels
  Rect m_uv{0, 0, 1, 1};     // of that part
};

}  // namespace engine
