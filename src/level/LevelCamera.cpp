#include "level/LevelCamera.h"

#include <algorithm>
#include <cmath>

#include "board/map/LevelStage.h"
#include "board/map/TiledMap.h"
#include "config/GameSettings.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"

namespace level {
namespace {

// How much of the world has to be seen from side to side: nine cells and a frame. Less of it for a small board,
// until its cells are 150 of the 1080 wide.
constexpr float kBoardWidth = 10.9f, kFrame = kBoardWidth - 9 * board::Tiled::WIDTH;
constexpr float kLeastWidth = board::Tiled::WIDTH * 1080 / 150;
// A wider screen, a tablet's, isn't filled from side to side: the board takes this share of it.
constexpr float kUsualShape = 1920.0f / 1080, kShareOfWide = 0.85f;

}  // namespace

void FitCamera(engine::Camera& camera, board::TiledMap& map, const board::BoardRoom& room, int mostRows,
               bool hasWall, float enlargeFactor) {
  const config::GameSettings& settings = config::GameSettings::Get();
  const engine::Rect screen = camera.PixelRect();
  if (screen.width <= 0 || screen.height <= 0) return;
  const float scale = std::min(screen.width / settings.BaseWidth, screen.height / settings.BaseHeight);
  const float top = room.SafeTop + scale * (room.TopPanel + room.TopGap);
  const float bottom = scale * (room.BottomPanel + room.BottomGap);
  const float free = screen.height - top - bottom;
  if (free <= 0) return;

  const bool isAlone = mostRows == 0;  // those that follow may be wider
  const float width =
      isAlone ? std::clamp(map.BoardWorldWidth() + kFrame, kLeastWidth / enlargeFactor, kBoardWidth)
              : kBoardWidth;
  const float shape = screen.height / screen.width;
  const float forWidth = std::max(shape, std::min(kUsualShape, shape / kShareOfWide)) * width / 2;
  const float height = std::max(map.BoardWorldHeight(), float(mostRows) * board::Tiled::HEIGHT);
  const float forHeight = height * screen.height / (2 * free);
  const float size = std::max(forWidth, forHeight);
  camera.orthographicSize = std::isfinite(size) && size > 0 ? size : settings.BaseCameraSize;

  // In the middle of the free height.
  const float perPixel = 2 * camera.orthographicSize / screen.height;
  const float middle = (screen.height / 2 - top - free / 2) * perPixel;
  const int lastRow = map.BoardBottomRow() + (hasWall ? 1 : 0);
  const float boardMiddle = -float(map.BoardTopRow() + lastRow) * board::Tiled::HEIGHT / 2;
  map.SetAdaptedYOffset(camera.GetNode().Position().y + middle - boardMiddle);
}

board::Tiled* TiledAt(const engine::Camera& camera, const board::TiledMap& map, engine::Vec2 screen) {
  using board::Tiled;
  const engine::Vec3 at = camera.ScreenToWorldPoint(engine::Vec3(screen.x, screen.y)) - map.Position();
  Tiled* tiled = map.GetTiled(int(std::lround(-at.y / Tiled::HEIGHT)), int(std::lround(at.x / Tiled::WIDTH)));
  return tiled && tiled->IsValidTiled() ? tiled : nullptr;
}

}  // namespace level
