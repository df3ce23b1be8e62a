#pragma once
// Pictures that fit themselves into their place, and ones of a shape of their own.
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Image.h"

namespace ui {

// The game doesn't use this yet.
// As large as fits into a frame, whatever picture it is given; what belongs to it grows along.
class FitSizeImage : public engine::Component {
 public:
  struct FitLinkTransform {
    engine::Ref<engine::RectTransform> rectTransform;
    float fitScaleDelta = 1;
    FIELDS(rectTransform, fitScaleDelta)
  };
  engine::Ref<engine::Image> image;              // the first one below unless named
  engine::Ref<engine::RectTransform> fitTarget;  // its own rectangle unless named
  std::vector<FitLinkTransform> fitLinkTransforms;
  FIELDS(image, fitTarget, fitLinkTransforms)

  void SetSprite(engine::Asset<engine::Sprite> sprite);
};

// What lies below it is shown small: by the small copies of its pictures that content/sheets.json asks for.
class SmallPictures : public engine::Component {
 public:
  static std::string NameOf(std::string_view picture) { return std::string(picture) + "_small"; }
  void OnCreated() override;
};

// The game doesn't use this yet.
// Grows with its parent, against the size that it was drawn for.
class GUIScaleAdapter : public engine::Component {
 public:
  engine::Vec2 FatherSize;
  float ChangeRate = 1;
  FIELDS(FatherSize, ChangeRate)
  void Adapt();
  void OnStarted() override { Adapt(); }
};

// The game doesn't use this yet.
// Fills its rectangle with copies of its sprite, every other row moved sideways: the pattern of a ground.
class GUIStaggeredImage : public engine::Image {
 public:
  static constexpr float MinSize = 0.01f;
  static constexpr int MaxQuadCount = 16000;
  engine::Property<engine::Vec2> Step{this, {100, 100}};  // between the middles of two tiles
  engine::Property<float> AlternateRowOffset{this, 50};
  engine::Property<float> TileScale{this, 1};
  FIELDS_AND(engine::Image, Step, AlternateRowOffset, TileScale)
  void FillMesh(engine::GraphicMesh& mesh) override;
};

// A ground as high as its rectangle. On wide screens it stands in the middle, and goes on beside itself, mirrored.
class GroundImage : public engine::Image {
 public:
  void FillMesh(engine::GraphicMesh& mesh) override;
};

// One that is the whole page's: on the longest phones its highest and its lowest row go on up to the edges.
class SceneImage : public GroundImage {
 public:
  void FillMesh(engine::GraphicMesh& mesh) override;
};

// The game doesn't use this yet.
// Its sprite as a disc, around the pivot and half as wide as the rectangle.
class GUICircleImage : public engine::Image {
 public:
  engine::Property<int> segements{this, 100};
  FIELDS_AND(engine::Image, segements)
  void FillMesh(engine::GraphicMesh& mesh) override;
};

}  // namespace ui
