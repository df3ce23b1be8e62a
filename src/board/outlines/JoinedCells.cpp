#include "board/outlines/JoinedCells.h"

#include "board/map/TiledMap.h"

namespace board {
namespace {

using D = Direction;
using engine::Vec2;

constexpr float kRoundFrom = 0.5f;  // of the part's half width: beyond it, its corners are round
constexpr Vec2 kHalfCell{Tiled::WIDTH / 2, Tiled::HEIGHT / 2};

// A quarter of a cell, from its middle outwards.
struct Quarter {
  Vec2 middle, way;     // way: (-1, 1) is the upper left one
  bool endsX, endsY;    // there is no cell beside it, above or below it
  Vec2 reach;           // of the part
  Vec2 uv, uvToCorner;  // of the part: its middle, and the way from there to its corner
};

struct Joined {
  std::vector<engine::Sprite::Corner> corners;
  std::vector<uint16_t> triangles;

  // Where another cell follows, the part goes on as it is in its middle.
  void Add(const Quarter& in, Vec2 low, Vec2 high) {
    const auto first = uint16_t(corners.size());
    for (Vec2 at : {low, Vec2{low.x, high.y}, high, Vec2{high.x, low.y}}) {
      const Vec2 share{in.endsX ? at.x / in.reach.x : 0, in.endsY ? at.y / in.reach.y : 0};
      corners.push_back({in.middle + at * in.way, in.uv + in.uvToCorner * share * in.way});
    }
    for (int corner : {0, 1, 2, 2, 3, 0}) triangles.push_back(uint16_t(first + corner));
  }
};

void AddEdge(Joined& joined, const Quarter& in) {
  const Vec2 bend = in.reach * kRoundFrom;
  const bool isCorner = in.endsX && in.endsY;
  if (isCorner) joined.Add(in, bend, in.reach);
  if (in.endsX) joined.Add(in, {kHalfCell.x, 0}, {in.reach.x, isCorner ? bend.y : kHalfCell.y});
  if (in.endsY) joined.Add(in, {0, kHalfCell.y}, {isCorner ? bend.x : kHalfCell.x, in.reach.y});
}

// From this cell to the right, up to the next gap.
void AddRow(Joined& joined, const Tiled& first, Vec2 uv) {
  const Tiled* last = &first;
  while (HasGround(last->Neighbor(D::Right))) last = last->Neighbor(D::Right);
  joined.Add({.middle = first.LocalPosition().XY(), .way = {1, 1}, .uv = uv}, -kHalfCell,
             last->LocalPosition().XY() - first.LocalPosition().XY() + kHalfCell);
}

}  // namespace

bool HasGround(const Tiled* tiled) { return tiled && tiled->IsValidTiled() && tiled->IsDisplay; }

std::shared_ptr<const engine::Sprite> JoinCells(const TiledMap& map, const engine::Sprite& part,
                                                float scale) {
  const engine::Rect uv = part.DrawnUv();
  Joined joined;
  for (const auto& tiled : map.TiledArray()) {
    if (!HasGround(tiled.get())) continue;
    for (const Vec2 way : {Vec2{-1, 1}, Vec2{1, 1}, Vec2{1, -1}, Vec2{-1, -1}}) {
      const Quarter quarter{tiled->LocalPosition().XY(),
                            way,
                            !HasGround(tiled->Neighbor(way.x < 0 ? D::Left : D::Right)),
                            !HasGround(tiled->Neighbor(way.y < 0 ? D::Down : D::Up)),
                            part.DrawnBounds().Size() * (scale / 2),
                            uv.Center(),
                            uv.Size() / 2};
      AddEdge(joined, quarter);
    }
    if (!HasGround(tiled->Neighbor(D::Left))) AddRow(joined, *tiled, uv.Center());
  }
  auto sprite = std::make_shared<engine::Sprite>(part);
  sprite->SetGeometry(std::move(joined.corners), std::move(joined.triangles));
  return sprite;
}

}  // namespace board
