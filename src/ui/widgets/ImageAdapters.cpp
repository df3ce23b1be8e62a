/*
 * Sizes pictures to their surroundings and builds meshes for special shapes. The components at the
 * top set a scale or swap sprites once, when they are called or created. The FillMesh methods work
 * in the local rectangle and compute positions and texture coordinates together, so that a cut or
 * mirrored part shows the matching piece of the sprite. SceneImage builds on GroundImage and reads
 * back the first quad it added.
 */
#include "ui/widgets/ImageAdapters.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>

#include "engine/ui/ImageMesh.h"

namespace ui {

using engine::Rect;
using engine::RectTransform;
using engine::Vec2;

void FitSizeImage::SetSprite(engine::Asset<engine::Sprite> sprite) {
  if (!image) image = GetNode().GetInChildren<engine::Image>(true);
  if (!fitTarget) fitTarget = RectTransform::Of(GetNode());
  if (!image || !fitTarget || !sprite) return;
  image->sprite = std::move(sprite);
  // Comes before the size is read, so the scale is worked out from this sprite and not from the
  // one before.
  image->SetNativeSize();
  const Vec2 size = image->Rectangle().Size(), room = fitTarget->Size();
  // The tighter side decides: a picture of 200 by 100 in a room of 100 by 100 gets min(0.5, 1) =
  // 0.5. Small pictures are enlarged in the same way.
  const float scale = std::min(room.x / size.x, room.y / size.y);
  image->GetNode().SetLocalScale(scale);
  for (const FitLinkTransform& link : fitLinkTransforms) {
    if (link.rectTransform) link.rectTransform->GetNode().SetLocalScale(link.fitScaleDelta * scale);
  }
}

void SmallPictures::OnCreated() {
  for (auto* image : GetNode().AllInChildren<engine::Image>(true)) {
    if (*image->sprite) image->sprite = engine::Load<engine::Sprite>(NameOf(image->sprite->Name()));
  }
}

void GUIScaleAdapter::Adapt() {
  const RectTransform* father = GetNode().Parent() ? RectTransform::Of(*GetNode().Parent()) : nullptr;
  if (!father || FatherSize.x <= 0 || FatherSize.y <= 0) return;
  const Vec2 size = father->Size();
  // ChangeRate weakens or strengthens the growth. Drawn for 1000 by 2000 and now in 1200 by 2200,
  // the growth is min(1.2, 1.1) - 1 = 0.1, and a rate of 0.5 gives a scale of 1.05.
  const float growth = std::min(size.x / FatherSize.x, size.y / FatherSize.y) - 1;
  GetNode().SetLocalScale(1 + growth * ChangeRate);
}

void GUIStaggeredImage::FillMesh(engine::GraphicMesh& mesh) {
  if (!ShownSprite()) return;
  const Rect& place = Rectangle().LocalRect();
  // The lower limit keeps the divisions below from dividing by zero.
  const Vec2 step{std::max(Step->x, MinSize), std::max(Step->y, MinSize)};
  const Vec2 tile = NativeSize() * std::max(*TileScale, MinSize), middle = place.Center();
  engine::ImageMesh tiles(mesh, ShownSprite().get(), color->Packed());
  // Half a tile is added on both sides, since a tile whose middle lies outside can still reach in.
  // An edge at -100 with half 30 and step 100 starts at floor(-1.3) = -2; tiles that don't reach
  // in are dropped below.
  const auto first = [](float from, float half, float step) { return int(std::floor((from - half) / step)); };
  const auto last = [](float to, float half, float step) { return int(std::ceil((to + half) / step)); };
  for (int row = first(place.y - middle.y, tile.y / 2, step.y);
       row <= last(place.Top() - middle.y, tile.y / 2, step.y); ++row) {
    // For odd rows below the middle the remainder is -1, which counts as true, so they move
    // sideways too.
    const float x = middle.x + (row % 2 ? *AlternateRowOffset : 0);
    for (int column = first(place.x - x, tile.x / 2, step.x);
         column <= last(place.Right() - x, tile.x / 2, step.x); ++column) {
      const Rect whole{x + float(column) * step.x - tile.x / 2, middle.y + float(row) * step.y - tile.y / 2,
                       tile.x, tile.y};
      const Vec2 low{std::max(whole.x, place.x), std::max(whole.y, place.y)};
      const Vec2 high{std::min(whole.Right(), place.Right()), std::min(whole.Top(), place.Top())};
      if (low.x >= high.x || low.y >= high.y) continue;
      const Vec2 size = high - low;
      // The second rectangle is the visible share of the tile: one 60 wide that loses 15 on its
      // left starts at 0.25 and is 0.75 wide.
      tiles.AddPart({low.x, low.y, size.x, size.y}, {(low.x - whole.x) / tile.x, (low.y - whole.y) / tile.y,
                                                     size.x / tile.x, size.y / tile.y});
      // A quad has four vertices; this bounds the mesh when steps are tiny.
      if (mesh.vertices.size() / 4 >= size_t(MaxQuadCount)) return;
    }
  }
}

void GroundImage::FillMesh(engine::GraphicMesh& mesh) {
  const engine::Sprite* ground = ShownSprite().get();
  if (!ground || !ground->Picture()) return;
  const Rect& room = Rectangle().LocalRect();
  const Rect all = ground->Bounds(), drawn = ground->DrawnBounds();
  const float scale = room.height / all.height, width = all.width * scale, left = room.Center().x - width / 2;
  // The drawn part can be smaller than the whole picture, so it is placed by its offset within it,
  // at the same scale.
  const Rect place{left + (drawn.x - all.x) * scale, room.y + (drawn.y - all.y) * scale, drawn.width * scale,
                   drawn.height * scale};
  // From the middle of its first pixel to that of the last: beyond them a neighbour on the sheet shines in.
  Rect uv = ground->DrawnUv();
  const float half = 0.5f / float(ground->Picture()->Width());
  uv.x += half, uv.width -= 2 * half;
  // A negative width runs the texture from right to left.
  const Rect mirrored{uv.Right(), uv.y, -uv.width, uv.height};
  mesh.AddQuad(place, uv, color->Packed());
  if (left <= room.x) return;
  // Reflects the quad about each edge of the picture. If it spans 100 to 500, the left copy starts
  // at 200 - 500 = -300 and the right one at 1000 - 500 = 500, so both join without a gap.
  for (const float edge : {left, left + width})
    mesh.AddQuad({2 * edge - place.Right(), place.y, place.width, place.height}, mirrored, color->Packed());
}

void SceneImage::FillMesh(engine::GraphicMesh& mesh) {
  constexpr float kBeyond = 200;
  GroundImage::FillMesh(mesh);
  if (mesh.vertices.size() < 4) return;
  const auto scene = std::span(mesh.vertices).first(4);  // what goes on beside it comes later
  // The smallest sum of x and y is the lower left corner and the largest the upper right, whatever
  // order the vertices have. The result holds copies, which stay valid while goOn adds to the same
  // vector.
  const auto [low, high] = std::ranges::minmax(
      scene, {}, [](const auto& corner) { return corner.position.x + corner.position.y; });
  const float width = high.position.x - low.position.x, wide = high.uv.x - low.uv.x;
  // Half a pixel with the sign of the texture's direction, so both rows are moved inwards even if
  // it runs downwards.
  const float half = std::copysign(0.5f / float(ShownSprite()->Picture()->Height()), high.uv.y - low.uv.y);
  const auto goOn = [&](float from, float row) {
    // A height of 0 in the texture stretches a single row over the whole strip.
    mesh.AddQuad({low.position.x, from, width, kBeyond}, {low.uv.x, row, wide, 0}, color->Packed());
  };
  goOn(high.position.y, high.uv.y - half);
  goOn(low.position.y - kBeyond, low.uv.y + half);
}

void GUICircleImage::FillMesh(engine::GraphicMesh& mesh) {
  const float radius = Rectangle().LocalRect().width / 2;
  const Rect uv = ShownSprite() ? ShownSprite()->FullUv() : Rect();
  const uint32_t paint = color->Packed();
  mesh.AddVertex({}, uv.Center(), paint);
  // Vertex 0 is the middle and rim point i is vertex i + 1. The loop includes the last i, which
  // repeats the first point to close the disc: 100 segments need 101 rim points.
  for (int i = 0; i <= segements; ++i) {
    const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(std::max(*segements, 1));
    const Vec2 out{std::cos(angle), std::sin(angle)};
    mesh.AddVertex(out * radius, uv.Center() + out * uv.Size() / 2, paint);
    if (i > 0) mesh.AddTriangle(i, 0, i + 1);
  }
}

}  // namespace ui
