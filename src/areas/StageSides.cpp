#include "areas/StageSides.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "config/GameSettings.h"
#include "core/GameServices.h"
#include "engine/base/Format.h"
#include "engine/draw/Camera.h"
#include "ui/core/GUIManager.h"

namespace areas {

// As the light of the place (StageLight.h).
static engine::Color ShadeOf(level::LevelKind kind) {
  constexpr std::array kShades{engine::Color(), engine::Color::Hex(0x9FA8EE), engine::Color::Hex(0xC8A8E0),
                               engine::Color::Hex(0xFFEDBE)};
  return kShades[size_t(kind)];
}

// Of the page: from the screen's left side, and from where they hang and stand.
constexpr float kHangsAt = 0.92f, kHangingLight = 0.62f, kStandingLight = 1.55f;

static float TopOffset() { return ui::GUIManager::Instance().UITopSafeDistance() / 100; }

// Of a page 10.8 wide, in the world's units.
static float ScaleOn(const engine::Rect& view) {
  const config::GameSettings& settings = config::GameSettings::Get();
  return std::min(view.width / settings.BaseWidth, view.height / settings.BaseHeight) * 100;
}

std::vector<StageSides::Lamp> StageSides::LampsOn(const engine::Rect& view, const Place& place) {
  // Of the page. Where the goals end and the boosters begin, and the frame around the board.
  constexpr float kGoals = 3.45f, kBoosters = 2.1f, kBoostersHigher = 0.65f, kFrame = 0.45f;
  constexpr float kHanging = 1.16f, kStanding = 2.4f, kLeast = 0.66f;
  const float scale = ScaleOn(view);
  const bool isLong = view.height / view.width > ui::GUIManager::SCREEN_LONG_RATE;
  const float top = view.Top() - TopOffset() * scale;
  const float boosters = view.y + (kBoosters + (isLong ? kBoostersHigher : 0)) * scale;
  const engine::Rect& board = place.board;
  const float above = board.IsEmpty() ? 2 : (top - board.Top()) / scale - kGoals - kFrame,
              below = board.IsEmpty() ? 3 : (board.y - boosters) / scale - kFrame;
  const auto sizeIn = [](float room, float height) {
    const float size = std::min(room / height, 1.0f);
    return size < kLeast ? 0 : size;
  };
  const float hanging = sizeIn(above, kHanging), standing = sizeIn(below, kStanding);
  const float grass = (below - kStanding * standing) / 3;  // between its foot and the boosters
  const float foot = boosters + grass * scale;
  std::vector<Lamp> lamps{
      {{view.x + kHangsAt * scale, top - (kGoals + 0.12f + kHangingLight * hanging) * scale}, hanging}};
  for (const float post : place.posts)
    lamps.push_back({{post, foot + kStandingLight * standing * scale}, standing});
  return lamps;
}

void StageSides::StandIn(Place place) {
  m_place = std::move(place);
  m_view = {};
}

void StageSides::Show(std::string_view leaf, level::LevelKind kind) {
  const bool isEvening = kind == level::LevelKind::Hard || kind == level::LevelKind::SuperHard;
  for (const auto& leaves : Leaves) {
    const std::string_view part = leaves->GetNode().Name();
    leaves->sprite = assets::AssetManager::LoadSprite(engine::Format("leaves_{}_{}", leaf, part));
    leaves->color = ShadeOf(kind);
  }
  for (const auto& lamp : Lamps) {
    lamp->sprite = assets::AssetManager::LoadSprite(
        engine::Format("stage_{}{}", lamp->GetNode().Name(), isEvening ? "_lit" : ""));
  }
  for (const auto& node : Day) node->SetActive(!isEvening);
  for (const auto& node : Evening) node->SetActive(isEvening);
}

// Also of a lamp that has no room now: the phone may be unfolded later.
void StageSides::SetOpacity(float opacity) {
  for (auto* picture : GetNode().AllInChildren<engine::SpriteRenderer>(true)) picture->color.a = opacity;
}

void StageSides::OnLate() {
  const engine::Rect view = core::GameServices::Current().Camera2D()->View();
  if (view == std::exchange(m_view, view)) return;
  const float scale = ScaleOn(view);
  const float x = view.width / 2 / scale, y = view.height / 2 / scale;
  const float top = y - TopOffset();
  engine::Node& node = GetNode();
  node.SetPosition({view.Center().x, view.Center().y, node.Position().z});
  node.SetLocalScale(node.LocalScale().x * scale / (node.ToWorld({1, 0}).x - node.ToWorld({}).x));
  UpperLeft->SetLocalPosition({-x, top});
  UpperRight->SetLocalPosition({x, top});
  LowerLeft->SetLocalPosition({-x, -y});
  LowerRight->SetLocalPosition({x, -y});
  const std::vector<Lamp> places = LampsOn(view, m_place);
  for (size_t i = 0; i < LampPlaces.size(); ++i) {
    engine::Node& lamp = *LampPlaces[i];
    const bool hasRoom = i < places.size() && places[i].size > 0;
    lamp.SetActive(hasRoom);
    if (!hasRoom) continue;
    lamp.SetPosition({places[i].at.x, places[i].at.y, lamp.Position().z});
    lamp.SetLocalScale(places[i].size);
  }
}

}  // namespace areas
