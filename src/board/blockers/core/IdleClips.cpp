/*
 * Waits 3 to 7 seconds, plays a random clip and starts over with the same list, until stopped;
 * without a picture or clips the chain ends.
 */
#include "board/blockers/core/IdleClips.h"

#include "core/utils/Random.h"

namespace board {
namespace {

constexpr float kLeastPause = 3, kLongestPause = 7;  // seconds

}  // namespace

void IdleClips::Start(std::vector<std::string_view> clips) {
  if (!m_owner.Mono() || clips.empty()) return;
  m_timer.Start(core::Utils::RandomRange(kLeastPause, kLongestPause), [this, clips = std::move(clips)] {
    m_owner.PlayCommonAnimation(clips[size_t(core::Utils::RandomRange(0, int(clips.size())))]);
    Start(clips);
  });
}

}  // namespace board
