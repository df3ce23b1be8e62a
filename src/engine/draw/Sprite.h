#pragma once
// A named piece of a picture: what SpriteRenderer and the interface's images show. Usually one of many on an
// atlas page made by tools/pack; code can make others.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Math.h"
#include "engine/content/Content.h"
#include "engine/draw/Texture.h"

namespace engine {

// A sprite as it lies in the packages. Everything is in pixels of its picture.
struct SpriteData {
  std::string picture;                           // "Atlas3", in the folder pictures/
  int x = 0, y = 0, width = 0, height = 0;       // where it lies there, from the picture's top left corner
  int fullWidth = 0, fullHeight = 0;             // before empty edges were cut off; 0: none were
  int cutLeft = 0, cutTop = 0;                   // how much was cut off there
  int left = 0, bottom = 0, right = 0, top = 0;  // nine-slice borders, of the full sprite
  Vec2 pivot{0.5f, 0.5f};                        // of the full sprite; (0, 0) is its lower left corner
  float pixelsPerUnit = 100;
  FIELDS(picture, x, y, width, height, fullWidth, fullHeight, cutLeft, cutTop, left, bottom, right, top,
         pivot, pixelsPerUnit)

  std::string Encode() const;  // the bytes for "sprites/<name>"
};

// Widths of the four edges that keep their size when a sprite is stretched.
struct Border {
  float left = 0, bottom = 0, right = 0, top = 0;
};

class Sprite {
 public:
  static constexpr std::string_view Folder = "sprites/";
  static std::shared_ptr<const Sprite> Decode(std::string_view name, std::string_view bytes);

  // A part of a picture, in pixels from its lower left corner; all of it when left out.
  static std::shared_ptr<Sprite> Create(Asset<Texture> texture, Rect part = {}, Vec2 pivot = {0.5f, 0.5f},
                                        float pixelsPerUnit = 100, Border border = {});

  const std::string& Name() const { return m_name; }
  void SetName(std::string name) { m_name = std::move(name); }
  const Asset<Texture>& Picture() const { return m_texture; }
  Vec2 PixelSize() const { return m_pixelSize; }  // with its empty edges
  float PixelsPerUnit() const { return m_pixelsPerUnit; }
  Vec2 Pivot() const { return m_pivot; }              // 0 to 1; (0, 0) is the lower left corner
  const Border& Borders() const { return m_border; }  // in pixels

  // In units, around its pivot.
  Rect Bounds() const;  // with its empty edges: this is what layouts and colliders go by
  Rect DrawnBounds() const { return m_drawn; }  // what has pixels
  Rect DrawnUv() const { return m_uv; }         // the same in its picture; (0, 0) is the lower left corner
  Rect FullUv() const;  // of Bounds, so that slicing can work with whole sprites; may reach over neighbours

  // Draws these triangles in place of the rectangle. Positions are in units around the pivot.
  struct Corner {
    Vec2 position, uv;
  };
  void SetGeometry(std::vector<Corner> corners, std::vector<uint16_t> triangles);
  const std::vector<Corner>& Corners() const { return m_corners; }  // empty for a plain rectangle
  const std::vector<uint16_t>& Triangles() const { return m_triangles; }

 private:
  std::string m_name;
  Asset<Texture> m_texture;
  Vec2 m_pixelSize, m_pivot;
  float m_pixelsPerUnit = 100;
  Border m_border;
  Rect m_drawn, m_uv;
  std::vector<Corner> m_corners;
  std::vector<uint16_t> m_triangles;
};

}  // namespace engine
