/*
 * Takes a screen-wide light from the pool and gives it back once its closing animation is over.
 * Show puts it under the game screen's root and starts it, and Close ends it; m_isRecycling keeps
 * one use from being recycled twice.
 */
#include "level/praise/EmotionFullScreenEffect.h"

#include "engine/motion/Animation.h"
#include "level/windows/screen/UICtrlGame.h"

namespace level {
namespace {

constexpr const char *kPrefab = "EmotionFullScreenEffect",
                     *kOpen = "ui_anim_common_EmotionFullScreenEffect_open",
                     *kIdle = "ui_anim_common_EmotionFullScreenEffect_idle",
                     *kClose = "ui_anim_common_EmotionFullScreenEffect_close";

}  // namespace

EmotionFullScreenEffect* EmotionFullScreenEffect::Show() {
  UICtrlGame* screen = UICtrlGame::UICtrl();
  engine::Node* place = screen ? screen->EmotionFullScreenRoot() : nullptr;
  if (!place) return nullptr;
  auto* effect = assets::ResourcePool::Instance().Pop<EmotionFullScreenEffect>(kPrefab, place);
  if (!effect) return nullptr;
  // A pooled instance may still hold true here from its last Close.
  effect->m_isRecycling = false;
  effect->SetActive(true);
  if (auto* animation = effect->GetNode().Get<engine::Animation>()) {
    animation->Play(kOpen);
    animation->PlayQueued(kIdle);
  }
  return effect;
}

void EmotionFullScreenEffect::Close() {
  if (std::exchange(m_isRecycling, true)) return;
  auto* animation = GetNode().Get<engine::Animation>();
  // The closing animation's length delays the return; without an animation it is 0.
  Recycle(animation ? animation->Play(kClose) : 0);
}

}  // namespace level
