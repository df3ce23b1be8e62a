#pragma once
// The game doesn't use this yet: engine/motion/ plays its clips.
// Clips, animator states and skeletons, played by name. A component that is missing plays nothing.
#include <memory>
#include <string_view>

#include "engine/scene/Object.h"

namespace engine {
class Animation;
class Animator;
class Skeleton;
class TrackEntry;
}  // namespace engine

namespace core::Utils {

// Seconds that it lasts.
float PlayAnim(engine::Ref<engine::Animator> animator, std::string_view anim);
float PlayAnim(engine::Ref<engine::Animation> animation, std::string_view clipName);
void StopAnim(engine::Ref<engine::Animation> animation);

// --- skeletons, on track 0 ---
bool HasSpineAnimation(engine::Ref<engine::Skeleton> skeletonAnim, std::string_view animationName);
// From a point of time on, 0 for the start. Left out (-1), it shows its end at once.
std::shared_ptr<engine::TrackEntry> PlaySpineAnimationAtTime(engine::Ref<engine::Skeleton> skeletonAnim,
                                                             std::string_view animationName,
                                                             bool loop = false, float timePoint = -1);
// The same, and after what plays now; nothing when the skeleton lacks the animation.
void PlaySpineAnimationSafe(engine::Ref<engine::Skeleton> skeletonAnim, std::string_view animationName,
                            bool loop = false, float timePoint = -1);
void AddSpineAnimationSafe(engine::Ref<engine::Skeleton> skeletonAnim, std::string_view animationName,
                           bool loop = false, float timePoint = -1);

}  // namespace core::Utils
