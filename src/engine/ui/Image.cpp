/*
 * Chooses what an image draws and how large it is. FillMesh picks the rectangle and hands it with
 * the sprite and colour to an ImageMesh, which adds the triangles. DrawingRect, SetNativeSize and
 * SizesAlong all rest on NativeSize, and so on UnitsPerPixel. A RawImage needs none of this and
 * adds a single quad.
 */
#include "engine/ui/Image.h"

#include "engine/content/Template.h"
#include "engine/ui/ImageMesh.h"

namespace engine {

void FromJson(const Json& json, SpriteProperty& out, FieldLinks* links) {
  FromJson(json, out.Raw(), links);
  // The value went in through Raw(), so this is what marks it as given, even if it came out null.
  out.Give();
}

float Image::UnitsPerPixel(const Sprite* sprite) {
  // A sprite with 50 pixels per unit gets 100 / 50 = 2, so 64 of its pixels take 128 units.
  return sprite && sprite->PixelsPerUnit() > 0 ? ReferencePixelsPerUnit / sprite->PixelsPerUnit() : 1;
}

Vec2 Image::NativeSize() const {
  const Sprite* shown = ShownSprite().get();
  return shown ? shown->PixelSize() * UnitsPerPixel(shown) : Vec2();
}

void Image::SetNativeSize() {
  if (ShownSprite()) Rectangle().SetSize(NativeSize());
}

Rect Image::DrawingRect() const {
  Rect rect = Rectangle().LocalRect();
  const Vec2 size = NativeSize();
  // Both ratios below divide by these sizes.
  if (!preserveAspect || size.x <= 0 || size.y <= 0 || rect.width <= 0 || rect.height <= 0) return rect;
  const Vec2 pivot = Rectangle().Pivot();
  // The sprite is wider in proportion, so the width stays and the height shrinks. 200 by 100 in a
  // square of 100 gives a height of 50; a pivot of 0.5 moves it up by 25, a pivot of 0 leaves it
  // at the bottom.
  if (size.x / size.y > rect.width / rect.height) {
    const float height = rect.width * size.y / size.x;
    rect.y += (rect.height - height) * pivot.y;
    rect.height = height;
  } else {
    const float width = rect.height * size.x / size.y;
    rect.x += (rect.width - width) * pivot.x;
    rect.width = width;
  }
  return rect;
}

void Image::FillMesh(GraphicMesh& mesh) {
  // Past this line a null sprite means that none was ever given, and the builder makes a plain box
  // of it.
  if (!ShownSprite() && sprite.IsGiven()) return;
  const Sprite* shown = ShownSprite().get();
  const float unitsPerPixel = UnitsPerPixel(shown);
  ImageMesh builder(mesh, shown, color->Packed());
  switch (type) {
    case ImageType::Simple:
      return builder.AddPart(DrawingRect(), {0, 0, 1, 1});
    case ImageType::Sliced:
      return builder.AddStretched(Rectangle().LocalRect(),
                                  {.unitsPerPixel = unitsPerPixel * borderScale, .fillCenter = fillCenter});
    case ImageType::Tiled:
      return builder.AddStretched(
          Rectangle().LocalRect(),
          {.unitsPerPixel = unitsPerPixel, .isTiled = true, .isWhole = true, .fillCenter = fillCenter});
    case ImageType::Filled:
      return builder.AddFilled(DrawingRect(), fillMethod, fillOrigin, fillClockwise, fillAmount);
  }
}

const Texture& Image::MainTexture() const {
  const Sprite* shown = ShownSprite().get();
  return shown && shown->Picture() ? *shown->Picture() : *Texture::White();
}

LayoutSizes Image::SizesAlong(int axis) {
  if (!ShownSprite()) return {};
  // What is made to be stretched has no size of its own beyond its borders.
  const Vec2 size = NativeSize();
  if (type == ImageType::Sliced || type == ImageType::Tiled) {
    const Border& border = ShownSprite()->Borders();
    const float units = UnitsPerPixel(ShownSprite().get());
    // Borders of 10 and 20 pixels at 2 units per pixel ask for 60 units.
    return {-1, (axis == 0 ? border.left + border.right : border.bottom + border.top) * units, -1};
  }
  return {-1, axis == 0 ? size.x : size.y, -1};
}

void RawImage::SetNativeSize() {
  if (texture) Rectangle().SetSize({float(texture->Width()), float(texture->Height())});
}

void RawImage::FillMesh(GraphicMesh& mesh) {
  // Without a texture there are no triangles, so the white one from MainTexture is not seen.
  if (texture) mesh.AddQuad(Rectangle().LocalRect(), uvRect, color->Packed());
}

const Texture& RawImage::MainTexture() const { return texture ? **texture : *Texture::White(); }

}  // namespace engine
