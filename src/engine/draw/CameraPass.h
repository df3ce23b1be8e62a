#pragma once
// Steps that the game adds to the drawing of a camera: copies of what lies behind, redrawn parts, filters
// over the whole picture.
#include <array>
#include <cstdint>
#include <memory>
#include <string_view>

#include "engine/base/Math.h"
#include "engine/draw/RenderTexture.h"

namespace engine {

class Camera;
class Material;

// Which of the objects to draw. All that the camera shows when left as it is.
struct ObjectFilter {
  uint32_t nodeLayers = 0;  // instead of the camera's culling mask when not 0
  uint32_t renderingLayers = 0xFFFFFFFF;
  int firstSortingLayer = -32768, lastSortingLayer = 32767;  // SortingLayer::Value
  std::string_view materialPass;  // only materials of this pass; those of none when empty
  Rect clip{0, 0, 1, 1};          // of the viewport; what lies outside stays as it is
};

// The drawing of one camera in one frame, as its passes see it.
class CameraFrame {
 public:
  const Camera& camera;
  const bool isOverlay;

  void DrawObjects(const ObjectFilter& filter = {});
  void CopyTo(RenderTexture& copy);  // what this camera's viewport shows so far; scaled to the copy's size
  void Filter(const Material& material);  // paints the whole viewport anew; the shader sees the old picture
  Vec2 PixelSize() const;                 // of the viewport

 private:
  friend class Drawing;
  explicit CameraFrame(const Camera& camera);
  Affine m_toView;
  uint32_t m_target;
  Rect m_area;  // the viewport, in whole pixels
};

class CameraPass {
 public:
  enum class Stage { BeforeObjects, Objects, AfterObjects, AfterAll };  // AfterAll: after the overlays too

  virtual ~CameraPass();
  virtual void Run(CameraFrame& frame) = 0;

  // Runs for every camera in each frame from now on, in the order of adding. Passes of the stage Objects draw
  // the objects themselves, in place of the usual way. Not owned; removed when destroyed.
  static void Add(Stage stage, CameraPass* pass);
  static void Remove(CameraPass* pass);
};

}  // namespace engine
