#include "core/utils/Screen.h"

#include <algorithm>

#include "core/GameServices.h"
#include "core/utils/Numbers.h"
#include "engine/draw/Camera.h"
#include "engine/input/GameInput.h"
#include "engine/loop/Stall.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"

namespace core::Utils {

using engine::Vec2;
using engine::Vec3;

ScreenAdapterInfoStruct ScreenAdapter;

namespace {

engine::Camera& Camera2D() {
  engine::Camera* camera = GameServices::Current().Camera2D();
  if (!camera) throw std::logic_error("there is no camera to look through");
  return *camera;
}

}  // namespace

void CalculateScreenData() {
  Vec2 design = GameServices::Current().DesignSize();
  Vec2 screen = GameServices::Current().GameViewport().Size();
  Vec2 canvas = screen / std::min(screen.x / design.x, screen.y / design.y);
  ScreenAdapter = {.StandardHeight = design.y,
                   .StandardWidth = design.x,
                   .ScreenRealHeight = screen.y,
                   .ScreenRealWidth = screen.x,
                   .CanvasWidth = canvas.x,
                   .CanvasHeight = canvas.y,
                   .StandardHWRate = design.y / design.x,
                   .ScreenHWRate = screen.y / screen.x,
                   .CanvasHWRate = canvas.y / canvas.x};
}

bool IsHWRateLessThanPad() {
  Vec2 screen = GameServices::Current().GameViewport().Size();
  return screen.y / screen.x <= PAD_MAX_RATE;
}

void AdaptToScreenWidth(engine::Ref<engine::RectTransform> rect) {
  if (!rect || IsZero(rect->SizeDelta().x - ScreenAdapter.CanvasWidth, 0.1f)) return;
  rect->SetSizeDelta({ScreenAdapter.CanvasWidth, rect->SizeDelta().y});
}

Vec3 GetMousePos() {
  engine::Rect view = GameServices::Current().GameViewport();
  Vec3 pointer = engine::GameInput::Position();
  return {std::clamp(pointer.x, view.x, view.Right()), std::clamp(pointer.y, view.y, view.Top()), pointer.z};
}

bool IsPointerOverGameObject() {
  return engine::EventSystem::IsOverInterface(engine::GameInput::Position().XY());
}

Vec3 ScreenPos2WorldPos(Vec3 screenPos) { return Camera2D().ScreenToWorldPoint(screenPos); }

Vec3 Get2DRectPos(engine::Ref<engine::RectTransform> rootRect, Vec3 pos) {
  // Along the camera's line of sight through the point, to the rectangle's plane.
  engine::Affine inverse = rootRect->GetNode().World().Inverse();
  Vec3 from = inverse.Point(pos);
  Vec3 sight = inverse.Direction(Camera2D().GetNode().World().forward);
  if (std::abs(sight.z) < FloatEpsilon) return {};
  return (from - sight * (from.z / sight.z)).XY();
}

void WorldPos2Tiled(Vec3 worldpos, int& row, int& col) {
  Vec3 fromOrigin = worldpos - GameServices::Current().BoardOrigin();
  row = RoundToInt(fromOrigin.y / -TiledSize);
  col = RoundToInt(fromOrigin.x / TiledSize);
}

void MousePos2Tiled(Vec3 pos, int& row, int& col) { WorldPos2Tiled(ScreenPos2WorldPos(pos), row, col); }

float GetFixedUnscaledDeltaTime() {
  return engine::Time::StepLength() / std::max(engine::Time::Scale(), 1.0f) + engine::LeftOutSeconds();
}

double GetUnscaledTime() { return engine::Time::Real(); }

}  // namespace core::Utils
