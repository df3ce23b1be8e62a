/*
 * Turns the rows of a level's drawing into a painted picture and shows it. A ground without
 * `behind` builds its scene on the first frame that has a camera and a graphics session, and
 * switches the scene on for painting only when the view, the width in pixels or the texture's
 * contents have changed. A ground with `behind` never paints: it collects the cells along the edge
 * once, at creation, and draws them with the picture and view of the other. Until that picture
 * exists, neither draws.
 */
#include "minigames/pins/PullPinsGround.h"

#include <algorithm>
#include <cmath>

#include "core/GameServices.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "exploration/land/LandNoise.h"
#include "minigames/pins/PullPinsGame.h"

namespace minigames {

using engine::Texture;
using engine::Vec2;

namespace {

// The distance from a point to a cell, or to the half of it that is earth (or air).
float DistanceTo(char cell, bool ofEarth, Vec2 at) {  // `at` from the cell's lower left corner
  // Clamping gives the nearest point of the cell: from (1.5, 0.5) that is (1, 0.5), half a cell
  // away. Inside the cell the distance is 0.
  const Vec2 nearest{std::clamp(at.x, 0.0f, 1.0f), std::clamp(at.y, 0.0f, 1.0f)};
  const float toCell = (at - nearest).Length();
  // 9 is more than the 1 with which DepthsOf begins, so a full cell of the other kind never
  // becomes the nearest.
  if (cell != '/' && cell != '\\') return (cell == '#') == ofEarth ? toCell : 9;
  const float across = cell == '/' ? at.y - at.x : at.x + at.y - 1;  // above 0: in the air
  // The factor turns the difference of coordinates into a distance straight to the slope: in a `/`
  // cell at (0.25, 0.75), `across` is 0.5 and the earth 0.35 away, while the air is at 0.
  const float toHalf = std::max(ofEarth ? across : -across, 0.0f) * std::sqrt(0.5f);
  return std::max(toCell, toHalf);
}

struct Tints {
  engine::Color earth, wall, stones;
};
constexpr Tints kTints[] = {{{1, 1, 1}, {1, 1, 1}, {1, 1, 1}},
                            {{1.04f, 0.9f, 0.88f}, {1.3f, 0.94f, 1.06f}, {1, 0.92f, 0.9f}},
                            {{0.9f, 1.16f, 1.5f}, {0.74f, 1.34f, 1}, {0.9f, 0.96f, 1}},
                            {{0.74f, 0.76f, 0.92f}, {1.2f, 1.06f, 0.92f}, {0.94f, 0.9f, 0.96f}}};

constexpr float kWellAside = 1.8f;  // cells; the way out lies on the right
constexpr int kPaintedLayer = 29;   // of what is painted
constexpr float kAway = 400;        // cells above the level, where no other camera looks
constexpr int kWallOrder = 10;      // of the wall behind the shaft; that of the other layers follows from it
constexpr int OrderOf(WallLayer layer) {
  // Layers before `Timber` come out below 10 and lie behind the wall, the last of them at 9;
  // `Timber` and later ones get 10 plus their own number.
  return kWallOrder + (layer < WallLayer::Timber ? int(layer) - int(WallLayer::Timber) : int(layer));
}

// Earth and sky, or the wall at the back of the shaft.
class Ground final : public engine::Renderer {
 public:
  std::shared_ptr<engine::Material> paint;
  Vec2 size;
  // Wide bounds, because Draw fills the whole view of the painting camera and not just the level's
  // cells.
  engine::Rect Bounds() const override {
    constexpr float kFar = 60;
    const Vec2 middle = GetNode().Position().XY();
    return {middle.x - kFar, middle.y - kFar, 2 * kFar, 2 * kFar};
  }
  void Draw(engine::DrawList& list) override {
    engine::Vertex corners[4];
    // The quad covers the view; each corner also carries its place in cells, counted from the
    // level's lower left. In a level of 10 by 20 the node's middle becomes (5, 10), and places
    // outside the level go below 0 or above the size.
    engine::PlaceQuad(corners, {}, list.View(), {0, 0, 1, 1}, 0xFFFFFFFF);
    for (engine::Vertex& corner : corners)
      corner.more = GetNode().ToLocal(corner.position).XY() + size * 0.5f;
    list.AddQuads(corners, *Texture::White(), paint.get());
  }
};

engine::Node* AddNode(const char* name, engine::Node* parent) {
  engine::Node* node = engine::Node::Create(name, parent);
  // The painting camera sees this layer alone, so a part left on another one would be missing from
  // the picture.
  node->SetLayer(kPaintedLayer);
  return node;
}

// Null when there is no such picture.
engine::SpriteRenderer* AddPart(const WallPart& part, engine::Color tint, engine::Node* parent) {
  const auto sprite = engine::Load<engine::Sprite>(part.sprite);
  if (!sprite) return nullptr;
  engine::Node* node = AddNode("Part", parent);
  node->SetLocalPosition(part.at);
  node->SetLocalAngle(part.angle);
  auto* renderer = node->Add<engine::SpriteRenderer>();
  renderer->sprite = sprite;
  renderer->color = tint;
  renderer->sortingOrder = OrderOf(part.layer);
  if (part.isSliced) {
    renderer->drawMode = engine::SpriteDrawMode::Sliced;
    renderer->size = part.size;
  } else if (part.size.x > 0) {
    // Scales by what is really drawn: a sprite drawn 2 wide that should be 3 wide gets 1.5. A
    // width of 0 skips this and keeps the sprite's own size.
    const engine::Rect drawn = sprite->DrawnBounds();
    node->SetLocalScale({part.size.x / drawn.width, part.size.y / drawn.height, 1});
  }
  return renderer;
}

// Warm light on all that lies around a fire.
void AddGlow(Vec2 middle, float size, engine::Node* parent) {
  auto* glow = AddPart(
      {.sprite = "pins_glow", .layer = WallLayer::Timber, .at = middle, .size = {size, size}}, {}, parent);
  if (glow) glow->material = engine::Load<engine::Material>("Light");
}

}  // namespace

engine::Picture DepthsOf(const std::vector<std::string>& rows) {
  constexpr int kDots = 10;  // a cell
  const int height = int(rows.size()), width = int(rows.empty() ? 0 : rows[0].size());
  engine::Picture picture(width * kDots, height * kDots);
  const auto cellAt = [&](int x, int y) {  // from the top; outside there is earth
    // Counting the outside as earth keeps the border of the drawing from becoming an edge of its
    // own.
    return x < 0 || x >= width || y < 0 || y >= height ? '#' : rows[size_t(y)][size_t(x)];
  };
  for (int py = 0; py < picture.Height(); ++py) {
    for (int px = 0; px < picture.Width(); ++px) {
      const Vec2 at{(float(px) + 0.5f) / kDots, (float(py) + 0.5f) / kDots};  // from the upper left
      float toEarth = 1, toAir = 1;
      // The cell and its eight neighbours are enough: whatever lies beyond them is at least one
      // cell away, and both distances are capped at 1.
      for (int y = int(at.y) - 1; y <= int(at.y) + 1; ++y) {
        for (int x = int(at.x) - 1; x <= int(at.x) + 1; ++x) {
          // Rows count downwards but DistanceTo measures upwards, so y is turned over: 2.25 from
          // the top, in row 2, is 0.75 above that cell's lower side.
          const Vec2 inCell{at.x - float(x), float(y) + 1 - at.y};
          toEarth = std::min(toEarth, DistanceTo(cellAt(x, y), true, inCell));
          toAir = std::min(toAir, DistanceTo(cellAt(x, y), false, inCell));
        }
      }
      // One of the two distances is 0 except on rounding at a slope. In earth 0.25 from the air
      // this gives 0.75, stored as 191; from half a cell on it stays at 0 or 255.
      const auto depth = uint8_t(std::lround(std::clamp(0.5f + toAir - toEarth, 0.0f, 1.0f) * 255));
      picture.At(px, py) = {depth, depth, depth, 255};
    }
  }
  return picture;
}

void PullPinsGround::OnCreated() {
  // The second ground takes the rows of the first, so both agree about the edge and its own `rows`
  // are not read.
  const std::vector<std::string>& all = behind ? behind->rows : rows;
  const PullPinsWalls walls(all);
  m_size = {float(all.empty() ? 0 : all[0].size()), float(all.size())};
  if (behind) return FindEdge(walls);
  // The origin is the level's middle, so half the height is its top. A `highestRoof` of 3.2 is
  // held at 1.8.
  if (well) well->SetLocalPosition({std::clamp(walls.highestRoof, -kWellAside, kWellAside), m_size.y / 2});
  if (!torch) return;
  torch->SetActive(walls.torchRoom > 0);
  torch->SetLocalPosition(walls.torch);
}

// What may reach over the edge lies no further than a cell from it.
void PullPinsGround::FindEdge(const PullPinsWalls& walls) {
  const auto isNear = [&](Vec2 middle) {
    for (const float x : {-1.f, 0.f, 1.f}) {
      for (const float y : {-1.f, 0.f, 1.f}) {
        // Nine points, 0.9 apart, are tried around the middle of the cell; a single one outside
        // the earth is enough.
        if (!walls.IsEarth(middle + Vec2{x, y} * 0.9f)) return true;
      }
    }
    return false;
  };
  for (float y = 0; y < m_size.y; ++y) {
    for (float x = 0; x < m_size.x; ++x) {
      const Vec2 middle{x + 0.5f, y + 0.5f};
      if (!isNear(middle)) continue;
      std::vector<Vec2> corners;
      // The corners go round the cell in order, so that the four make a quad that doesn't cross
      // itself.
      for (const Vec2 way : {Vec2{-0.5f, -0.5f}, Vec2{-0.5f, 0.5f}, Vec2{0.5f, 0.5f}, Vec2{0.5f, -0.5f}}) {
        const Vec2 inside = middle + way * 0.96f;  // a little to each side of where a slope would end
        // Both points lie slightly lower, one to the right and one to the left. On a `/` the right
        // one finds earth at the slope's ends, on the opposite slope the left one does, so those
        // corners are kept.
        if (walls.IsEarth(inside + Vec2{0.01f, -0.01f}) || walls.IsEarth(inside - Vec2{0.01f, 0.01f}))
          corners.push_back(middle + way - m_size * 0.5f);
      }
      if (corners.empty()) continue;
      // Repeating the last corner makes the quad a triangle, and `m_edge` keeps four entries for
      // each cell, as AddQuads is given them.
      corners.resize(4, corners.back());  // of half a cell there are three
      m_edge.insert(m_edge.end(), corners.begin(), corners.end());
    }
  }
}

// ---------------------------------------------------------------- painting it

void PullPinsGround::Build() {
  const Tints& tints = kTints[size_t(kind) % std::size(kTints)];
  engine::Node* scene = AddNode("Painted", &GetNode());
  scene->SetLocalPosition({0, kAway});
  m_scene = scene;
  // Shared by earth and wall, so both follow the same edge; the linear filter smooths the steps
  // between the ten dots of a cell.
  const auto depths = Texture::Create(DepthsOf(rows), Texture::Filter::Linear);
  for (const bool isWall : {false, true}) {
    auto* ground = AddNode(isWall ? "Wall" : "Earth", scene)->Add<Ground>();
    ground->size = m_size;
    ground->sortingOrder = isWall ? kWallOrder : 0;
    ground->paint = std::make_shared<engine::Material>("PullPinsGround");
    ground->paint->SetTexture("_Ground", depths);
    ground->paint->SetTexture("_Noise", exploration::LandNoise());
    ground->paint->SetVector("_Size", m_size.x, m_size.y);
    const engine::Color tint = isWall ? tints.wall : tints.earth;
    ground->paint->SetVector("_Tint", tint.r, tint.g, tint.b);
    ground->paint->SetNumber("_Wall", isWall);
  }
  constexpr engine::Color kFar{0.66f, 0.5f, 0.46f};
  const PullPinsWalls walls(rows);
  for (const WallPart& part : walls.parts) {
    const bool isStone = part.layer >= WallLayer::FarStones && part.layer <= WallLayer::Stones;
    const engine::Color tint = isStone ? tints.stones : engine::Color();
    // Stones take the tint of the kind of earth, the far ones darkened as well; other parts keep
    // their own colours.
    AddPart(part, part.layer == WallLayer::FarStones ? tint * kFar : tint, scene);
  }
  if (walls.torchRoom > 0) AddGlow(walls.torch, 7, scene);
  const auto* game = GetNode().GetInParent<PullPinsGame>();
  if (game && game->wanted == EntityType::Coal && walls.filled != Vec2()) AddGlow(walls.filled, 12, scene);
  auto* painter = AddNode("Painter", scene)->Add<engine::Camera>();
  painter->order = -1000;
  painter->cullingMask = 1u << kPaintedLayer;
  // The size here doesn't matter, as PaintAgain sets the real one before the first painting.
  painter->target = m_picture = engine::RenderTexture::Create(1, 1);
  m_painter = painter;
}

void PullPinsGround::PaintAgain(const engine::Rect& view, const engine::Rect& pixels) {
  // Kept for Draw, which has to place the picture by the view it was painted with.
  m_view = view;
  m_picture->Resize(int(pixels.width), int(pixels.height));
  m_painter->orthographicSize = view.height / 2;
  // Measured in the world, since `kAway` is in the node's own units: at a scale of 0.5 the scene
  // is only 200 up. Moved by that much, the painter sees the scene as the screen's camera sees the
  // level.
  const float away = m_scene->Position().y - GetNode().Position().y;
  m_painter->GetNode().SetPosition({view.Center().x, view.Center().y + away, -10});
  m_scene->SetActive(true);
}

void PullPinsGround::OnFrame() {
  const engine::Camera* screen = core::GameServices::Current().Camera2D();
  // A ground with `behind` leaves here, so it never gets a scene or picture of its own.
  if (behind || !screen || !engine::Gpu::Session()) return;
  if (!m_scene) Build();
  const engine::Rect view = screen->View(), pixels = screen->PixelRect();
  const bool isOther = view != m_view || int(pixels.width) != m_picture->Width();
  // The scene is left switched on for this frame, so that the painter has something to paint; the
  // next frame with an unchanged view goes past this and switches it off.
  if (isOther || m_picture->IsLost()) return PaintAgain(view, pixels);
  m_scene->SetActive(false);
}

// ---------------------------------------------------------------- showing it

engine::Rect PullPinsGround::Bounds() const { return behind ? behind->m_view : m_view; }

void PullPinsGround::Draw(engine::DrawList& list) {
  const PullPinsGround& painted = behind ? *behind : *this;
  if (!painted.m_picture) return;
  std::vector<engine::Vertex> corners(behind ? m_edge.size() : 4);
  // The first ground shows the whole picture over the view it was painted for. Its `m_edge` is
  // empty, so the loop below leaves these corners alone.
  if (!behind) engine::PlaceQuad(corners.data(), {}, m_view, {0, 0, 1, 1}, 0xFFFFFFFF);
  for (size_t i = 0; i < m_edge.size(); ++i) {
    const engine::Vec3 at = GetNode().ToWorld(m_edge[i]);
    const engine::Rect& view = painted.m_view;
    // The place within the painted view gives the place in the picture: with a view from -7 and 14
    // wide, x = 0 reads at 0.5. So the piece in front matches the picture behind it exactly.
    corners[i] = {at, {(at.x - view.x) / view.width, (at.y - view.y) / view.height}, 0xFFFFFFFF, {}};
  }
  list.AddQuads(corners, *painted.m_picture);
}

}  // namespace minigames
