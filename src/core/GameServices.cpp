#include "core/GameServices.h"

#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/window/Window.h"

namespace core {

engine::Rect GameServices::GameViewport() {
  engine::Vec2 size = engine::Window::Size();
  return {0, 0, size.x, size.y};
}

engine::Camera* GameServices::Camera2D() {
  std::vector<engine::Camera*> all = engine::Camera::All();
  return all.empty() ? nullptr : all.front();
}

std::shared_ptr<const engine::Sprite> GameServices::LoadSprite(std::string_view name) {
  return engine::Load<engine::Sprite>(name);
}

engine::Node* GameServices::PopObject(std::string_view name) { return engine::Instantiate(name); }
void GameServices::PushObject(std::string_view, engine::Node& node) { node.Destroy(); }

}  // namespace core
