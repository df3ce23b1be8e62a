#include "core/utils/Objects.h"

#include "core/GameServices.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"
#include "engine/ui/Image.h"

namespace core::Utils {

void SetObjActive(engine::Ref<engine::Node> obj, bool act) {
  if (obj && obj->IsActive() != act) obj->SetActive(act);
}

bool GetObjActive(engine::Ref<engine::Node> obj, bool nullActive) {
  return obj ? obj->IsActive() : nullActive;
}

void SetSprite(engine::Ref<engine::Image> image, std::shared_ptr<const engine::Sprite> sprite,
               bool isNativeSize) {
  if (!image) return;
  image->sprite = std::move(sprite);
  if (isNativeSize) image->SetNativeSize();
}

void SetSprite(engine::Ref<engine::Image> image, std::string_view spriteName, bool isNativeSize) {
  if (!image || spriteName.empty()) return;
  if (auto sprite = GameServices::Current().LoadSprite(spriteName)) SetSprite(image, sprite, isNativeSize);
}

}  // namespace core::Utils

void core::Utility::SetSortLayer(engine::Node& obj, std::string_view sortlayername) {
  for (auto* renderer : obj.AllInChildren<engine::Renderer>(true)) {
    renderer->sortingLayer = engine::SortingLayer(sortlayername);
  }
}

void core::Utility::SetLayers(engine::Node& obj, int layer) {
  obj.SetLayer(layer);
  for (engine::Node* child : obj.Children()) SetLayers(*child, layer);
}
