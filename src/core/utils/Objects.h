#pragma once
// Scene objects and widgets, switched and filled. Whatever is missing or destroyed is passed over.
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Object.h"

namespace engine {
class Image;
class Node;
class Sprite;
}  // namespace engine

namespace core::Utils {

// Its own flag; an object that is as wanted already is left alone.
void SetObjActive(engine::Ref<engine::Node> obj, bool act);
bool GetObjActive(engine::Ref<engine::Node> obj, bool nullActive = false);

// Fills a text widget and its twin, either of which may be missing. With an id the widgets remember from
// which text they were filled.
template <class Text, class TextPrefab>
void SetString(const Text& meshPro, const TextPrefab& meshProPrefab, const std::string& content,
               int txtid = 0) {
  auto fill = [&](const auto& widget) {
    if (!widget) return;
    if (txtid != 0) widget->DictionaryTableID = txtid;
    widget->text = content;
  };
  fill(meshPro), fill(meshProPrefab);
}
// The same with the text of this id.
template <class Text, class TextPrefab>
void SetString(const Text& meshPro, const TextPrefab& meshProPrefab, int contentID) {
  if (meshPro) meshPro->SetString(contentID);
  if (meshProPrefab) meshProPrefab->SetString(contentID);
}

void SetSprite(engine::Ref<engine::Image> image, std::shared_ptr<const engine::Sprite> sprite,
               bool isNativeSize = false);
inline void SetSprite(engine::Ref<engine::Image> image, std::nullptr_t) {
  SetSprite(image, std::shared_ptr<const engine::Sprite>());
}
// By name, in the variant of this player's tests; keeps the old one when there is none of that name.
void SetSprite(engine::Ref<engine::Image> image, std::string_view spriteName, bool isNativeSize = false);

enum class TMP_GradientType { VerticalYellow_1 };
inline std::string GetTMPGradientName(TMP_GradientType) { return "Yellow_1"; }

}  // namespace core::Utils

namespace core::Utility {

// Of the object's renderer and of all below it.
void SetSortLayer(engine::Node& obj, std::string_view sortlayername);
// Which cameras see the object and all below it.
void SetLayers(engine::Node& obj, int layer);

}  // namespace core::Utility
