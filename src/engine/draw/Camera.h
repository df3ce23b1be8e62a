#pragma once
// Shows the part of the world around its node: on a part of the window, or in a render texture. Base cameras
// are drawn one after another; on top of its own picture each then draws the overlay cameras of its stack,
// the first one first. Cameras look along the z axis; what has the greater z lies further away.
//
// Screen points are pixels from the window's lower left corner, viewport points go from (0, 0) there to (1,
// 1).
#include <array>
#include <memory>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {

class RenderTexture;

enum class CameraType { Base, Overlay };
constexpr auto EnumNames(CameraType) { return std::array{"Base", "Overlay"}; }

class Camera : public Component {
 public:
  // Plain values, to be changed at any time.
  float orthographicSize = 9.6f;  // half the height of what it shows, in units
  CameraType type = CameraType::Base;
  int order = 0;                      // base cameras with a greater one are drawn later
  Rect viewport{0, 0, 1, 1};          // of the window or the texture; overlays use their base's
  uint32_t cullingMask = 0x7FFFFFFF;  // a bit for each node layer; on the last lies what is over everything
  bool clears = true;                 // base only: fills its viewport with this colour first
  Color background{0, 0, 0, 1};
  std::vector<Ref<Camera>> stack;         // base only: overlays, the topmost last
  std::shared_ptr<RenderTexture> target;  // base only; null: the window
  FIELDS(orthographicSize, type, order, viewport, cullingMask, clears, background, stack)

  Rect PixelRect() const;  // where it draws, in pixels of its window or texture
  float Aspect() const;    // width by height
  Rect View() const;       // what it shows of the world; the upright rectangle around it when it is turned
  Affine ToView() const;  // from the world to (-1, -1) at its lower left corner and (1, 1) at its upper right

  Vec3 WorldToViewportPoint(Vec3 world) const;  // z: distance from the camera
  Vec3 ViewportToWorldPoint(Vec3 viewport) const;
  Vec3 WorldToScreenPoint(Vec3 world) const;
  Vec3 ScreenToWorldPoint(Vec3 screen) const;

  static std::vector<Camera*> All();  // running base cameras in the order in which they are drawn
  const Camera* BaseCamera() const;   // the one whose stack holds it; itself for a base; null without one

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
