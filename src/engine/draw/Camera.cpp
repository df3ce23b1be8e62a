/*
 * Works out where a camera draws and what it shows, and turns points between world, viewport and
 * screen. PixelRect takes the pixels from the base camera, and ToView builds the transform from
 * node, size and aspect; the conversions apply that transform or its inverse. The list of running
 * cameras is shared state, kept by OnEnabled and OnDisabled, so All and the search for an
 * overlay's base pass over bases that aren't enabled.
 */
#include "engine/draw/Camera.h"

#include <algorithm>

#include "engine/draw/RenderTexture.h"
#include "engine/scene/Node.h"
#include "engine/window/Window.h"

namespace engine {
namespace {

std::vector<Camera*> s_running;  // bases and overlays, in the order in which they were enabled

}  // namespace

void Camera::OnEnabled() { s_running.push_back(this); }
void Camera::OnDisabled() { std::erase(s_running, this); }

std::vector<Camera*> Camera::All() {
  std::vector<Camera*> bases;
  std::copy_if(s_running.begin(), s_running.end(), std::back_inserter(bases),
               [](const Camera* camera) { return camera->type == CameraType::Base; });
  // Stable, so that bases of equal order keep the order in which they were enabled.
  std::stable_sort(bases.begin(), bases.end(),
                   [](const Camera* a, const Camera* b) { return a->order < b->order; });
  return bases;
}

const Camera* Camera::BaseCamera() const {
  if (type == CameraType::Base) return this;
  for (const Camera* camera : s_running) {
    if (camera->type != CameraType::Base) continue;
    for (const auto& overlay : camera->stack) {
      if (overlay.Get() == this) return camera;
    }
  }
  return nullptr;
}

Rect Camera::PixelRect() const {
  const Camera* base = BaseCamera();
  // An overlay in no running base's stack falls back on its own target and viewport.
  if (!base) base = this;
  const Vec2 page =
      base->target ? Vec2{float(base->target->Width()), float(base->target->Height())} : Window::Size();
  const Rect& part = base->viewport;
  return {part.x * page.x, part.y * page.y, part.width * page.x, part.height * page.y};
}

float Camera::Aspect() const {
  const Rect pixels = PixelRect();
  return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

Affine Camera::ToView() const {
  const Node& node = GetNode();
  // Keeps the division below finite for a size of 0 or less.
  const float height = std::max(orthographicSize, 1e-6f);
  // A parent's scale moves a camera but doesn't change what it shows.
  const Affine place = Affine::From(node.Position(), node.Rotation(), {1, 1, 1});
  // With a size of 9.6 and 1080 x 1920 pixels the aspect is 0.5625, so a point 5.4 units to the
  // right of the camera comes out at x = 1.
  return Affine::From({}, {}, {1 / (height * Aspect()), 1 / height, 1}) * place.Inverse();
}

Rect Camera::View() const {
  const Affine toWorld = ToView().Inverse();
  // Half the width of the upright rectangle. Turned by 45 degrees, halves of 5.4 and 9.6 give
  // about 10.6 both ways.
  const float x = std::abs(toWorld.right.x) + std::abs(toWorld.up.x);
  const float y = std::abs(toWorld.right.y) + std::abs(toWorld.up.y);
  return {toWorld.origin.x - x, toWorld.origin.y - y, 2 * x, 2 * y};
}

Vec3 Camera::WorldToViewportPoint(Vec3 world) const {
  const Vec3 point = ToView().Point(world);
  return {(point.x + 1) / 2, (point.y + 1) / 2, point.z};
}

Vec3 Camera::ViewportToWorldPoint(Vec3 viewport) const {
  return ToView().Inverse().Point({viewport.x * 2 - 1, viewport.y * 2 - 1, viewport.z});
}

Vec3 Camera::WorldToScreenPoint(Vec3 world) const {
  const Vec3 point = WorldToViewportPoint(world);
  const Rect pixels = PixelRect();
  return {pixels.x + point.x * pixels.width, pixels.y + point.y * pixels.height, point.z};
}

Vec3 Camera::ScreenToWorldPoint(Vec3 screen) const {
  const Rect pixels = PixelRect();
  return ViewportToWorldPoint({(screen.x - pixels.x) / std::max(pixels.width, 1.0f),
                               (screen.y - pixels.y) / std::max(pixels.height, 1.0f), screen.z});
}

}  // namespace engine
