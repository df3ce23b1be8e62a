/*
 * Draws one cell's ground, an optional exit arrow and a glow that flashes up and fades. Build
 * comes first, as PlayLight needs the light made there.
 */
#include "board/view/TiledMono.h"

#include "assets/AssetManager.h"
#include "board/cells/Tiled.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

constexpr engine::Color kLightColor{1, 1, 1, 0.55f};

engine::SpriteRenderer* AddPicture(engine::Node& node, const char* sprite, int order) {
  auto* picture = node.Add<engine::SpriteRenderer>();
  picture->sprite = assets::AssetManager::LoadSprite(sprite);
  picture->sortingLayer = "BlockBottom";
  picture->sortingOrder = order;
  return picture;
}

}  // namespace

void TiledMono::Build(bool isDark) {
  AddPicture(GetNode(), isDark ? "board_cell_b_on_ground" : "board_cell_a_on_ground", -30);
  m_light = AddPicture(*engine::Node::Create("Light", &GetNode(), false), "effect_glow", -4);
}

void TiledMono::ShowExit() {
  engine::Node* arrow = engine::Node::Create("Exit", &GetNode());
  // Lies 0.62 of a cell below the middle, a little past the lower edge at 0.5.
  arrow->SetLocalPosition(engine::Vec3{0, -Tiled::HEIGHT * 0.62f, 0});
  AddPicture(*arrow, "board_exit", 20);
}

void TiledMono::PlayLight() {
  engine::Node& node = m_light->GetNode();
  // An earlier fade would otherwise go on and switch the light off in the middle of the new one.
  engine::KillTweens(&node);
  node.SetActive(true);
  m_light->color = kLightColor;
  engine::TweenFade(&node, 0, 0.35f).OnComplete([&node] { node.SetActive(false); });
}

}  // namespace board
