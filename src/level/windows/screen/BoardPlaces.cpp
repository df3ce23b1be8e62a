/*
 * Converts places between the board's world and the interface by way of the screen, the one space
 * both cameras share. PageBefore goes from the board to the canvas and WorldBehind goes back.
 * PlaceOf builds a cell's rectangle in window space on PageBefore, and PlaceOfBoard joins those of
 * the valid cells.
 */
#include "level/windows/screen/BoardPlaces.h"

#include "board/map/TiledMap.h"
#include "core/GameServices.h"
#include "engine/draw/Camera.h"
#include "level/LevelManager.h"

namespace level {

using board::Tiled;
using engine::Rect;
using engine::Vec2;
using engine::Vec3;

Rect PlaceOf(const Tiled& tiled, const ui::UIViewBase& window) {
  const engine::Node& page = window.GetNode();
  const auto onPage = [&](Vec3 world) { return page.ToLocal(PageBefore(page, world)); };
  const Vec3 middle = tiled.Position(), half{Tiled::WIDTH / 2, Tiled::HEIGHT / 2, 0};
  // Two opposite corners are converted instead of the middle and a fixed size, so the width and
  // height take on the scale between the two spaces.
  const Vec3 low = onPage(middle - half), high = onPage(middle + half);
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect PlaceOfBoard(const ui::UIViewBase& window) {
  Rect board;
  for (const auto& tiled : LevelManager::Instance().Map().TiledArray()) {
    if (tiled->IsValidTiled()) board = engine::Around(board, PlaceOf(*tiled, window));
  }
  return board;
}

Vec3 PageBefore(const engine::Node& onPage, Vec3 world) {
  const engine::Camera* camera = core::GameServices::Current().Camera2D();
  const auto* canvas = onPage.GetInParent<engine::Canvas>();
  // Without a camera or a canvas above the node the result is the zero point, which a caller can't
  // tell from a real place there.
  if (!camera || !canvas) return {};
  const Vec3 screen = camera->WorldToScreenPoint(world);
  const Vec2 place = canvas->ScreenToWorld({screen.x, screen.y});
  // Depth is dropped, as only the place in the plane counts.
  return {place.x, place.y, 0};
}

Vec3 WorldBehind(const engine::Node& onPage) {
  const engine::Camera* camera = core::GameServices::Current().Camera2D();
  const auto* canvas = onPage.GetInParent<engine::Canvas>();
  if (!camera || !canvas) return {};
  const Vec2 screen = canvas->WorldToScreen(onPage.Position());
  const Vec3 world = camera->ScreenToWorldPoint({screen.x, screen.y, 0});
  return {world.x, world.y, 0};
}

}  // namespace level
