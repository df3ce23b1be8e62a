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

// Of a page 10.8 wide, in the world's units.
static float ScaleOn(const engine::Rect& view) {
  const config::GameSettings& settings = config::GameSettings::Get();
  return std::min(view.width / settings.BaseWidth, view.height / settings.BaseHeight) * 100;
}

std::array<engine::Vec2, 3> StageSides::LampsOn(const engine::Rect& view) {
  const float scale = ScaleOn(view), aside = 1.22f * scale, foot = view.y + 2.6f * scale;
  return {engine::Vec2{view.x + 0.92f * scale, view.Top() - 4.48f * scale},
          {view.x + aside, foot},
          {view.Right() - aside, foot}};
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

void StageSides::SetOpacity(float opacity) {
  for (auto* picture : GetNode().AllInChildren<engine::SpriteRenderer>()) picture->color.a = opacity;
}

void StageSides::OnLate() {
  const engine::Rect view = core::GameServices::Current().Camera2D()->View();
  if (view == std::exchange(m_view, view)) return;
  const float scale = ScaleOn(view);
  const float x = view.width / 2 / scale, y = view.height / 2 / scale;
  const float top = y - ui::GUIManager::Instance().UITopSafeDistance() / 100;
  engine::Node& node = GetNode();
  node.SetPosition({view.Center().x, view.Center().y, node.Position().z});
  node.SetLocalScale(node.LocalScale().x * scale / (node.ToWorld({1, 0}).x - node.ToWorld({}).x));
  UpperLeft->SetLocalPosition({-x, top});
  UpperRight->SetLocalPosition({x, top});
  LowerLeft->SetLocalPosition({-x, -y});
  LowerRight->SetLocalPosition({x, -y});
}

}  // namespace areas
