#include "engine/draw/SpriteShape.h"

#include <algorithm>

#include "engine/draw/Sprite.h"

namespace engine {
namespace {

constexpr int kMostTiles = 100;  // along one axis; a tile of a pixel on a whole page would need thousands

// One axis of the sprite, in pixels, and of the texture.
struct Axis {
  float pixels, low, high;  // length and borders
  float pixelsPerUnit;
  float uvStart, uvPerPixel;   // of the whole sprite, empty edges included
  float drawnStart, drawnEnd;  // in the texture: beyond lie its neighbours
};

// A stretch of the place, and what it shows of the texture.
struct Stretch {
  float from, to, uvFrom, uvTo;
};

// Cuts a length of the place into stretches: border, middle or tiles, border.
std::vector<Stretch> Cut(const Axis& axis, float start, float length, bool isTiled) {
  std::vector<Stretch> stretches;
  auto add = [&](float from, float to, float pixelFrom, float pixelTo) {
    if (to - from < 1e-6f || pixelTo <= pixelFrom) return;
    Stretch s{start + from, start + to, axis.uvStart + pixelFrom * axis.uvPerPixel,
              axis.uvStart + pixelTo * axis.uvPerPixel};
    const float perUv = (s.to - s.from) / (s.uvTo - s.uvFrom);
    if (s.uvFrom < axis.drawnStart)
      s.from += (axis.drawnStart - s.uvFrom) * perUv, s.uvFrom = axis.drawnStart;
    if (s.uvTo > axis.drawnEnd) s.to -= (s.uvTo - axis.drawnEnd) * perUv, s.uvTo = axis.drawnEnd;
    if (s.uvTo > s.uvFrom) stretches.push_back(s);
  };
  const float borders = (axis.low + axis.high) / axis.pixelsPerUnit;
  const float fit = borders > length && borders > 0 ? length / borders : 1;
  const float low = axis.low / axis.pixelsPerUnit * fit, high = axis.high / axis.pixelsPerUnit * fit;
  const float middle = length - low - high, middleEnd = axis.pixels - axis.high;
  add(0, low, 0, axis.low);
  if (isTiled) {
    const float tile = std::max((middleEnd - axis.low) / axis.pixelsPerUnit, middle / kMostTiles);
    for (float at = 0; at < middle - 1e-5f; at += tile) {
      const float part = std::min(tile, middle - at);
      add(low + at, low + at + part, axis.low, axis.low + (middleEnd - axis.low) * part / tile);
    }
  } else {
    add(low, low + middle, axis.low, middleEnd);
  }
  add(length - high, length, middleEnd, axis.pixels);
  return stretches;
}

std::vector<SpritePiece> Fill(const Sprite& sprite, const Rect& place, bool isTiled) {
  const Border& border = sprite.Borders();
  const Vec2 pixels = sprite.PixelSize();
  const Rect uv = sprite.FullUv(), drawn = sprite.DrawnUv();
  const Axis across{pixels.x, border.left,         border.right, sprite.PixelsPerUnit(),
                    uv.x,     uv.width / pixels.x, drawn.x,      drawn.Right()};
  const Axis up{pixels.y, border.bottom,        border.top, sprite.PixelsPerUnit(),
                uv.y,     uv.height / pixels.y, drawn.y,    drawn.Top()};
  std::vector<SpritePiece> pieces;
  const std::vector<Stretch> columns = Cut(across, place.x, place.width, isTiled);
  for (const Stretch& row : Cut(up, place.y, place.height, isTiled)) {
    for (const Stretch& column : columns) {
      pieces.push_back({{column.from, row.from, column.to - column.from, row.to - row.from},
                        {column.uvFrom, row.uvFrom, column.uvTo - column.uvFrom, row.uvTo - row.uvFrom}});
    }
  }
  return pieces;
}

}  // namespace

std::vector<SpritePiece> SliceSprite(const Sprite& sprite, const Rect& place) {
  return Fill(sprite, place, false);
}
std::vector<SpritePiece> TileSprite(const Sprite& sprite, const Rect& place) {
  return Fill(sprite, place, true);
}

}  // namespace engine
