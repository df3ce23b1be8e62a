#pragma once
// The part of the screen that the game is played in: all of it on a phone; on a wide screen an upright band
// in the middle, with black bars beside it.
#include "core/SingletonBase.h"
#include "engine/base/Math.h"

namespace app {

class GameViewport {
 public:
  static constexpr float MaxPortraitWidthHeightRatio = 0.75f;      // of the band
  static constexpr float PillarboxTriggerWidthHeightRatio = 0.8f;  // of the screens that get one

  static engine::Rect PixelRect();
  static engine::Rect PixelRectOf(engine::Vec2 screen);
  static engine::Rect NormalizedRect();  // from (0, 0) to (1, 1)
  static bool IsPillarboxed() { return NormalizedRect().width < 1; }
};

// Keeps the cameras in that part, and tells the game once a screen that has changed keeps its new size.
class ScreenChangeDetector : public core::SingletonBase<ScreenChangeDetector> {
 public:
  void OnUpdate();  // in every frame

 private:
  static constexpr int ResolutionStableFrameCount = 2;
  void RefreshCameras();

  engine::Rect m_viewport{0, 0, 1, 1};  // as the cameras have it
  engine::Vec2 m_lastSize;
  int m_framesToNotice = 0;  // 0: nothing is to be told
};

}  // namespace app
