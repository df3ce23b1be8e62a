#include "areas/AreaBehindBoard.h"

#include <algorithm>
#include <array>
#include <functional>
#include <utility>

#include "areas/AreaLenses.h"
#include "areas/AreaScene.h"
#include "areas/SpineAnimationManager.h"
#include "areas/StageLight.h"
#include "areas/StageSides.h"
#include "board/map/TiledMap.h"
#include "core/GameServices.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Material.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sheets.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "level/LevelManager.h"

namespace areas {
namespace {

using engine::Node;
using engine::Rect;
using engine::Vec2;
using engine::Vec3;

constexpr int kWidth = 720, kHeight = 1280;  // of which half is left
constexpr float kPageWidth = 10.8f, kPageHeight = 19.2f;
constexpr float kLarger = 1.06f;  // than the page, so that it can lie higher or lower

// Its cells in the world, those beside each other as one; none while there is no board.
std::vector<Rect> PlaceOfBoard() {
  using board::Tiled;
  const board::TiledMap& map = level::LevelManager::Instance().Map();
  std::vector<Rect> rows;
  if (map.IsDestroyed()) return rows;
  const Tiled* last = nullptr;
  for (const auto& tiled : map.TiledArray()) {
    if (!tiled->IsValidTiled()) continue;
    const Vec2 at = (map.Position() + tiled->LocalPosition()).XY();
    const Rect cell{at.x - Tiled::WIDTH / 2, at.y - Tiled::HEIGHT / 2, Tiled::WIDTH, Tiled::HEIGHT};
    if (last && tiled->GetNeighborLeft() == last) {
      rows.back() = engine::Around(rows.back(), cell);
    } else {
      rows.push_back(cell);
    }
    last = tiled.get();
  }
  return rows;
}

std::string FarPart(const AreaStage& stage, std::string_view part) {
  return engine::Format("far_{}{}", stage.Far, part);
}

// As it lies in another space, of which `move` tells a point.
Rect Moved(const Rect& rect, const std::function<Vec3(Vec3)>& move) {
  const Vec2 from = move(rect.Min()).XY(), to = move(rect.Max()).XY();
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

std::shared_ptr<engine::Sprite> SpriteOf(engine::Picture picture) {
  const float pixelsPerUnit = float(picture.Width()) / kPageWidth;
  return engine::Sprite::Create(engine::Texture::Create(std::move(picture), engine::Texture::Filter::Linear),
                                {}, {0.5f, 0.5f}, pixelsPerUnit);
}

}  // namespace

engine::Task<> AreaBehindBoard::Take(engine::Ref<Node> area, level::LevelKind kind) {
  PutLensAway();
  engine::Camera* screen = core::GameServices::Current().Camera2D();
  if (!area || !screen) co_return;
  const auto texture = engine::RenderTexture::Create(kWidth, kHeight);
  m_area = area;
  m_lens = Node::Create("Lens", GetNode().Parent());
  m_lens->SetLocalPosition({0, 0, -10});
  auto* lens = m_lens->Add<engine::Camera>();
  lens->order = screen->order - 1;
  lens->target = texture;
  lens->cullingMask = 1u << kLayerBehindBoard | 1u << kLayerOfLensAlone;
  lens->SetEnabled(false);  // as long as it would wait for its sheets, and the screen with it
  core::Utility::SetLayers(*area, kLayerBehindBoard);
  AreaScene::Instance().FinishForLens();
  const auto* ground = area->GetInChildren<SpineAnimationManager_App1>();
  const AreaStage stage = ground ? ground->Stage : AreaStage();
  const bool hasFar = engine::DoSheetsComeLater() && !stage.Far.empty();
  const auto sky = hasFar ? assets::AssetManager::LoadSprite(FarPart(stage, "_sky")) : nullptr;
  const auto isSkyHere = [sky] { return !sky || sky->Picture()->GpuHandle(); };  // or it is asked for
  isSkyHere();
  constexpr int kAboveArea = 10'000;  // the last level's picture, until the next one is there
  if (auto* last = GetNode().Get<engine::SpriteRenderer>()) last->sortingOrder = kAboveArea;

  // What isn't here yet would be black on the picture for the whole level. By the next frame, the board has its place.
  constexpr float kLongestWait = 5;  // seconds
  const engine::Ref<Node> taking = m_lens;
  const auto isTaking = [=, this] { return taking && taking.Get() == m_lens.Get() && area; };
  const auto isWhole = [=, start = engine::Time::Frame()] {  // the screen's own come first
    return !isTaking() || (engine::Time::Frame() > start && engine::AreSheetsHere() &&
                           engine::AreSheetsHere(*area, *lens) && isSkyHere());
  };
  co_await engine::Until(isWhole, kLongestWait, Alive());
  if (!isTaking()) co_return;  // home is back, or another level
  m_overBoard = stage.OverBoard;
  m_posts = stage.Posts;
  m_board = {};
  Place();
  AddFar(stage, kind);

  // A level's tasks run with its steps, of which a slow frame has several before anything is drawn.
  lens->SetEnabled(true);
  const auto isDrawn = [start = engine::Time::Frame()] { return engine::Time::Frame() > start + 1; };
  co_await engine::Until(isDrawn, Alive());
  if (!isTaking()) co_return;
  struct Taken {  // a copy takes longer than a frame
    engine::Picture sharp;
    StageLight light;
  };
  const auto taken = std::make_shared<const Taken>(texture->Read(), LightOf(*area, kind));
  const auto lit = [taken] { return InLightOfLevel(taken->sharp, taken->light); };
  engine::Picture picture = co_await engine::OnPool(lit);
  if (!isTaking()) co_return;
  auto* renderer = GetNode().Get<engine::SpriteRenderer>();
  if (!renderer) {
    renderer = GetNode().Add<engine::SpriteRenderer>();
    renderer->SetEnabled(false);
  }
  renderer->sprite = SpriteOf(std::move(picture));
  m_withoutBoard = nullptr;
  if (!m_sides.entity) m_sides = assets::AssetManager::Instantiate("StageSides", GetNode().Parent());
  auto* sides = m_sides.entity ? m_sides.entity->Get<StageSides>() : nullptr;
  if (sides) {
    sides->StandIn(PlaceOfSides());
    sides->Show(AreaScene::Instance().LeafOfLevel(), kind);
    sides->GetNode().GetOrAdd<engine::SortingGroup>()->sortingOrder = kAboveArea + 1;
  }
  // The area itself has been in sight: its light goes over into the level's.
  if (!renderer->IsEnabled()) {
    constexpr float kFade = 0.3f;  // seconds
    lens->SetEnabled(false);
    renderer->sortingOrder = kAboveArea;
    renderer->color.a = 0;
    renderer->SetEnabled(true);
    engine::TweenFloat(0, 1, kFade, [=](float share) {
      renderer->color.a = share;
      if (sides) sides->SetOpacity(share);
    }).SetTarget(&GetNode());
    co_await engine::Seconds(kFade, Alive());
    if (!isTaking()) co_return;
  }
  area->SetActive(false);
  PutLensAway();
  if (taken->light.board.empty()) co_return;

  // Its shade would stay on the place once the board is taken down.
  const engine::Ref<engine::SpriteRenderer> shown = renderer;
  const auto withBoard = renderer->sprite;
  const auto unshaded = [taken] {
    StageLight light = taken->light;
    light.board.clear();
    return InLightOfLevel(taken->sharp, light);
  };
  engine::Picture open = co_await engine::OnPool(unshaded);
  if (shown && shown->sprite == withBoard) m_withoutBoard = SpriteOf(std::move(open));
}

// In the world.
Rect AreaBehindBoard::Board() const {
  if (m_board.IsEmpty()) return {};
  return Moved(m_board, [&page = *GetNode().Parent()](Vec3 at) { return page.ToWorld(at); });
}

StageSides::Place AreaBehindBoard::PlaceOfSides() const {
  StageSides::Place place{Board(), {}};
  for (const float post : m_posts) place.posts.push_back(GetNode().ToWorld({post, 0}).x);
  return place;
}

// On the page, what lies at the board's upper edge.
float AreaBehindBoard::HighestSeen() const {
  return m_board.IsEmpty() ? m_overBoard : GetNode().ToLocal({0, Board().Top()}).y;
}

// The goals and the board would cut off whatever is tall. So the lens sees the sky there, and something whole far away, as
// large as there is room for it.
void AreaBehindBoard::AddFar(const AreaStage& stage, level::LevelKind kind) const {
  if (stage.Far.empty()) return;
  constexpr int kOverArea = 9000;
  constexpr float kGoals = 3.45f, kFrame = 0.15f, kRoom = 2.1f;  // of the page; so much a far land needs
  constexpr float kSkyWider = 16, kSkyHigher = 2.5f;
  constexpr std::array kShades{engine::Color(), engine::Color::Hex(0x8478C4), engine::Color::Hex(0x70508C),
                               engine::Color()};
  const bool isEvening = kind == level::LevelKind::Hard || kind == level::LevelKind::SuperHard;
  const Rect view = core::GameServices::Current().Camera2D()->View();
  const float goals = GetNode().ToLocal({0, view.Top()}).y - kGoals;
  const float horizon = HighestSeen() + kFrame;
  Node* far = Node::Create("Far", m_lens.Get());
  far->SetLocalPosition({0, horizon, -m_lens->LocalPosition().z});
  far->Add<engine::SortingGroup>()->sortingOrder = kOverArea;
  const auto add = [&](std::string_view part, int order, Vec3 scale) {
    Node* node = Node::Create(FarPart(stage, part), far);
    node->SetLocalScale(scale);
    auto* picture = node->Add<engine::SpriteRenderer>();
    picture->sprite = assets::AssetManager::LoadSprite(node->Name());
    picture->sortingOrder = order;
    return picture;
  };
  const float high = std::clamp((goals - horizon) / kRoom, 0.4f, 1.4f);
  const Vec3 scale{std::max(high, 0.5f), high, 1};  // as wide as the page at least
  engine::SpriteRenderer* sky = add("_sky", 0, {kSkyWider, kSkyHigher, 1});
  if (isEvening) {  // another one takes its place (StageLight.h)
    sky->material = std::make_shared<engine::Material>("Sprite", engine::Blend::None);
    sky->color.a = 0.5f;
  }
  add("", 1, scale)->color = kShades[size_t(kind)];
  if (isEvening) add("_lit", 2, scale);
  core::Utility::SetLayers(*far, kLayerOfLensAlone);
}

StageLight AreaBehindBoard::LightOf(const Node& area, level::LevelKind kind) const {
  const auto onPicture = [&](Vec2 onPage) {
    return Vec2{0.5f + onPage.x / kPageWidth, 0.5f - onPage.y / kPageHeight};
  };
  const auto seen = [&](const Rect& inWorld) {
    const Vec2 from = onPicture(GetNode().ToLocal({inWorld.x, inWorld.Top()}).XY()),
               to = onPicture(GetNode().ToLocal({inWorld.Right(), inWorld.y}).XY());
    return Rect{from.x, from.y, to.x - from.x, to.y - from.y};
  };
  const Rect view = core::GameServices::Current().Camera2D()->View();
  StageLight light{kind, seen(view), onPicture({0, HighestSeen()}).y, {}, {}};
  if (level::LevelManager::Instance().BoardCount == 1) {  // or it would stay behind the next ones
    for (const Rect& part : PlaceOfBoard()) light.board.push_back(seen(part));
  }
  for (const StageSides::Lamp& lamp : StageSides::LampsOn(view, PlaceOfSides())) {
    if (lamp.size > 0) light.lamps.push_back(onPicture(GetNode().ToLocal(lamp.at).XY()));
  }
  const auto* ground = area.GetInChildren<SpineAnimationManager_App1>();
  if (!ground) return light;
  constexpr float kFoot = 1;  // of what is far away
  for (const Vec2& lamp : ground->Stage.Lamps) {
    if (lamp.y < HighestSeen() - kFoot) light.lamps.push_back(onPicture(lamp));
  }
  return light;
}

// What stands in the area looks over the board, as far as the picture still covers the screen. It stays there once the
// board is taken down, though the camera then sees more or less of the world.
void AreaBehindBoard::Place() {
  const engine::Camera* screen = core::GameServices::Current().Camera2D();
  const Node* page = GetNode().Parent();
  const Rect view = screen->View();
  m_seen = view.Size();
  Rect board;
  for (const Rect& part : PlaceOfBoard()) board = engine::Around(board, part);
  if (!board.IsEmpty()) m_board = Moved(board, [page](Vec3 at) { return page->ToLocal(at); });
  const float height = page->ToLocal({0, view.Top()}).y - page->ToLocal({0, view.y}).y;
  const float spare = std::max(0.0f, (kPageHeight * kLarger - height) / 2);
  const float wanted = m_board.Top() - m_overBoard * kLarger;
  GetNode().SetLocalPosition({0, m_board.IsEmpty() ? 0 : std::clamp(wanted, -spare, spare)});
  GetNode().SetLocalScale(kLarger);
  if (m_sides.entity) m_sides.entity->Get<StageSides>()->StandIn(PlaceOfSides());
}

// The page is as large as the screen's camera needs it. A phone may be folded while a level is played.
void AreaBehindBoard::OnLate() {
  if (!m_lens) {
    const engine::Camera* screen = core::GameServices::Current().Camera2D();
    if (screen && screen->View().Size() != m_seen) Place();
    if (m_withoutBoard && level::LevelManager::Instance().Map().IsDestroyed())
      GetNode().Get<engine::SpriteRenderer>()->sprite = std::exchange(m_withoutBoard, nullptr);
    return;
  }
  const Node& page = *GetNode().Parent();
  m_lens->Get<engine::Camera>()->orthographicSize = page.ToWorld({0, kPageHeight / 2}).y - page.ToWorld({}).y;
}

void AreaBehindBoard::Hide() {
  PutLensAway();
  m_sides.Release();
  if (auto* renderer = GetNode().Get<engine::SpriteRenderer>()) renderer->SetEnabled(false);
}

void AreaBehindBoard::PutLensAway() {
  if (m_area) {
    AreaScene::Instance().TakeBackFinished();
    core::Utility::SetLayers(*m_area, 0);
  }
  engine::KillTweens(&GetNode(), true);
  if (auto* renderer = GetNode().Get<engine::SpriteRenderer>()) renderer->sortingOrder = 0;
  if (m_lens) m_lens->Destroy();
  m_area = nullptr;
  m_lens = nullptr;
}

}  // namespace areas
