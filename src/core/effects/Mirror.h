#pragma once
// Completes an interface image by its mirror images. The picture is squeezed into one half or one quarter of
// the rectangle and its copies fill the rest; of a tiled image every other tile is mirrored instead.
#include <array>

#include "engine/ui/Image.h"

namespace core {

// Where the picture lies, and to where it is mirrored; the quarters are named after where it lies.
enum class MirrorType {
  LeftToRight,
  RightToLeft,
  TopToBottom,
  BottomToTop,
  QuarterLeftTop,
  QuarterLeftBottom,
  QuarterRightTop,
  QuarterRightBottom,
};
constexpr auto EnumNames(MirrorType) {
  return std::array{"LeftToRight",    "RightToLeft",       "TopToBottom",     "BottomToTop",
                    "QuarterLeftTop", "QuarterLeftBottom", "QuarterRightTop", "QuarterRightBottom"};
}

// The game doesn't use this yet: no template has it.
class Mirror : public engine::MeshEffect, public engine::PropertyOwner {
 public:
  engine::Property<MirrorType> mirrorType{this};
  engine::Property<bool> isReversed{this};  // copies are turned by half a turn instead
  FIELDS(mirrorType, isReversed)

  void SetNativeSize();  // of the whole picture

  void ModifyMesh(engine::GraphicMesh& mesh) override;
  void OnPropertyChanged(engine::Effect) override { SetDirty(); }

 private:
  void FlipTiles(engine::GraphicMesh& mesh, const engine::Image& image) const;
};

}  // namespace core
