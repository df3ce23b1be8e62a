/*
 * Dresses a pooled flight with a sprite and an optional shadow, leaves the motion to its base
 * class, and hides both images at the end.
 */
#include "board/flights/UICollectAnimation.h"

namespace board {
namespace {

// An image at its sprite's own size, or hidden without one.
void Show(const engine::Ref<engine::Image>& image, engine::Asset<engine::Sprite> sprite) {
  if (!image) return;
  image->GetNode().SetActive(sprite != nullptr);
  if (!sprite) return;
  image->sprite = std::move(sprite);
  image->SetNativeSize();
}

}  // namespace

void UICollectAnimation::InitAnimation(engine::Asset<engine::Sprite> sprite, CollectData data,
                                       engine::Asset<engine::Sprite> shadow) {
  Show(sprRenderer, std::move(sprite));
  Show(shadowRenderer, std::move(shadow));
  // Without an image there is no node to hand on, so Begin gets null.
  Begin(std::move(data), sprRenderer ? &sprRenderer->GetNode() : nullptr);
}

void UICollectAnimation::OnEnd() {
  Show(sprRenderer, nullptr);
  Show(shadowRenderer, nullptr);
}

}  // namespace board
