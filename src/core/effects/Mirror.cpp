/*
 * Changes the finished mesh of an interface graphic so that its picture fills only a part of the
 * rectangle and mirrored copies are added. ModifyMesh squeezes each axis by itself, then appends
 * the copies, first across the vertical axis and then across the horizontal one. Tiled images take
 * another path, FlipTiles, which moves no corner and only turns texture coordinates round. Filled
 * images stay as they are.
 */
#include "core/effects/Mirror.h"

#include <algorithm>
#include <cmath>

namespace core {
namespace {

using engine::GraphicMesh;
using engine::Vec2;
using engine::Vertex;

// Which half of an axis the picture fills.
enum class Part { All, Low, High };

Part HorizontalPart(MirrorType type) {
  switch (type) {
    case MirrorType::LeftToRight:
    case MirrorType::QuarterLeftTop:
    case MirrorType::QuarterLeftBottom:
      return Part::Low;
    case MirrorType::RightToLeft:
    case MirrorType::QuarterRightTop:
    case MirrorType::QuarterRightBottom:
      return Part::High;
    default:
      return Part::All;
  }
}

// Coordinates grow upwards, so the bottom is the low part and the top the high one.
Part VerticalPart(MirrorType type) {
  switch (type) {
    case MirrorType::BottomToTop:
    case MirrorType::QuarterLeftBottom:
    case MirrorType::QuarterRightBottom:
      return Part::Low;
    case MirrorType::TopToBottom:
    case MirrorType::QuarterLeftTop:
    case MirrorType::QuarterRightTop:
      return Part::High;
    default:
      return Part::All;
  }
}

// One axis of the rectangle, with the borders at its ends that keep their size.
struct Axis {
  float start, length, low = 0, high = 0;
  float Center() const { return start + length / 2; }
  // From 10 with a length of 100 the centre is 60, so 20 goes to 100.
  float Mirrored(float at) const { return 2 * Center() - at; }

