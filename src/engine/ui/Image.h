#pragma once
// Shows a sprite in its rectangle. One that was never given a sprite is a box of its colour; one whose sprite
// is missing shows nothing.
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace engine {

enum class ImageType {
  Simple,
  Sliced,  // the sprite's borders keep their size
  Tiled,   // the sprite, or what lies between its borders, repeats
  Filled,  // shown up to fillAmount
};
constexpr auto EnumNames(ImageType) { return std::array{"Simple", "Sliced", "Tiled", "Filled"}; }

enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };
constexpr auto EnumNames(FillMethod) {
  return std::array{"Horizontal", "Vertical", "Radial90", "Radial180", "Radial360"};
}

// The edge or corner at which a fill begins.
enum class FillOrigin { Left, Right, Bottom, Top, BottomLeft, TopLeft, TopRight, BottomRight };
constexpr auto EnumNames(FillOrigin) {
  return std::array{"Left", "Right", "Bottom", "Top", "BottomLeft", "TopLeft", "TopRight", "BottomRight"};
}

// Remembers whether it was ever set.
class SpriteProperty : public Property<Asset<Sprite>, Effect::Layout> {
 public:
  using Property::Property;
  SpriteProperty& operator=(Asset<Sprite> sprite) {
    Give();
    Property::operator=(std::move(sprite));
    return *this;
  }
  SpriteProperty& operator=(const SpriteProperty& other) {
    if (other.m_isGiven) *this = *other;
    return *this;
  }
  bool IsGiven() const { return m_isGiven; }  // null is given, too
  void Give() {
    if (!std::exchange(m_isGiven, true)) Tell();
  }

 private:
  bool m_isGiven = false;
};
void FromJson(const Json& json, SpriteProperty& out, FieldLinks* = nullptr);

class Image : public Graphic, public LayoutSource {
 public:
  SpriteProperty sprite{this};
  Property<Asset<Sprite>, Effect::Layout> overrideSprite{this};  // shown in place of the sprite while set
  Property<ImageType> type{this};
  Property<bool> preserveAspect{this};    // Simple and Filled: as large as fits, not stretched
  Property<bool> fillCenter{this, true};  // Sliced and Tiled: draws what lies between the borders
  Property<float> borderScale{this, 1};   // Sliced: the borders' size against the sprite's
  Property<FillMethod> fillMethod{this, FillMethod::Radial360};
  Property<FillOrigin> fillOrigin{this, FillOrigin::Bottom};
  Property<bool> fillClockwise{this, true};
  Property<float> fillAmount{this, 1};  // 0 to 1
  FIELDS_AND(Graphic, sprite, type, preserveAspect, fillCenter, borderScale, fillMethod, fillOrigin,
             fillClockwise, fillAmount)

  static constexpr float ReferencePixelsPerUnit = 100;  // a sprite of that many is drawn pixel for unit
  static float UnitsPerPixel(const Sprite* sprite);     // 1 without a sprite

  const Asset<Sprite>& ShownSprite() const { return *overrideSprite ? *overrideSprite : *sprite; }
  Vec2 NativeSize() const;   // of the sprite, in units of the interface
  void SetNativeSize();      // its rectangle's
  Rect DrawingRect() const;  // where the whole sprite lies, after preserveAspect

  void FillMesh(GraphicMesh& mesh) override;
  const Texture& MainTexture() const override;
  LayoutSizes SizesAlong(int axis) override;
};

// Shows a texture: a video, a downloaded portrait, what a camera drew.
class RawImage : public Graphic {
 public:
  Property<Asset<Texture>> texture{this};
  Property<Rect> uvRect{this, Rect{0, 0, 1, 1}};
  FIELDS_AND(Graphic, texture, uvRect)

  void SetNativeSize();
  void FillMesh(GraphicMesh& mesh) override;
  const Texture& MainTexture() const override;
};

// Shows nothing and catches the pointer.
class InvisibleGraphic : public Graphic {
 public:
  void FillMesh(GraphicMesh&) override {}
};

}  // namespace engine
