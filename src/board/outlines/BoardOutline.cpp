#include "board/outlines/BoardOutline.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "assets/AssetManager.h"
#include "board/blockers/core/BlockerID.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "board/outlines/BoardLamps.h"
#include "board/outlines/JoinedCells.h"
#include "config/level/LevelDifficulty.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/LevelTiledData.h"
#include "engine/base/Format.h"
#include "engine/draw/SpriteMask.h"
#include "engine/draw/SpriteRenderer.h"

namespace board {
namespace {

using D = Direction;
using engine::Node;
using engine::Vec3;

// Hard levels have their own of those marked with *.
struct Layer {
  std::string_view sprite;
  int order;
};
constexpr Layer kHole{"board_hole*", -44}, kHoleShade{"board_hole_shade", -43};
constexpr Layer kShade{"board_rim_shade", -42}, kThickness{"board_rim*", -41}, kGround{"board_ground", -39},
    kRim{"board_rim*", -38}, kAim{"board_rim_aim", -29};
constexpr engine::Vec2 kShadeAt{0.1f, -0.3f};
constexpr Band kShadeBand{0.04f, 0.3f, 0, kShadeAt}, kThicknessBand{0.16f, 0.4f, 0.24f},
    kHoleBand{0.2f, 0.295f}, kRimBand{0.03f, 0.26f}, kAimBand{0, 0.34f};
constexpr float kGroundScale = 1.18f;
// Caps and leaves reach over the corners of cells (TiledMono).
constexpr Layer kStud{"board_stud*", -37}, kCap{"board_cap_", -29};
constexpr int kTuftOrder = -28;
constexpr float kCapAt = -0.095f;                                       // its middle, beyond the cells
constexpr float kCapReach = 0.65f, kRoomForCap = Tiled::WIDTH - 0.01f;  // at both sides of the corner
constexpr Layer kWayOn{"board_goes_on", -38}, kWayOnEdge{"board_goes_on_edge*", -38};
constexpr float kWayOnBelow = Tiled::HEIGHT / 2 + 0.31f;
constexpr float kBend = 0.295f;  // from a hole's corner to the middle of the bend around it
constexpr int kWallOrder = 990, kPortalOrder = -27, kWayOrder = -5;  // arrows lie over floors

std::string_view LookOf(const LevelContext& level) {
  if (!level.CurrentLevelScriptableData) return {};
  switch (level.CurrentLevelScriptableData->difficulty) {
    case config::LevelDifficulty::Hard:
      return "_hard";
    case config::LevelDifficulty::SuperHard:
      return "_superhard";
    default:
      return {};
  }
}

std::string NameOf(const Layer& layer) {
  const size_t mark = layer.sprite.find('*');
  if (mark == layer.sprite.npos) return std::string(layer.sprite);
  return engine::Format("{}{}", layer.sprite.substr(0, mark), LookOf(Level()));
}

engine::SpriteRenderer* AddPicture(Node& floor, const Layer& layer, Vec3 at) {
  const std::string name = NameOf(layer);
  Node* node = Node::Create(name, &floor);
  node->SetLocalPosition(at);
  auto* picture = node->Add<engine::SpriteRenderer>();
  picture->sprite = assets::AssetManager::LoadSprite(name);
  picture->sortingLayer = "BlockBottom";
  picture->sortingOrder = layer.order;
  return picture;
}

bool GoesOn() {
  return Level().HasNextMap() && !MultiBoardScrollHelper::HasWall(*Level().CurrentLevelScriptableData);
}

std::vector<BoardEdge> FrameOf(const TiledMap& map) {
  std::vector<BoardEdge> edges = EdgesOf(map);
  if (GoesOn()) OpenBelow(edges, -(float(map.BoardBottomRow()) + 0.5f) * Tiled::HEIGHT);
  return edges;
}

engine::SpriteRenderer* AddRing(Node& floor, const Layer& layer, const std::vector<BoardEdge>& edges,
                                const Band& band, Vec3 at = {}) {
  engine::SpriteRenderer* picture = AddPicture(floor, layer, at);
  if (picture->sprite) picture->sprite = BendRing(edges, *picture->sprite, band);
  return picture;
}

// One for each cell at the edge, and a golden cap where a corner has room for it.
void AddStuds(Node& floor, const std::vector<BoardEdge>& edges) {
  for (const BoardEdge& edge : edges) {
    const auto hasCap = [](const BoardEdge::Corner& corner) {
      return !corner.isHole && std::min(corner.before, corner.after) > kRoomForCap;
    };
    for (const auto& [at, outward] : edge.cells) {
      const bool isHidden = std::ranges::any_of(edge.corners, [&](const BoardEdge::Corner& corner) {
        return hasCap(corner) && Vec3(corner.at - at).Length() < kCapReach;
      });
      if (!isHidden) AddPicture(floor, kStud, at + outward * BoardLamps::kAt);
    }
    for (const BoardEdge::Corner& corner : edge.corners) {
      if (!hasCap(corner)) continue;
      const bool isRight = corner.outward.x > 0, isUpper = corner.outward.y > 0;
      const std::string name =
          engine::Format("{}{}{}", kCap.sprite, isUpper ? "upper" : "lower", isRight ? "_right" : "_left");
      AddPicture(floor, {name, kCap.order}, corner.at + corner.outward * kCapAt);
    }
  }
}

// What has no way out of the board: the place behind it would only be a few stray colours there.
std::vector<const Tiled*> HolesOf(const TiledMap& map) {
  std::vector<const Tiled*> holes;
  for (const auto& tiled : map.TiledArray()) {
    if (!HasGround(tiled.get())) holes.push_back(tiled.get());
  }
  const auto isOpen = [&](const Tiled* tiled) {
    return std::ranges::any_of(std::array{D::Left, D::Right, D::Up, D::Down}, [&](D way) {
      const Tiled* next = tiled->Neighbor(way);
      return !next || (!HasGround(next) && std::ranges::find(holes, next) == holes.end());
    });
  };
  while (std::erase_if(holes, isOpen) > 0) {}
  return holes;
}

// The frame throws its shade onto the place around the board, and down into its holes.
void AddShade(Node& floor, const TiledMap& map, const std::vector<BoardEdge>& edges) {
  constexpr float kSize = Tiled::WIDTH + 0.02f;
  const std::vector<const Tiled*> holes = HolesOf(map);
  for (const Tiled* hole : holes)
    AddPicture(floor, kHole, hole->LocalPosition())->GetNode().SetLocalScale(kSize);
  std::vector<BoardEdge> outer, inner;
  for (const BoardEdge& edge : edges) {
    const auto bends = std::ranges::count_if(edge.corners, &BoardEdge::Corner::isHole);
    (2 * bends > std::ssize(edge.corners) ? inner : outer).push_back(edge);
  }
  AddRing(floor, kShade, outer, kShadeBand, kShadeAt);
  if (!inner.empty()) AddRing(floor, kHoleShade, inner, kHoleBand);
}

// At the lowest corner of each side.
void AddTufts(Node& floor, const std::vector<BoardEdge>& edges) {
  const std::string leaf = Level().Features().LeafOfPlace();
  if (leaf.empty()) return;
  for (const float side : {-1.0f, 1.0f}) {
    const BoardEdge::Corner* lowest = nullptr;
    for (const BoardEdge& edge : edges) {
      for (const BoardEdge::Corner& corner : edge.corners) {
        if (corner.isHole || corner.outward.x * side < 0 || corner.outward.y > 0) continue;
        const auto isLower = [&] {
          const float higher = corner.at.y - lowest->at.y;
          return std::abs(higher) > 0.1f ? higher < 0 : (corner.at.x - lowest->at.x) * side > 0;
        };
        if (!lowest || isLower()) lowest = &corner;
      }
    }
    if (!lowest) continue;
    const std::string name = engine::Format("leaves_{}_tuft", leaf);
    AddPicture(floor, {name, kTuftOrder}, lowest->at)->flipX = side < 0;
  }
}

}  // namespace

void BoardOutline::Show(const TiledMap& map, Node& floor) {
  m_floor = &floor;
  m_boosterFrame = nullptr;
  const std::vector<BoardEdge> edges = FrameOf(map);
  AddShade(floor, map, edges);
  AddRing(floor, kThickness, edges, kThicknessBand);
  AddRing(floor, kRim, edges, kRimBand);
  AddStuds(floor, edges);
  AddTufts(floor, edges);
  Node::Create("Lamps", &floor)->Add<BoardLamps>()->Show(edges, !LookOf(Level()).empty());
  auto* ground = AddPicture(floor, kGround, {});
  if (ground->sprite) ground->sprite = JoinCells(map, *ground->sprite, kGroundScale);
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
  if (GoesOn()) AddWayOn(map);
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

// Where the board bends around a hole its ground is round as well.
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
    const Vec3 at(corner.x * (Tiled::WIDTH / 2 - kBend), corner.y * (Tiled::HEIGHT / 2 - kBend));
    auto* bend = AddPicture(*m_floor, {"board_ground_bend", kGround.order}, tiled.LocalPosition() + at);
    bend->flipX = corner.x > 0;
    bend->flipY = corner.y < 0;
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
    m_boosterFrame = &AddRing(*m_floor, kAim, FrameOf(Level().Map()), kAimBand)->GetNode();
}

}  // namespace board
