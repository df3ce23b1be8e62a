/*
 * Keeps the one GameServices that core asks, and answers from the engine alone while none is set.
 * Callers of Current therefore need no null check, though single answers such as Camera2D can
 * still be null.
 */
#include "core/GameServices.h"

#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/window/Window.h"

namespace core {

// Whoever sets it must set null or another before destroying the object, since Current hands out a
// plain reference to it.
static GameServices* s_current = nullptr;

GameServices& GameServices::Current() {
  static WithoutGame none;
  return s_current ? *s_current : none;
}
void GameServices::SetCurrent(GameServices* services) { s_current = services; }

engine::Rect WithoutGame::GameViewport() {
  engine::Vec2 size = engine::Window::Size();
  return {0, 0, size.x, size.y};
}

engine::Camera* WithoutGame::Camera2D() {
  std::vector<engine::Camera*> all = engine::Camera::All();
  return all.empty() ? nullptr : all.front();
}

std::shared_ptr<const engine::Sprite> WithoutGame::LoadSprite(std::string_view name) {
  return engine::Load<engine::Sprite>(name);
}

engine::Node* WithoutGame::PopObject(std::string_view name) { return engine::Instantiate(name); }
void WithoutGame::PushObject(std::string_view, engine::Node& node) { node.Destroy(); }

}  // namespace core
