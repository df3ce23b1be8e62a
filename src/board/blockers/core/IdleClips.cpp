#include "board/blockers/core/IdleClips.h"

#include "board/blockers/core/Blocker.h"
#include "core/utils/Random.h"

namespace board {
namespace {

constexpr float kLeastPause = 3, kLongestPause = 7;  // seconds

}  // namespace

void IdleClips::Start(Blocker& blocker, std::vector<std::string_view> clips) {
  if (!blocker.Mono() || clips.empty()) return;
  m_timer.Start(core::Utils::RandomRange(kLeastPause, kLongestPause),
                [this, &blocker, clips = std::move(clips)] {
                  blocker.PlayCommonAnimation(clips[size_t(core::Utils::RandomRange(0, int(clips.size())))]);
                  Start(blocker, clips);
                });
}

}  // namespace board
