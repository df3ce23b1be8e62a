/*
 * Tweens and clips for windows, buttons and counters. ClipOf turns a pop-up type into a clip name,
 * which AddWindowAnim loads and adds. The scale effects start tweens on the node they are given
 * and do nothing without one. Number rolls are bound to the node of their text, so the next roll,
 * or CancelNumberRoll, finds them there.
 */
#include "ui/popups/CommonAnimationManager.h"

#include "core/utils/Numbers.h"
#include "core/utils/Texts.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Tween.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace ui {

using engine::Ease;

std::string_view CommonAnimationManager::ClipOf(CommonPopAnimation popType) {
  switch (popType) {
    case CommonPopAnimation::normal:
      return "CommonPopWindow";
    case CommonPopAnimation::full:
      return "CommonPopFullWindow";
    default:
      return {};
  }
}

void CommonAnimationManager::AddWindowAnim(engine::Animation& anim, CommonPopAnimation popType) {
  const std::string_view name = ClipOf(popType);
  // An empty name means that this type has no clip. A clip that is there already isn't loaded
  // again, so repeated calls are harmless.
  if (name.empty() || anim.Has(name)) return;
  if (auto clip = engine::Load<engine::AnimationClip>(name)) anim.AddClip(clip, std::string(name));
}

float CommonAnimationManager::AnimateToShrink(NodeRef obj, float duration) {
  if (!obj) return 0;
  engine::TweenScale(obj.Get(), ShrinkScale, duration);
  return duration;
}

float CommonAnimationManager::AnimateToNormal(NodeRef obj, float duration) {
  if (!obj) return 0;
  engine::TweenScale(obj.Get(), NormalScale, duration);
  return duration;
}

// Two tweens in a row, the second begun when the first completes: down to 0.9 in 0.05 seconds and
// back to 1 in another 0.05.
void CommonAnimationManager::AnimationCollect(NodeRef obj) {
  if (!obj) return;
  engine::TweenScale(obj.Get(), ShrinkScale, ScaleTime).SetEase(Ease::InOutSine).OnComplete([obj] {
    engine::TweenScale(obj.Get(), NormalScale, ScaleTime).SetEase(Ease::InOutSine);
  });
}

void CommonAnimationManager::AnimationScalePulse(NodeRef obj) {
  constexpr float kDelay = 0.83f, kLow = 0.96f, kHigh = 1.03f;
  constexpr int kLegs = 20;  // ten times out and back
  if (!obj) return;
  // The delay belongs to no node by itself; SetTarget ties it to this one, so that AnimationReset
  // can also end a pulse that hasn't begun.
  engine::TweenDelay(kDelay, [obj] {
    obj->SetLocalScale(kLow);
    // The number of legs is even, so the yoyo ends where it began, at 0.96, after 20 * 0.05 = 1
    // second. The last tween brings the node from there to 1.
    engine::TweenScale(obj.Get(), kHigh, ScaleTime)
        .SetEase(Ease::InOutSine)
        .SetLoops(kLegs, engine::LoopType::Yoyo)
        .OnComplete(
            [obj] { engine::TweenScale(obj.Get(), NormalScale, ScaleTime).SetEase(Ease::InOutSine); });
  }).SetTarget(obj.Get());
}

void CommonAnimationManager::AnimationReset(NodeRef obj) {
  if (!obj) return;
  // Kills first, or a running tween would overwrite the scale that is set below.
  engine::KillTweens(obj.Get());
  obj->SetLocalAngle(0);
  obj->SetLocalScale(NormalScale);
}

void CommonAnimationManager::AnimateNumberRoll(engine::Ref<SimpleTextMeshPro> txt, int fromValue, int toValue,
                                               float duration, std::function<void()> onComplete) {
  // Writes the exact end value, whatever the last step had rounded to, then calls back. Without a
  // text it still calls back, so a caller that waits for the end isn't left waiting.
  auto finish = [txt, toValue, onComplete = std::move(onComplete)] {
    if (txt) txt->text = core::Utility::Number2Thousand(toValue);
    if (onComplete) onComplete();
  };
  if (!txt || fromValue == toValue) return finish();
  // Two rolls on one text would write over each other. The older one is killed, and its callback
  // isn't called.
  CancelNumberRoll(txt);
  engine::TweenFloat(
      float(fromValue), float(toValue), duration,
      [txt](float value) { txt->text = core::Utility::Number2Thousand(core::Utils::RoundToInt(value)); })
      .SetEase(Ease::OutCubic)
      .SetTarget(&txt->GetNode())
      .OnComplete(std::move(finish));
}

void CommonAnimationManager::CancelNumberRoll(engine::Ref<SimpleTextMeshPro> txt) {
  // Kills by node, so other tweens bound to the text's node end too.
  if (txt) engine::KillTweens(&txt->GetNode());
}

}  // namespace ui
