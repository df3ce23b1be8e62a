#pragma once
// Small movements that many screens share: how windows pop in, how a button or a counter answers.
#include <functional>
#include <string_view>

#include "core/SingletonBase.h"
#include "engine/scene/Object.h"
#include "ui/core/UIEnums.h"

namespace engine {
class Animation;
class Node;
}  // namespace engine

namespace ui {

class SimpleTextMeshPro;

class CommonAnimationManager : public core::SingletonBase<CommonAnimationManager> {
 public:
  using NodeRef = engine::Ref<engine::Node>;
  static constexpr float ShrinkScale = 0.9f, NormalScale = 1;
  static constexpr float ScaleTime = 0.05f;  // seconds

  // The clip with which such a window comes in; empty for none.
  static std::string_view ClipOf(CommonPopAnimation popType);
  void AddWindowAnim(engine::Animation& anim, CommonPopAnimation popType);  // unless it has that clip

  // Their lengths; 0 without an object.
  float AnimateToShrink(NodeRef obj, float duration = ScaleTime);
  float AnimateToNormal(NodeRef obj, float duration = ScaleTime);
  void AnimationCollect(NodeRef obj);  // a pinch, when something flew into it

  // Counts from one number to the other; calls back at the end.
  void AnimateNumberRoll(engine::Ref<SimpleTextMeshPro> txt, int fromValue, int toValue, float duration,
                         std::function<void()> onComplete = {});
  void CancelNumberRoll(engine::Ref<SimpleTextMeshPro> txt);  // without calling back

  // --- the game doesn't call these yet ---
  void AnimationScalePulse(NodeRef obj);  // trembles after a while
  void AnimationReset(NodeRef obj);       // ends all movement, and stands straight
};

}  // namespace ui
