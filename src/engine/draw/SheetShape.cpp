/*
 * Reads sheet shapes and uses them to narrow a sprite to its filled parts, falling back to its
 * whole drawn bounds.
 */
#include "engine/draw/SheetShape.h"

#include <cmath>

#include "engine/base/JsonFields.h"
#include "engine/draw/Sprite.h"

namespace engine {

std::shared_ptr<const SheetShape> SheetShape::Decode(std::string_view name, std::string_view bytes) {
  auto shape = std::make_shared<SheetShape>();
  FromJson(Json::Parse(bytes, name), *shape);
  return shape;
}

std::vector<Rect> FilledParts(const Sprite& sprite) {
  const Rect all = sprite.DrawnBounds(), uv = sprite.DrawnUv();
  const SheetShape* shape = sprite.Picture() ? sprite.Picture()->Shape() : nullptr;
  if (!shape || all.IsEmpty()) return {all};
  const float width = float(sprite.Picture()->Width()), height = float(sprite.Picture()->Height());
  // uv counts from the bottom, the sheet from the top: a uv top of 0.75 on 1000 pixels gives 250.
  const float left = uv.x * width, top = (1 - uv.Top()) * height;  // in pixels of the sheet
  for (const SheetShape::Airy& airy : shape->airy) {
    // Up to one pixel of difference is allowed, as left and top are computed from floats.
    if (std::abs(airy.place.x - left) > 1 || std::abs(airy.place.y - top) > 1) continue;
    const float unit = all.width / airy.place.width;
    std::vector<Rect> parts;
    for (const Rect& part : airy.filled) {
      // Turns y around: at 0.01 units per pixel, a part reaching 80 pixels down starts 0.8 below
      // the sprite's top.
      parts.push_back({all.x + (part.x - airy.place.x) * unit, all.Top() - (part.Top() - airy.place.y) * unit,
                       part.width * unit, part.height * unit});
    }
    return parts;
  }
  return {all};
}

}  // namespace engine
