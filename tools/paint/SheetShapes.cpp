// Looks at each sheet of sprites for what needn't be painted: what lies below solid parts, and where there is nothing.
#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <utility>

#include "engine/base/JsonFields.h"
#include "engine/draw/ChipPicture.h"
#include "engine/draw/SheetShape.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "paint/Canvas.h"
#include "paint/Roads.h"

namespace pack {
namespace {

// Pixels at an edge that are mixed with what lies beside them, where a picture is drawn smaller.
constexpr int kMargin = 2;
constexpr int kLeastSolid = 32;  // a side, unless all of the sprite is solid
constexpr int kMostSolids = 4;   // of a sprite

// Yes or no for each pixel or square of a sprite, row by row.
struct Grid {
  int width, height;
  std::vector<char> values = std::vector<char>(size_t(width) * size_t(height));
  char& At(int x, int y) { return values[size_t(y) * size_t(width) + size_t(x)]; }
  char At(int x, int y) const { return values[size_t(y) * size_t(width) + size_t(x)]; }
  Grid Turned() const {  // rows are columns
    Grid turned{height, width};
    for (int y = 0; y < height; ++y) {
      for (int x = 0; x < width; ++x) turned.At(y, x) = At(x, y);
    }
    return turned;
  }
};

// Those that are so for all pixels as far as the margin from them.
Grid SolidPixels(const engine::Picture& page, const Box& box) {
  Grid solid{box.width, box.height};
  const auto isSolidAcross = [&](int x, int y) {
    for (int i = -kMargin; i <= kMargin; ++i) {
      if (page.At(x + i, y).a < 255) return false;
    }
    return true;
  };
  for (int x = 0; x < box.width; ++x) {
    int height = 0;
    for (int y = -kMargin; y < box.height + kMargin; ++y) {
      height = isSolidAcross(box.x + x, box.y + y) ? height + 1 : 0;
      if (height > 2 * kMargin) solid.At(x, y - kMargin) = true;
    }
  }
  return solid;
}

// The largest rectangle that holds only what is solid. Row by row, each column knows how far up it is; those that reach
// higher than the next one end there.
Box Largest(const Grid& solid) {
  Box largest;
  std::vector<int> heights(size_t(solid.width) + 1);
  std::vector<int> open;  // columns, each higher than the one before
  for (int y = 0; y < solid.height; ++y) {
    open.clear();
    for (int x = 0; x <= solid.width; ++x) {
      int& height = heights[size_t(x)];
      height = x < solid.width && solid.At(x, y) ? height + 1 : 0;
      while (!open.empty() && heights[size_t(open.back())] >= height) {
        const int reached = heights[size_t(open.back())];
        open.pop_back();
        const int left = open.empty() ? 0 : open.back() + 1;
        if (int64_t(reached) * (x - left) > int64_t(largest.width) * largest.height)
          largest = {left, y + 1 - reached, x - left, reached};
      }
      open.push_back(x);
    }
  }
  return largest;
}

void AddSolid(const engine::Picture& page, const Box& box, engine::SheetShape& shape) {
  Grid left = SolidPixels(page, box);
  for (int i = 0; i < kMostSolids; ++i) {
    const Box solid = Largest(left);
    const bool isAll = solid.width == box.width && solid.height == box.height;
    if (!isAll && std::min(solid.width, solid.height) < kLeastSolid) return;
    shape.solid.push_back(
        {float(box.x + solid.x), float(box.y + solid.y), float(solid.width), float(solid.height)});
    for (int y = solid.y; y < solid.y + solid.height; ++y)
      std::fill_n(&left.At(solid.x, y), solid.width, char(false));
  }
}

// ---------------------------------------------------------------- where there is nothing

constexpr int kSquares = 128;         // along the longer side
constexpr int kUnseen = 2;            // of 255
constexpr float kLeastUnits = 1;      // of the world: smaller ones are seldom drawn large
constexpr float kLeastPart = 0.015f;  // of its sprite: one more rectangle has to save as much
constexpr float kMostFilled = 0.9f;

// Whether something can be seen there or close by.
Grid FilledSquares(const engine::Picture& page, const Box& box, int side) {
  Grid squares{(box.width + side - 1) / side, (box.height + side - 1) / side};
  const auto reach = [side](int at, int count) {
    return std::pair(std::max(at - kMargin, 0) / side, std::min((at + kMargin) / side, count - 1));
  };
  for (int y = 0; y < box.height; ++y) {
    const auto [top, bottom] = reach(y, squares.height);
    for (int x = 0; x < box.width; ++x) {
      if (page.At(box.x + x, box.y + y).a <= kUnseen) continue;
      const auto [left, right] = reach(x, squares.width);
      for (int row = top; row <= bottom; ++row)
        std::fill(&squares.At(left, row), &squares.At(right, row) + 1, char(true));
    }
  }
  return squares;
}

// Rectangles around all that is filled, and what they cost: their squares, and something for each.
struct Wrapped {
  std::vector<Box> parts;
  float cost = 0;
};

// Bands of rows, each with what is filled in any of its rows. The cheapest for all rows above is known for each.
Wrapped InBands(const Grid& squares) {
  const float each = kLeastPart * float(squares.width) * float(squares.height);
  std::vector<Wrapped> above(size_t(squares.height) + 1);
  for (int end = 1; end <= squares.height; ++end) {
    Wrapped& best = above[size_t(end)];
    best.cost = 2 * float(squares.width) * float(squares.height);
    std::vector<char> isFilled(size_t(squares.width));
    for (int start = end - 1; start >= 0; --start) {
      std::vector<Box> band;
      const int rows = end - start;
      for (int x = 0; x < squares.width; ++x) {
        isFilled[size_t(x)] |= squares.At(x, start);
        if (!isFilled[size_t(x)]) continue;
        const bool joins =
            !band.empty() && float(x - band.back().x - band.back().width) * float(rows) <= each;
        if (!joins) band.push_back({x, start, 0, rows});
        band.back().width = x + 1 - band.back().x;
      }
      float cost = above[size_t(start)].cost;
      for (const Box& part : band) cost += float(part.width) * float(part.height) + each;
      if (cost >= best.cost) continue;
      best = {above[size_t(start)].parts, cost};
      best.parts.insert(best.parts.end(), band.begin(), band.end());
    }
  }
  return above.back();
}

void AddIfAiry(const engine::Picture& page, const Box& box, float pixelsPerUnit, engine::SheetShape& shape) {
  if (float(box.width) * float(box.height) < kLeastUnits * pixelsPerUnit * pixelsPerUnit) return;
  const int side = (std::max(box.width, box.height) + kSquares - 1) / kSquares;
  const Grid squares = FilledSquares(page, box, side);
  Wrapped wrapped = InBands(squares), columns = InBands(squares.Turned());
  if (columns.cost < wrapped.cost) {
    for (Box& part : columns.parts) part = {part.y, part.x, part.height, part.width};
    wrapped = std::move(columns);
  }
  if (wrapped.cost > kMostFilled * float(squares.width) * float(squares.height)) return;
  engine::SheetShape::Airy airy{{float(box.x), float(box.y), float(box.width), float(box.height)}, {}};
  for (const Box& part : wrapped.parts) {
    const int right = std::min((part.x + part.width) * side, box.width);
    const int bottom = std::min((part.y + part.height) * side, box.height);
    const int x = part.x * side, y = part.y * side;
    airy.filled.push_back({float(box.x + x), float(box.y + y), float(right - x), float(bottom - y)});
  }
  shape.airy.push_back(std::move(airy));
}

// ---------------------------------------------------------------- all of a sheet

struct Places {
  float pixelsPerUnit = 100;
  std::set<std::array<int, 4>> boxes;  // of sprites; some share theirs
};

engine::SheetShape ShapeOf(const engine::Picture& page, const Places& places) {
  engine::SheetShape shape;
  for (const auto& [x, y, width, height] : places.boxes) {
    AddSolid(page, {x, y, width, height}, shape);
    AddIfAiry(page, {x, y, width, height}, places.pixelsPerUnit, shape);
  }
  return shape;
}

}  // namespace

void AddShapes(std::vector<NamedFile>& atlas) {
  const std::string pictures(engine::Texture::Folder), shapes(engine::SheetShape::Folder);
  std::map<std::string, Places> places;  // by sheet
  for (const auto& [name, bytes] : atlas) {
    if (!name.starts_with(engine::Sprite::Folder)) continue;
    engine::SpriteData sprite;
    engine::FromJson(engine::Json::Parse(bytes, name), sprite);
    Places& there = places[pictures + sprite.picture];
    there.pixelsPerUnit = sprite.pixelsPerUnit;
    there.boxes.insert({sprite.x, sprite.y, sprite.width, sprite.height});
  }
  for (size_t i = 0, count = atlas.size(); i < count; ++i) {
    const auto& [name, bytes] = atlas[i];
    if (!name.starts_with(pictures)) continue;
    const engine::SheetShape shape = ShapeOf(engine::ChipPicture::Decode(bytes).ToPicture(), places.at(name));
    if (!shape.solid.empty() || !shape.airy.empty())
      atlas.push_back({shapes + name.substr(pictures.size()), engine::ToJson(shape).Dump()});
  }
}

}  // namespace pack
