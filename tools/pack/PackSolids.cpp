// Notes for each sheet through which parts nothing shines: what lies below them needn't be painted.
#include <algorithm>
#include <array>
#include <map>
#include <set>

#include "engine/base/JsonFields.h"
#include "engine/draw/ChipPicture.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "pack/Canvas.h"
#include "pack/Parallel.h"
#include "pack/Roads.h"

namespace pack {
namespace {

// Pixels at an edge that are mixed with what lies beside them, where a picture is drawn smaller.
constexpr int kMargin = 2;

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

}  // namespace

std::vector<NamedFile> NoteSolidParts(const std::vector<NamedFile>& atlas) {
  const std::string pictures(engine::Texture::Folder);
  std::map<std::string, std::set<std::array<int, 4>>>
      places;  // where sprites lie on each sheet; some share theirs
  for (const auto& [name, bytes] : atlas) {
    if (!name.starts_with(engine::Sprite::Folder)) continue;
    engine::SpriteData sprite;
    engine::FromJson(engine::Json::Parse(bytes, name), sprite);
    places[pictures + sprite.picture].insert({sprite.x, sprite.y, sprite.width, sprite.height});
  }
  std::vector<NamedFile> notes(atlas.size());
  InParallel(atlas.size(), [&](size_t i) {
    const auto& [name, bytes] = atlas[i];
    if (!name.starts_with(pictures)) return;
    const engine::Picture page = engine::ChipPicture::Decode(bytes).ToPicture();
    engine::Json::Array solid;
    for (const auto& [x, y, width, height] : places.at(name)) {
      const Box part =
          LargestSolid(page, {x - kMargin, y - kMargin, width + 2 * kMargin, height + 2 * kMargin});
      if (std::min(part.width, part.height) > 2 * kMargin)
        solid.push_back(engine::Json::Array{part.x + kMargin, part.y + kMargin, part.width - 2 * kMargin,
                                            part.height - 2 * kMargin});
    }
    if (!solid.empty())
      notes[i] = {engine::Texture::SolidFolder + name.substr(pictures.size()),
                  engine::Json(std::move(solid)).Dump()};
  });
  std::erase_if(notes, [](const NamedFile& note) { return note.first.empty(); });
  return notes;
}

}  // namespace pack
