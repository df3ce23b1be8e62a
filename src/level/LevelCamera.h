#pragma once

namespace engine {
class Camera;
}
namespace board {
struct BoardRoom;
class TiledMap;
}  // namespace board

namespace level {

// Fits the board between the panels of the level's screen: sizes the camera and moves the board up or down.
void FitCamera(engine::Camera& camera, board::TiledMap& map, const board::BoardRoom& room);

}  // namespace level
