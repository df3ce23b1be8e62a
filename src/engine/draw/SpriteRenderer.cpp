/*
 * Turns a sprite into quads or triangles in world space and hands them to the draw list. A simple
 * sprite goes out as one quad or as its own triangles; the other modes have StretchSprite cut it
 * into pieces first. Flips act in the node's space, before the world transform.
 */
#include "engine/draw/SpriteRenderer.h"

#include "engine/draw/DrawList.h"
#include "engine/draw/SpriteShape.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// The former right edge becomes the left one: x from -1 to 2 turns into -2 to 1.
Rect Mirrored(Rect place, bool x, bool y) {
  if (x) place.x = -place.Right();
  if (y) place.y = -place.Top();
  return place;
}

// A negative width reads the texture backwards: x 0.2 and width 0.3 become 0.5 and -0.3.
Rect Turned(Rect uv, bool x, bool y) {
  if (x) uv = {uv.Right(), uv.y, -uv.width, uv.height};
  if (y) uv = {uv.x, uv.Top(), uv.width, -uv.height};
  return uv;
}

}  // namespace

Rect SpriteRenderer::LocalBounds() const {
  if (!sprite) return {};
  Rect place = sprite->Bounds();
  if (drawMode != SpriteDrawMode::Simple) {
    // A pivot of 0.5 and a size of 4 give -2 to 2.
    place = {-sprite->Pivot().x * size.x, -sprite->Pivot().y * size.y, size.x, size.y};
  }
  return Mirrored(place, flipX, flipY);
}

Rect SpriteRenderer::Bounds() const { return WorldBounds(GetNode().World(), LocalBounds()); }

void SpriteRenderer::Draw(DrawList& list) {
  if (!sprite || color.a <= 0) return;
  const Affine& world = GetNode().World();
  const uint32_t packed = color.Packed();
  const Texture& texture = *sprite->Picture();
  if (drawMode == SpriteDrawMode::Simple && sprite->Corners().empty()) {
    Vertex corners[4];
    PlaceQuad(corners, world, Mirrored(sprite->DrawnBounds(), flipX, flipY),
              Turned(sprite->DrawnUv(), flipX, flipY), packed);
    list.AddQuads(corners, texture, material.get());
    return;
  }

  std::vector<Vertex> corners;
  if (drawMode == SpriteDrawMode::Simple) {
    for (const Sprite::Corner& corner : sprite->Corners()) {
      const Vec2 at{flipX ? -corner.position.x : corner.position.x,
                    flipY ? -corner.position.y : corner.position.y};
      corners.push_back({world.Point(at), corner.uv, packed, {}});
    }
    list.AddTriangles(corners, sprite->Triangles(), texture, material.get());
    return;
  }
  // Mirroring twice gives the first rectangle back. The borders are cut there unflipped, then each
  // piece is mirrored in place and uv, so uneven borders change sides with the picture.
  const Rect place = Mirrored(LocalBounds(), flipX, flipY);  // as if it weren't mirrored
  const std::vector<SpritePiece> pieces = StretchSprite(
      *sprite, place,
      {.unitsPerPixel = 1 / sprite->PixelsPerUnit(), .isTiled = drawMode == SpriteDrawMode::Tiled});
  corners.resize(pieces.size() * 4);
  for (size_t i = 0; i < pieces.size(); ++i) {
    PlaceQuad(&corners[i * 4], world, Mirrored(pieces[i].place, flipX, flipY),
              Turned(pieces[i].uv, flipX, flipY), packed);
  }
  list.AddQuads(corners, texture, material.get());
}

}  // namespace engine
