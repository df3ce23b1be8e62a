/*
 * Plays the clips in turn, with a pause after each, for as long as the animation exists.
 */
#include "home/IdleMovement.h"

namespace home {

engine::Task<> MoveNowAndThen(engine::Ref<engine::Animation> animation, IdleMovement movement,
                              engine::CancelToken) {
  constexpr float kShortestPause = 1;  // whatever a table says, home comes to rest
  co_await engine::Seconds(movement.firstWait);
  for (size_t i = 0; animation && !movement.clips.empty(); ++i) {
    // Waits out the clip's length; two clips play as 0, 1, 0.
    co_await engine::Seconds(animation->Play(movement.clips[i % movement.clips.size()]));
    co_await engine::Seconds(std::max(movement.pause, kShortestPause));
  }
}

}  // namespace home
