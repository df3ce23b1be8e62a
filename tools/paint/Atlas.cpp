/*
 * Draws the sprites of atlases and packs them onto shared pages, then returns the files for pages
 * and sprites. PackAtlases leads the way: sprites of an atlas that look alike share one Tile,
 * tiles are painted, LayOut places them, PaintPage joins them into pictures, and SpriteBytes
 * records where each sprite lies. All tiles are in one list, and sheets refer to them by index, so
 * their order must not change in between. Painting runs in parallel, laying out doesn't.
 */
#include "paint/Atlas.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "engine/base/InParallel.h"
#include "engine/draw/ChipPicture.h"
#include "engine/draw/Sprite.h"
#include "paint/Drawings.h"
#include "paint/Painter.h"

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_rect_pack.h>
#pragma GCC diagnostic pop

namespace pack {
namespace {

constexpr int kGrid = 4;  // sprites begin at multiples of it, with a margin as wide, so that neighbours stay
                          // apart on pages reduced to a quarter
constexpr float kUnit = 100;  // pixels of a page 1080 wide in a unit of the world

// One picture on a page, shared by all sprites that are drawn alike.
struct Tile {
  // Points into the atlases given to PackAtlases, which have to stay in place until it returns.
  const Drawing* drawing = nullptr;
  float scale = 1;
  engine::Picture picture;    // with its margin
  int width = 0, height = 0;  // without it
  // The full size is that of the whole drawing in pixels; cutLeft and cutTop say how far from its
  // left and top edge the kept part begins.
  int fullWidth = 0, fullHeight = 0, cutLeft = 0, cutTop = 0;
  int page = 0, x = 0, y = 0;
};

// The size comes from LayOut and includes margins; the bytes are filled in later by PaintPage.
struct Page {
  int width = 0, height = 0;
  std::string bytes;
};

struct Sheet {
  const AtlasEntry* atlas;
  std::map<std::string, size_t> tiles;  // by description, in the list of all tiles
  std::vector<Page> pages;
};

// A drawing only names its icons. Their versions are added, so that an icon that changes under the
// same name changes the description too.
engine::Json Describe(const Drawing& drawing, const Icons& icons) {
  engine::Json::Array all{engine::ToJson(drawing)};
  for (const Layer& layer : drawing.layers) {
    if (!layer.icon.empty()) all.push_back(int64_t(icons.Version(layer.icon)));
  }
  return all;
}

// The margin repeats an edge that is filled from end to end, so that nothing shines through where such
// sprites meet. Beyond any other edge there is nothing.
Canvas WithMargin(const Canvas& canvas) {
  int w = canvas.width, h = canvas.height;
  Canvas result = Cut(canvas, {-kGrid, -kGrid, w + 2 * kGrid, h + 2 * kGrid});
  // Walks along one edge, by column or by row. A single pixel less than half opaque is enough to
  // leave the margin beside it empty.
  auto isFull = [&](int x, int y, int dx, int dy) {
    for (; x < w && y < h; x += dx, y += dy) {
      if (canvas.At(x, y).a < 0.5f) return false;
    }
    return true;
  };
  bool left = isFull(0, 0, 0, 1), right = isFull(w - 1, 0, 0, 1);
  bool top = isFull(0, 0, 1, 0), bottom = isFull(0, h - 1, 1, 0);
  for (int y = -kGrid; y < h + kGrid; ++y) {
    for (int x = -kGrid; x < w + kGrid; ++x) {
      // Skips the sprite itself and margins beside edges that aren't full. A corner of the margin
      // is filled only when both edges that meet there are full.
      if ((x >= 0 && x < w && y >= 0 && y < h) || (x < 0 && !left) || (x >= w && !right) || (y < 0 && !top) ||
          (y >= h && !bottom)) {
        continue;
      }
      result.At(x + kGrid, y + kGrid) = canvas.At(std::clamp(x, 0, w - 1), std::clamp(y, 0, h - 1));
    }
  }
  return result;
}

// Runs for several tiles at once, so icons.Find is called from different threads.
PlacedCanvas Draw(const Tile& tile, Icons& icons) {
  const Drawing& drawing = *tile.drawing;
  if (drawing.svg.version) return DrawSvg(drawing.svg, tile.fullWidth, tile.fullHeight);
  std::vector<Layer> layers;
  for (const Layer& layer : drawing.layers) layers.push_back(Scaled(layer, tile.scale));
  auto findIcon = [&](const Layer& layer) -> const Icon& { return icons.Find(layer.icon, layer.typed); };
  return {Paint(layers, tile.fullWidth, tile.fullHeight, findIcon)};
}

// What can be seen of it; all of its page when it is to be stretched.
void PaintTile(Tile& tile, Icons& icons) {
  // Rounding may give 0 for a tiny drawing; a side has at least one pixel.
  tile.fullWidth = std::max(1, int(std::lround(tile.drawing->size.x * tile.scale)));
  tile.fullHeight = std::max(1, int(std::lround(tile.drawing->size.y * tile.scale)));
  const auto [drawn, left, top] = Draw(tile, icons);
  Box box = Visible(drawn);
  // A drawing with nothing to see keeps one pixel, so that its sprite still has a place on a page.
  if (box.width == 0) box = {0, 0, 1, 1};
  // The box counts from the corner of the canvas, which may lie off the drawing's own by left and
  // top. Starting at -left and -top makes both cuts 0, so the slices are measured from the edges
  // of the whole drawing.
  if (tile.drawing->slice != Slice()) box = {-left, -top, tile.fullWidth, tile.fullHeight};
  tile.cutLeft = left + box.x, tile.cutTop = top + box.y;
  tile.width = box.width, tile.height = box.height;
  tile.picture = ToPicture(WithMargin(Cut(drawn, box)));
}

// What a length with its two margins takes of the grid.
int Steps(int length) { return (length + kGrid - 1) / kGrid + 2; }

// Gives every tile a place on a page, and the pages their sizes.
void LayOut(Sheet& sheet, std::vector<Tile>& tiles) {
  std::vector<stbrp_rect> waiting;
  int64_t area = 0;
  int widest = 0;
  for (const auto& [description, index] : sheet.tiles) {
    const Tile& tile = tiles[index];
    // Sizes are in steps of the grid: a width of 10 takes (10 + 3) / 4 = 3 steps and one for each
    // margin, so 5, or 20 pixels. The index of the tile serves as id to find it again after
    // packing.
    stbrp_rect rect{int(index), Steps(tile.width), Steps(tile.height), 0, 0, 0};
    area += int64_t(rect.w) * rect.h;
    widest = std::max(widest, rect.w);
    waiting.push_back(rect);
  }
  constexpr int kSteps = kPageSize / kGrid;
  // Each tile gets a page of its own, just as large as it needs; the limit of kPageSize isn't
  // applied here.
  if (sheet.atlas->apart) {
    for (const stbrp_rect& rect : waiting) {
      Tile& tile = tiles[size_t(rect.id)];
      tile.page = int(sheet.pages.size());
      tile.x = tile.y = kGrid;
      sheet.pages.push_back({rect.w * kGrid, rect.h * kGrid, {}});
    }
    return;
  }
  while (!waiting.empty()) {
    // Aims at a square page with 8% to spare: an area of 10000 steps gives a width of 103 + 1 =
    // 104, or 416 pixels. It is never narrower than the widest tile unless the page limit forces
    // it. The height may go up to the limit, and what isn't used is cut off below.
    int width = std::min(kSteps, std::max(widest, int(std::sqrt(double(area) * 1.08)) + 1));
    // With as many nodes as steps of width, stb_rect_pack can place at every single step.
    std::vector<stbrp_node> nodes(static_cast<size_t>(width));
    stbrp_context context;
    stbrp_init_target(&context, width, kSteps, nodes.data(), width);
    stbrp_pack_rects(&context, waiting.data(), int(waiting.size()));
    Page page;
    std::vector<stbrp_rect> left;
    for (const stbrp_rect& rect : waiting) {
      if (!rect.was_packed) {
        left.push_back(rect);
        continue;
      }
      Tile& tile = tiles[size_t(rect.id)];
      tile.page = int(sheet.pages.size());
      // One step further in than the rectangle, because the margin comes first. A rectangle at 0
      // puts its sprite at pixel 4.
      tile.x = (rect.x + 1) * kGrid, tile.y = (rect.y + 1) * kGrid;
      page.width = std::max(page.width, (rect.x + rect.w) * kGrid);
      page.height = std::max(page.height, (rect.y + rect.h) * kGrid);
      // What remains is the area still waiting, from which the width of the next page is taken.
      area -= int64_t(rect.w) * rect.h;
    }
    // When not one rectangle found room on an empty page, another round would end the same way,
    // and the loop would never finish.
    if (left.size() == waiting.size()) throw std::runtime_error("a sprite is too large for a page");
    sheet.pages.push_back(page);
    waiting = std::move(left);
  }
}

// Fine edges and soft gradients keep in the smallest blocks; what is drawn boldly looks as good in larger ones.
int BlockSide(const AtlasEntry& atlas) { return atlas.quality >= 95 ? 4 : atlas.quality >= 80 ? 5 : 6; }

// Goes through all tiles of the sheet and copies those of this page row by row. It writes to its
// own page only and just reads the tiles, so different pages can be painted at the same time.
void PaintPage(Sheet& sheet, size_t number, const std::vector<Tile>& tiles) {
  Page& page = sheet.pages[number];
  engine::Picture picture(page.width, page.height);
  for (const auto& [description, index] : sheet.tiles) {
    const Tile& tile = tiles[index];
    if (tile.page != int(number)) continue;
    for (int y = 0; y < tile.picture.Height(); ++y) {
      // The picture of a tile has its margin with it, so it starts kGrid before the place of the
      // sprite.
      std::copy_n(&tile.picture.At(0, y), tile.picture.Width(),
                  &picture.At(tile.x - kGrid, tile.y - kGrid + y));
    }
  }
  // Two halvings shrink the margin of 4 pixels to 1; a third would leave less than a pixel between
  // neighbours.
  constexpr int kHalvings = 2;  // neighbours would show on a smaller copy
  page.bytes = engine::ChipPicture::Of(picture, kHalvings).InBlocks(BlockSide(*sheet.atlas)).Encode();
}

// Pages count from 0 inside and from 1 in names: the first page of an atlas called menu is menu1.
std::string PageName(const Sheet& sheet, int number) {
  return sheet.atlas->name + std::to_string(number + 1);
}

std::string SpriteBytes(const Sheet& sheet, const Tile& tile) {
  engine::SpriteData data;
  data.picture = PageName(sheet, tile.page);
  data.x = tile.x, data.y = tile.y, data.width = tile.width, data.height = tile.height;
  data.fullWidth = tile.fullWidth, data.fullHeight = tile.fullHeight;
  data.cutLeft = tile.cutLeft, data.cutTop = tile.cutTop;
  const Slice& slice = tile.drawing->slice;
  // Slices are given in the units of the drawing, while the page has them multiplied by the scale.
  auto pixels = [&](float length) { return int(std::lround(length * tile.scale)); };
  data.left = pixels(slice.left), data.bottom = pixels(slice.bottom);
  data.right = pixels(slice.right), data.top = pixels(slice.top);
  data.pivot = tile.drawing->pivot;
  // Grows with the scale, so a sprite keeps its size in the world: at scale 2 it has twice the
  // pixels, and 200 of them make a unit.
  data.pixelsPerUnit = kUnit * tile.scale;
  return data.Encode();
}

}  // namespace

// Covers the settings of the atlas and, in order, its sprites with their drawings and icon
// versions, so a change in any of these gives another text.
std::string Description(const AtlasEntry& atlas, const Icons& icons) {
  std::string text = atlas.name + " " + std::to_string(atlas.scale) + " " + std::to_string(atlas.quality) +
                     (atlas.apart ? " apart" : "") + "\n";
  for (const SpriteEntry& sprite : atlas.sprites)
    text += sprite.name + " " + Describe(sprite.drawing, icons).Dump() + "\n";
  return text;
}

std::vector<std::vector<NamedFile>> PackAtlases(const std::vector<AtlasEntry>& atlases, Icons& icons) {
  std::vector<Tile> tiles;
  std::vector<Sheet> sheets;
  std::vector<std::vector<size_t>> tileOf(atlases.size());  // of each sprite
  for (const AtlasEntry& atlas : atlases) {
    Sheet& sheet = sheets.emplace_back(Sheet{&atlas, {}, {}});
    for (const SpriteEntry& sprite : atlas.sprites) {
      // When the description is already there, emplace returns the old entry and no tile is added.
      // The index given is that of the tile pushed next, so the two lines belong together. Only
      // sprites of the same atlas share tiles.
      auto [at, isNew] = sheet.tiles.emplace(Describe(sprite.drawing, icons).Dump(), tiles.size());
      if (isNew) tiles.push_back({&sprite.drawing, atlas.scale});
      tileOf[sheets.size() - 1].push_back(at->second);
    }
  }
  // By now the list of tiles is complete, and every thread changes just its own tile. LayOut needs
  // the sizes that this finds.
  engine::InParallel(tiles.size(), [&](size_t i) { PaintTile(tiles[i], icons); });
  for (Sheet& sheet : sheets) LayOut(sheet, tiles);

  // The pages of all sheets form one list, so that an atlas with a single page doesn't leave
  // threads idle. The pointers hold because sheets doesn't grow any more.
  std::vector<std::pair<Sheet*, size_t>> pages;
  for (Sheet& sheet : sheets) {
    for (size_t i = 0; i < sheet.pages.size(); ++i) pages.push_back({&sheet, i});
  }
  engine::InParallel(pages.size(), [&](size_t i) { PaintPage(*pages[i].first, pages[i].second, tiles); });

  // Results stand in the order of the atlases, each with its pages first and its sprites after
  // them. Sprites that share a tile still get a file each, with the same place in it.
  std::vector<std::vector<NamedFile>> results;
  for (size_t s = 0; s < sheets.size(); ++s) {
    Sheet& sheet = sheets[s];
    std::vector<NamedFile>& files = results.emplace_back();
    for (size_t i = 0; i < sheet.pages.size(); ++i) {
      files.push_back({"pictures/" + PageName(sheet, int(i)), std::move(sheet.pages[i].bytes)});
    }
    for (size_t i = 0; i < tileOf[s].size(); ++i) {
      files.push_back({"sprites/" + sheet.atlas->sprites[i].name, SpriteBytes(sheet, tiles[tileOf[s][i]])});
    }
  }
  return results;
}

}  // namespace pack
