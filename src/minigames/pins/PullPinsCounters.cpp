/*
 * Keeps a running number and tells receivers what share of the threshold it has reached.
 */
#include "minigames/pins/PullPinsCounters.h"

#include "engine/base/Math.h"

namespace minigames {

float BaseCounter::GetCurrentProgress() const {
  return thresholdCount < 1 ? 0 : float(m_count) / float(thresholdCount);
}

void BaseCounter::AddOne() {
  ++m_count;
  // With a threshold of 2, the third one gives 1.5, but receivers get 1.
  const float progress = engine::Clamp01(GetCurrentProgress());
  for (const auto& receiver : progressChangeReceivers) {
    if (receiver) receiver->OnProgressChanged(progress);
  }
}

}  // namespace minigames
