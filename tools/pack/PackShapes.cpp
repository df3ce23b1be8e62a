// Looks at each sheet of sprites for solid parts: what lies below them needn't be painted.
#include <algorithm>
#include <array>
#include <map>
#include <set>

#include "engine/base/JsonFields.h"
#include "engine/draw/ChipPicture.h"
#include "engine/draw/SheetShape.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "pack/Canvas.h"
#include "pack/Parallel.h"
#include "pack/Roads.h"

namespace pack {
namespace {

// Pixels at an edge that are mixed with what lies beside them, where a picture is drawn smaller.
constexpr int kMargin = 2;
constexpr int kLeastSolid = 32;  // a side, unless all of the sprite is solid

// The largest rectangle within the box that has only solid pixels. Row by row, each column knows how far up it is solid;
// those that reach higher than the next one end there.
Box LargestSolid(const engine::Picture& page, const Box& box) {
  Box largest;
  std::vector<int> heights(size_t(box.width) + 1);
  std::vector<int> open;  // columns, each higher than the one before
  for (int y = 0; y < box.height; ++y) {
    open.clear();
    for (int x = 0; x <= box.width; ++x) {
      int& height = heights[size_t(x)];
      height = x < box.width && page.At(box.x + x, box.y + y).a == 255 ? height + 1 : 0;
      while (!open.empty() && heights[size_t(open.back())] >= height) {
        const int reached = heights[size_t(open.back())];
        open.pop_back();
        const int left = open.empty() ? 0 : open.back() + 1;
        if (int64_t(reached) * (x - left) > int64_t(largest.width) * largest.height)
          largest = {box.x + left, box.y + y + 1 - reached, x - left, reached};
      }
      open.push_back(x);
    }
  }
  return largest;
}

engine::SheetShape ShapeOf(const engine::Picture& page, const std::set<std::array<int, 4>>& places) {
  engine::SheetShape shape;
  for (const auto& [x, y, width, height] : places) {
    const Box solid =
        LargestSolid(page, {x - kMargin, y - kMargin, width + 2 * kMargin, height + 2 * kMargin});
    const int across = solid.width - 2 * kMargin, down = solid.height - 2 * kMargin;
    if ((across == width && down == height) || std::min(across, down) >= kLeastSolid)
      shape.solid.push_back({float(solid.x + kMargin), float(solid.y + kMargin), float(across), float(down)});
  }
  return shape;
}

}  // namespace

std::vector<NamedFile> FindShapes(const std::vector<NamedFile>& atlas) {
  const std::string pictures(engine::Texture::Folder), shapes(engine::SheetShape::Folder);
  std::map<std::string, std::set<std::array<int, 4>>> places;  // of sprites, by sheet; some share theirs
  for (const auto& [name, bytes] : atlas) {
    if (!name.starts_with(engine::Sprite::Folder)) continue;
    engine::SpriteData sprite;
    engine::FromJson(engine::Json::Parse(bytes, name), sprite);
    places[pictures + sprite.picture].insert({sprite.x, sprite.y, sprite.width, sprite.height});
  }
  std::vector<NamedFile> found(atlas.size());
  InParallel(atlas.size(), [&](size_t i) {
    const auto& [name, bytes] = atlas[i];
    if (!name.starts_with(pictures)) return;
    const engine::SheetShape shape = ShapeOf(engine::ChipPicture::Decode(bytes).ToPicture(), places.at(name));
    if (!shape.solid.empty())
      found[i] = {shapes + name.substr(pictures.size()), engine::ToJson(shape).Dump()};
  });
  std::erase_if(found, [](const NamedFile& file) { return file.first.empty(); });
  return found;
}

}  // namespace pack
