/*
 * Helpers for cells joined into a path: one collects the cells by following guids, the others turn
 * neighbourhood into a direction and a direction into a drawn piece with its angle.
 */
#include "board/blockers/core/CellPath.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {

using D = Direction;

std::vector<Tiled*> FollowPath(Tiled& first,
                               const std::function<int(const config::LevelTiledData&)>& nextGuid) {
  std::vector<Tiled*> path;
  for (Tiled* tiled = &first; tiled && tiled->IsValidTiled();) {
    // Stops a circle: guids leading 5, 8, 5 give two cells.
    if (std::find(path.begin(), path.end(), tiled) != path.end()) break;
    path.push_back(tiled);
    tiled = Level().Map().GetTiledByGUID(nextGuid(tiled->TiledTableData()));
  }
  return path;
}

Direction WayTo(const Tiled& from, const Tiled& to) {
  for (D way : {D::Up, D::Down, D::Left, D::Right}) {
    if (from.Neighbor(way) == &to) return way;
  }
  return D::None;
}

Direction WayOf(int rows, int cols) {
  constexpr D kWays[3][3] = {
      {D::LeftUp, D::Up, D::RightUp}, {D::Left, D::None, D::Right}, {D::LeftDown, D::Down, D::RightDown}};
  // Only the signs count: rows -2 and cols 3 pick kWays[0][2], RightUp.
  return kWays[1 + (rows > 0) - (rows < 0)][1 + (cols > 0) - (cols < 0)];
}

PathPiece PieceBetween(Direction one, Direction other) {
  // Moves a None into other, so the next test needs to look at one side only. Two equal ways also
  // make an end.
  if (one == D::None || one == other) std::swap(one, other);
  const bool joinsOne = other == D::None || one == other;
  auto has = [&](D way) { return one == way || other == way; };
  const bool up = has(D::Up), down = has(D::Down), left = has(D::Left), right = has(D::Right);
  if (joinsOne) return {PathPiece::End, down ? 180.0f : left ? 90.0f : right ? -90.0f : 0.0f};
  if (up && down) return {PathPiece::Straight, 90};
  if (left && right) return {PathPiece::Straight, 0};
  // Up and right is the unturned corner, below and right, turned by 90 degrees.
  return {PathPiece::Corner, up ? (right ? 90.0f : 180.0f) : right ? 0.0f : -90.0f};
}

float AngleOf(Direction way) {
  constexpr float kAngles[] = {0, -90, 90, 180, 0};
  // Slanted ways have no angle here and give 0.
  return way <= Direction::Right ? kAngles[size_t(way)] : 0;
}

}  // namespace board