  // Maps a place on the whole axis into its half. On an axis from 0 to 100 without borders 80
  // becomes 40, or 90 in the high half. With borders of 10 at both ends these keep their size and
  // only the middle shrinks: 5 stays 5, 95 becomes 45, and 50 becomes 10 + 40 / 80 * 30 = 25.
  float Squeezed(float at, Part part) const {
    if (part == Part::All) return at;
    float from = at - start, middle = length - low - high;
    bool inLow = from <= low, inHigh = from >= length - high;
    if (low + high == 0) {
      from /= 2;
    } else if (!inLow && !inHigh) {
      from = low + (from - low) / middle * (length / 2 - low - high);
    } else if (!inLow) {
      from -= length / 2;
    }
    return start + from + (part == Part::High ? length / 2 : 0);
  }
};

// Adds the mirror image of all that is there.
void AddMirrored(GraphicMesh& mesh, const Axis* x, const Axis* y) {
  // Counted before the loops, because both lists grow in them and the copies must not be copied
  // again.
  size_t vertices = mesh.vertices.size(), triangles = mesh.triangles.size();
  for (size_t i = 0; i < vertices; ++i) {
    Vertex copy = mesh.vertices[i];
    if (x) copy.position.x = x->Mirrored(copy.position.x);
    if (y) copy.position.y = y->Mirrored(copy.position.y);
    mesh.vertices.push_back(copy);
  }
  for (size_t i = 0; i < triangles; i += 3) {
    int a = mesh.triangles[i], b = mesh.triangles[i + 1], c = mesh.triangles[i + 2], offset = int(vertices);
    // Mirroring on one axis turns the winding of a triangle round, so its corners are added
    // backwards. Mirroring on both is half a turn, which keeps the winding.
    if (x && y) {
      mesh.AddTriangle(a + offset, b + offset, c + offset);
    } else {
      mesh.AddTriangle(c + offset, b + offset, a + offset);  // still faces the front
    }
  }
}

}  // namespace

void Mirror::SetNativeSize() {
  auto* image = GetNode().Get<engine::Image>();
  if (!image || !image->ShownSprite()) return;
  // The sprite is only the half or quarter, so each halved axis counts twice: 200 by 100 as a
  // quarter gives 400 by 200.
  Vec2 size = image->NativeSize();
  if (HorizontalPart(mirrorType) != Part::All) size.x *= 2;
  if (VerticalPart(mirrorType) != Part::All) size.y *= 2;
  engine::RectTransform& rectangle = image->Rectangle();
  rectangle.SetAnchors(rectangle.AnchorMin());
  rectangle.SetSize(size);
}

void Mirror::ModifyMesh(GraphicMesh& mesh) {
  auto* image = GetNode().Get<engine::Image>();
  engine::ImageType kind = image ? *image->type : engine::ImageType::Simple;
  if (kind == engine::ImageType::Filled) return;
  if (kind == engine::ImageType::Tiled) return FlipTiles(mesh, *image);

  const engine::Rect& rect = engine::RectTransform::Of(GetNode())->LocalRect();
  Axis x{rect.x, rect.width}, y{rect.y, rect.height};
  if (kind == engine::ImageType::Sliced && image->ShownSprite()) {
    engine::Border border = image->ShownSprite()->Borders();
    float units = engine::Image::UnitsPerPixel(image->ShownSprite().get()) * image->borderScale;
    auto fit = [units](Axis& axis, float low, float high) {  // borders that don't fit get smaller together
      // Borders of 30 and 50 on an axis of 40 with units of 1 get a scale of 0.5 and become 15 and
      // 25. Without borders there is nothing to divide by, hence the check.
      float scale = low + high > 0 ? std::min(units, axis.length / (low + high)) : units;
      axis.low = low * scale, axis.high = high * scale;
    };
    fit(x, border.left, border.right), fit(y, border.bottom, border.top);
  }
  Part horizontal = HorizontalPart(mirrorType), vertical = VerticalPart(mirrorType);
  for (Vertex& vertex : mesh.vertices) {
    vertex.position.x = x.Squeezed(vertex.position.x, horizontal);
    vertex.position.y = y.Squeezed(vertex.position.y, vertical);
  }
  // The second call also copies what the first has added, so an unreversed quarter of 4 vertices
  // grows to 8 and then to 16.
  if (vertical != Part::All) AddMirrored(mesh, isReversed ? &x : nullptr, &y);
  if (horizontal != Part::All) AddMirrored(mesh, &x, isReversed ? &y : nullptr);
}

void Mirror::FlipTiles(GraphicMesh& mesh, const engine::Image& image) const {
  if (!image.ShownSprite()) return;
  const engine::Rect& rect = image.Rectangle().LocalRect();
  engine::Rect uv = image.ShownSprite()->FullUv();
  Vec2 tile = image.NativeSize();
  std::vector<bool> done(mesh.vertices.size());  // a tile's two triangles share their corners
  for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
    Vertex* corners[3];
    for (size_t c = 0; c < 3; ++c) corners[c] = &mesh.vertices[mesh.triangles[i + c]];
    // The corners lie on the seams between tiles, where rounding could pick either neighbour. The
    // middle of their extent lies inside the tile and is the same for both of its triangles.
    auto middle = [&](float engine::Vec3::*axis) {
      auto [low, high] =
          std::minmax({corners[0]->position.*axis, corners[1]->position.*axis, corners[2]->position.*axis});
      return (low + high) / 2;
    };
    int column = int(std::floor((middle(&engine::Vec3::x) - rect.x) / tile.x));
    int row = int(std::floor((middle(&engine::Vec3::y) - rect.y) / tile.y));
    // The tile at the side where the picture lies stays as it is: column 0 for LeftToRight, row 0
    // for BottomToTop. The opposite types flip the even ones instead.
    bool flipX = (mirrorType == MirrorType::LeftToRight && column % 2 == 1) ||
                 (mirrorType == MirrorType::RightToLeft && column % 2 == 0);
    bool flipY = (mirrorType == MirrorType::TopToBottom && row % 2 == 0) ||
                 (mirrorType == MirrorType::BottomToTop && row % 2 == 1);
    for (size_t c = 0; c < 3; ++c) {
      size_t index = mesh.triangles[i + c];
      // Flipping a shared corner a second time would undo the first.
      if (done[index]) continue;
      done[index] = true;
      // Mirrors within the sprite's own part of the texture: between 0.25 and 0.75, 0.3 becomes
      // 0.7.
      if (flipX) corners[c]->uv.x = uv.x + uv.Right() - corners[c]->uv.x;
      if (flipY) corners[c]->uv.y = uv.y + uv.Top() - corners[c]->uv.y;
    }
  }
}

}  // namespace core
