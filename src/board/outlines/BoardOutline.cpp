#include "board/outlines/BoardOutline.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "board/blockers/core/BlockerID.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "board/outlines/JoinedCells.h"
#include "config/level/LevelTiledData.h"
#include "engine/draw/SpriteMask.h"
#include "engine/draw/SpriteRenderer.h"

namespace board {
namespace {

using D = Direction;
using engine::Node;
using engine::Vec3;

// Drawn larger than the cells, each shows as a line around the one above it.
struct Layer {
  const char* sprite;
  int order;
  float scale = 1;
};
constexpr Layer kFrame{"board_frame_line", -41, 1.36f}, kEdge{"board_edge", -40, 1.28f},
    kGround{"board_ground", -39, 1.18f};
constexpr Layer kWayOn{"board_goes_on", -38}, kWayOnEdge{"board_goes_on_edge", -38};
constexpr float kWayOnBelow = Tiled::HEIGHT / 2 + 0.31f;
constexpr float kBend = 0.295f;  // from a hole's corner to the middle of the bend around it
constexpr int kWallOrder = 990, kPortalOrder = -27, kWayOrder = -5;  // arrows lie over floors

engine::SpriteRenderer* AddPicture(Node& floor, const Layer& layer, Vec3 at) {
  Node* node = Node::Create(layer.sprite, &floor);
  node->SetLocalPosition(at);
  auto* picture = node->Add<engine::SpriteRenderer>();
  picture->sprite = assets::AssetManager::LoadSprite(layer.sprite);
  picture->sortingLayer = "BlockBottom";
  picture->sortingOrder = layer.order;
  return picture;
}

// Under all cells at once.
engine::SpriteRenderer* AddJoined(Node& floor, const Layer& layer, const TiledMap& map, JoinedCells what) {
  engine::SpriteRenderer* picture = AddPicture(floor, layer, {});
  if (picture->sprite) picture->sprite = JoinCells(map, *picture->sprite, layer.scale, what);
  return picture;
}

}  // namespace

void BoardOutline::Show(const TiledMap& map, Node& floor) {
  m_floor = &floor;
  m_boosterFrame = nullptr;
  AddJoined(floor, kEdge, map, JoinedCells::Edge);
  auto* ground = AddJoined(floor, kGround, map, JoinedCells::Whole);
  // New pieces show up inside the board only.
  if (ground->sprite) ground->GetNode().Add<engine::SpriteMask>()->sprite = ground->sprite;
  for (const auto& tiled : map.TiledArray()) {
    if (HasGround(tiled.get())) {
      AddWalls(*tiled);
      AddMarks(*tiled);
    } else {
      AddHole(*tiled);
    }
  }
  if (Level().HasNextMap() && !MultiBoardScrollHelper::HasWall(*Level().CurrentLevelScriptableData))
    AddWayOn(map);
}

// The next board is the same one, further down.
void BoardOutline::AddWayOn(const TiledMap& map) {
  for (int col = map.BoardLeftCol(); col <= map.BoardRightCol(); ++col) {
    const Tiled* lowest = map.GetTiled(map.BoardBottomRow(), col);
    if (!HasGround(lowest)) continue;
    const Vec3 at = lowest->LocalPosition() - Vec3(0, kWayOnBelow);
    AddPicture(*m_floor, kWayOn, at);
    for (D side : {D::Left, D::Right}) {
      if (HasGround(lowest->Neighbor(side))) continue;
      const float way = side == D::Left ? -1 : 1;
      AddPicture(*m_floor, kWayOnEdge, at + Vec3(way * Tiled::WIDTH / 2, 0))->flipX = way > 0;
    }
  }
}

// Where the board bends around a hole the edge is round as well.
void BoardOutline::AddHole(const Tiled& tiled) {
  constexpr struct {
    D vertical, horizontal;
    float x, y;
  } kCorners[] = {{D::Up, D::Left, -1, 1},
                  {D::Up, D::Right, 1, 1},
                  {D::Down, D::Left, -1, -1},
                  {D::Down, D::Right, 1, -1}};
  for (const auto& corner : kCorners) {
    if (!HasGround(tiled.Neighbor(corner.vertical)) || !HasGround(tiled.Neighbor(corner.horizontal)))
      continue;
    for (const Layer& layer :
         {Layer{"board_edge_bend", kEdge.order}, Layer{"board_ground_bend", kGround.order}}) {
      const Vec3 at(corner.x * (Tiled::WIDTH / 2 - kBend), corner.y * (Tiled::HEIGHT / 2 - kBend));
      auto* bend = AddPicture(*m_floor, layer, tiled.LocalPosition() + at);
      bend->flipX = corner.x > 0;
      bend->flipY = corner.y < 0;
    }
  }
}

// A cell keeps those of its left and upper edge. They reach a little into the next ones, as one line.
void BoardOutline::AddWalls(const Tiled& tiled) {
  for (const config::LevelBlockData& border : tiled.TiledTableData().borderDataList) {
    const bool isLeft = border.id == BlockerID::left_rope;
    if (!isLeft && border.id != BlockerID::top_rope) continue;
    const Vec3 at = isLeft ? Vec3(-Tiled::WIDTH / 2, 0) : Vec3(0, Tiled::HEIGHT / 2);
    const Layer wall{isLeft ? "element_left_rope" : "element_top_rope", kWallOrder};
    AddPicture(*m_floor, wall, tiled.LocalPosition() + at)->sortingLayer = "Block";
  }
}

void BoardOutline::AddMarks(const Tiled& tiled) {
  const config::LevelTiledData& record = tiled.TiledTableData();
  constexpr float kAngles[] = {0, 0, 180, -90, 90};  // by the way pieces fall
  const float angle = kAngles[int(tiled.FallingDir())];
  auto add = [&](const char* sprite, Vec3 at, int order) {
    engine::Node& mark =
        AddPicture(*m_floor, {sprite, order}, tiled.LocalPosition() + engine::Quat::Turn(angle) * at)
            ->GetNode();
    mark.SetLocalAngle(angle);
  };
  // At the edges, where pieces don't hide them.
  if (tiled.FallingDir() != D::Down && HasGround(tiled.LocalNeighbor(D::Down)))
    add("board_way", {0, -Tiled::HEIGHT / 2}, kWayOrder);
  if (record.IsTeleportIn) add("teleport_in", {0, -Tiled::HEIGHT / 2}, kPortalOrder);
  if (record.IsTeleportOut) add("teleport_out", {0, Tiled::HEIGHT / 2}, kPortalOrder);
}

void BoardOutline::BoosterSelectShow(bool isActive) {
  if (m_boosterFrame) m_boosterFrame->Destroy();
  m_boosterFrame = nullptr;
  if (isActive && m_floor)
    m_boosterFrame = &AddJoined(*m_floor, kFrame, Level().Map(), JoinedCells::Edge)->GetNode();
}

}  // namespace board
