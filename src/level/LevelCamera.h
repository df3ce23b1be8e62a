#pragma once
#include "engine/base/Math.h"

namespace engine {
class Camera;
}
namespace board {
struct BoardRoom;
class Tiled;
class TiledMap;
}  // namespace board

namespace level {

// Fits the board between the panels of the level's screen: sizes the camera and moves the board up or down.
// `mostRows`: of the level's largest board, so that all are seen in one size; a wall below one is a row more.
// A small board may look larger than usual by this factor, as long as it is seen whole.
void FitCamera(engine::Camera& camera, board::TiledMap& map, const board::BoardRoom& room, int mostRows = 0,
               bool hasWall = false, float enlargeFactor = 1);

// The cell that is seen at this place of the screen; null beside the board.
board::Tiled* TiledAt(const engine::Camera& camera, const board::TiledMap& map, engine::Vec2 screen);

}  // namespace level
