/*
 * Works out the upright band from the window's size and keeps the cameras in it. The detector does
 * this in each frame, but waits for a steady size before it recalculates the screen data and
 * notifies the game.
 */
#include "app/device/GameViewport.h"

#include <algorithm>
#include <cmath>

#include "core/EventDispatcher.h"
#include "core/utils/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/window/Window.h"
#include "ui/core/UIEvents.h"

namespace app {

using engine::Rect;
using engine::Vec2;
using engine::Window;

Rect GameViewport::PixelRectOf(Vec2 screen) {
  // A window without height would otherwise divide by zero.
  screen = {std::max(screen.x, 1.0f), std::max(screen.y, 1.0f)};
  if (screen.x / screen.y < PillarboxTriggerWidthHeightRatio) return {0, 0, screen.x, screen.y};
  // 1920 × 1080 gives a band 810 wide that begins at 555; 780 × 1000, at 0.78, is still filled
  // whole.
  const float width = std::nearbyint(screen.y * MaxPortraitWidthHeightRatio);
  return {(screen.x - width) / 2, 0, width, screen.y};
}

Rect GameViewport::PixelRect() { return PixelRectOf(Window::Size()); }

Rect GameViewport::NormalizedRect() {
  const Vec2 screen = Window::Size();
  const Rect pixels = PixelRectOf(screen);
  if (pixels.width >= screen.x) return {0, 0, 1, 1};
  return {pixels.x / screen.x, 0, pixels.width / screen.x, 1};
}

void ScreenChangeDetector::OnUpdate() {
  RefreshCameras();
  if (m_lastSize != Window::Size()) {
    // The first size isn't news. Each later change restarts the count, which ends one frame after
    // the last change.
    if (m_lastSize != Vec2()) m_framesToNotice = ResolutionStableFrameCount;
    m_lastSize = Window::Size();
  }
  if (m_framesToNotice == 0 || --m_framesToNotice > 0) return;
  core::Utils::CalculateScreenData();
  core::EventDispatcher::Notify(ui::event::OnScreenResolutionChanged);
}

// One that shows only a part of the screen by its own choice is left alone.
void ScreenChangeDetector::RefreshCameras() {
  const Rect viewport = GameViewport::NormalizedRect();
  for (engine::Camera* camera : engine::Camera::All()) {
    // Compared with the previous band, so m_viewport may change only after the loop.
    const bool isOurs = camera->viewport == Rect{0, 0, 1, 1} || camera->viewport == m_viewport;
    if (!camera->target && isOurs) camera->viewport = viewport;
  }
  m_viewport = viewport;
}

}  // namespace app
