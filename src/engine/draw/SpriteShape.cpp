#include "engine/draw/SpriteShape.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Sprite.h"

namespace engine {
namespace {

constexpr int kMostTiles = 120;  // along one axis: all of them fit into one mesh

// One axis of the sprite, in pixels, and of the texture.
struct Axis {
  float pixels, low, high;     // length and borders
  float uvStart, uvPerPixel;   // of the whole sprite, empty edges included
  float drawnStart, drawnEnd;  // in the texture: beyond lie its neighbours
};

// A part of the place, and what it shows of the texture.
struct Part {
  float from, to, uvFrom, uvTo;
  bool isMiddle;
};

// Cuts a length of the place into border, middle or tiles, border.
std::vector<Part> Cut(const Axis& axis, float start, float length, const SpriteStretch& how) {
  std::vector<Part> parts;
  auto add = [&](float from, float to, float pixelFrom, float pixelTo, bool isMiddle = false) {
    if (to - from < 1e-6f || pixelTo <= pixelFrom) return;
    Part part{start + from, start + to, axis.uvStart + pixelFrom * axis.uvPerPixel,
              axis.uvStart + pixelTo * axis.uvPerPixel, isMiddle};
    const float perUv = (part.to - part.from) / (part.uvTo - part.uvFrom);
    if (part.uvFrom < axis.drawnStart) {
      part.from += (axis.drawnStart - part.uvFrom) * perUv;
      part.uvFrom = axis.drawnStart;
    }
    if (part.uvTo > axis.drawnEnd) {
      part.to -= (part.uvTo - axis.drawnEnd) * perUv;
      part.uvTo = axis.drawnEnd;
    }
    if (part.uvTo > part.uvFrom) parts.push_back(part);
  };
  const float borders = axis.low + axis.high;
  const float unit = borders > 0 ? std::min(how.unitsPerPixel, length / borders) : how.unitsPerPixel;
  const float low = axis.low * unit, high = axis.high * unit, middle = length - low - high;
  const float middleStart = axis.low, middleEnd = axis.pixels - axis.high;
  add(0, low, 0, middleStart);
  if (how.isTiled) {
    float tile = std::max((middleEnd - middleStart) * how.unitsPerPixel, middle / kMostTiles);
    if (how.isWhole && low > 0 && high > 0 && middle > 0)
      tile = middle / std::max(1.0f, std::round(middle / tile));
    // Half a pixel less on each side, or the seams would show a breath of what lies beside the tile.
    const float first = middleStart + 0.5f, pixels = middleEnd - middleStart - 1;
    for (float at = 0; at < middle - 1e-4f * tile; at += tile) {
      const float shown = std::min(tile, middle - at);
      add(low + at, low + at + shown, first, first + pixels * shown / tile, true);
    }
  } else {
    add(low, low + middle, middleStart, middleEnd, true);
  }
  add(length - high, length, middleEnd, axis.pixels);
  return parts;
}

}  // namespace

std::vector<SpritePiece> StretchSprite(const Sprite& sprite, const Rect& place, const SpriteStretch& how) {
  const Border& border = sprite.Borders();
  const Vec2 pixels = sprite.PixelSize();
  const Rect uv = sprite.FullUv(), drawn = sprite.DrawnUv();
  const Axis across{pixels.x, border.left, border.right, uv.x, uv.width / pixels.x, drawn.x, drawn.Right()};
  const Axis up{pixels.y, border.bottom, border.top, uv.y, uv.height / pixels.y, drawn.y, drawn.Top()};
  std::vector<SpritePiece> pieces;
  const std::vector<Part> columns = Cut(across, place.x, place.width, how);
  for (const Part& row : Cut(up, place.y, place.height, how)) {
    for (const Part& column : columns) {
      if (row.isMiddle && column.isMiddle && !how.fillCenter) continue;
      pieces.push_back({{column.from, row.from, column.to - column.from, row.to - row.from},
                        {column.uvFrom, row.uvFrom, column.uvTo - column.uvFrom, row.uvTo - row.uvFrom}});
    }
  }
  return pieces;
}

}  // namespace engine
