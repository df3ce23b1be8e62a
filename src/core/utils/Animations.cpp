/*
 * Starts clips by name on three kinds of component and tells the two PlayAnim callers how long
 * they last. Each function tests its component first, so a null one gives 0, false, a null track
 * or no effect. The two Safe functions ask HasSpineAnimation before they touch the skeleton, while
 * PlaySpineAnimationAtTime can be called without that check.
 */
#include "core/utils/Animations.h"

#include "engine/motion/Animation.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"

namespace core::Utils {

float PlayAnim(engine::Ref<engine::Animator> animator, std::string_view anim) {
  if (!animator) return 0;
  animator->Play(anim);
  animator->Update(0);  // enters the state at once
  // Has to follow Update, or the length could still be that of the state before.
  return animator->CurrentState().length;
}

float PlayAnim(engine::Ref<engine::Animation> animation, std::string_view clipName) {
  return animation && !clipName.empty() ? animation->Play(clipName) : 0;
}

void StopAnim(engine::Ref<engine::Animation> animation) {
  if (animation) animation->Stop();
}

bool HasSpineAnimation(engine::Ref<engine::Skeleton> skeletonAnim, std::string_view animationName) {
  return skeletonAnim && !animationName.empty() && skeletonAnim->HasAnimation(animationName);
}

engine::Track PlaySpineAnimationAtTime(engine::Ref<engine::Skeleton> skeletonAnim,
                                       std::string_view animationName, bool loop, float timePoint) {
  if (!skeletonAnim) return nullptr;
  engine::Track entry = skeletonAnim->SetAnimation(0, animationName, loop);
  // Tested before entry is first used: for an unknown name, whatever SetAnimation gave goes back
  // as it is.
  if (!skeletonAnim->HasAnimation(animationName)) return entry;
  float duration = entry->Duration();
  // A point behind the end is cut to it: 5 in an animation of 2 seconds gives 2. Exactly -1 picks
  // the end, and another negative number leaves the time as SetAnimation set it.
  if (timePoint >= 0) {
    entry->time = std::min(timePoint, duration);
  } else if (timePoint == -1) {
    entry->time = duration;
  }
  skeletonAnim->Update(0);  // the pose is right before the next frame is drawn
  return entry;
}

void PlaySpineAnimationSafe(engine::Ref<engine::Skeleton> skeletonAnim, std::string_view animationName,
                            bool loop, float timePoint) {
  if (HasSpineAnimation(skeletonAnim, animationName)) {
    PlaySpineAnimationAtTime(skeletonAnim, animationName, loop, timePoint);
  }
}

void AddSpineAnimationSafe(engine::Ref<engine::Skeleton> skeletonAnim, std::string_view animationName,
                           bool loop, float timePoint) {
  if (HasSpineAnimation(skeletonAnim, animationName)) {
    // Here timePoint is handed on as it is, without the cut to the duration.
    skeletonAnim->AddAnimation(0, animationName, loop, timePoint);
  }
}

}  // namespace core::Utils
