#pragma once
// The screen in the units of the interface, and the ways between the pointer, the world and the cells of the
// board.
#include "engine/base/Math.h"
#include "engine/scene/Object.h"

namespace engine {
class RectTransform;
}

namespace core::Utils {

// Set by CalculateScreenData. The canvas is the game's part of the screen in the units for which the
// interface is drawn: one side as designed, the other as long or longer.
struct ScreenAdapterInfoStruct {
  float StandardHeight = 0, StandardWidth = 0;      // as designed
  float ScreenRealHeight = 0, ScreenRealWidth = 0;  // pixels
  float CanvasWidth = 0, CanvasHeight = 0;
  float StandardHWRate = 0, ScreenHWRate = 0, CanvasHWRate = 0;  // height by width
};
extern ScreenAdapterInfoStruct ScreenAdapter;
void CalculateScreenData();  // at login, and when the screen changes

inline constexpr float PAD_MAX_RATE = 1.6f;
inline constexpr float TiledSize = 1.16f;  // of a cell, in units

float GetFixedUnscaledDeltaTime();  // real seconds since the step before

// --- the game doesn't call these yet ---
bool IsHWRateLessThanPad();                                        // a tablet-like screen
void AdaptToScreenWidth(engine::Ref<engine::RectTransform> rect);  // as wide as the canvas
engine::Vec3 GetMousePos();      // the pointer in pixels, kept inside the game's part of the screen
bool IsPointerOverGameObject();  // over the interface
engine::Vec3 ScreenPos2WorldPos(engine::Vec3 screenPos);
// A point of the world as it lies in a rectangle's own space, seen by the 2D camera.
engine::Vec3 Get2DRectPos(engine::Ref<engine::RectTransform> rootRect, engine::Vec3 pos);
// The cell under a point; one that the board doesn't have when it lies outside.
void WorldPos2Tiled(engine::Vec3 worldpos, int& row, int& col);
void MousePos2Tiled(engine::Vec3 pos, int& row, int& col);
double GetUnscaledTime();  // real seconds since the start

}  // namespace core::Utils
