/*
 * Swaps a picture's prefix: "ui_head_fox" loads "bare_head_fox", and a name without "ui_head_"
 * gives null.
 */
#include "home/profile/BareHead.h"

#include <string>

#include "assets/AssetManager.h"

namespace home {

std::shared_ptr<const engine::Sprite> BareHead(std::string_view picture) {
  constexpr std::string_view kHead = "ui_head_";
  if (!picture.starts_with(kHead)) return nullptr;
  return assets::AssetManager::LoadSprite("bare_head_" + std::string(picture.substr(kHead.size())));
}

}  // namespace home
