/*
 * Counts down to a closing moment step by step, and stops itself when the time is up.
 */
#include "activities/families/BasicActivityManager.h"

#include "core/time/Countdown.h"
#include "core/utils/Screen.h"

namespace activities {

void BasicActivityManager::OnActivityOpen(std::string closeTime) {
  m_closeTime = std::move(closeTime);
  m_timeRefreshInterval = 0;
  m_isRunning = true;
}

void BasicActivityManager::Tick() {
  if (!m_isRunning) return;
  m_timeRefreshInterval -= core::Utils::GetFixedUnscaledDeltaTime();
  if (m_timeRefreshInterval >= 0) return;
  m_remainTime = core::TimeUtils::GetRemainTimeUntilClose(m_closeTime, m_timeRefreshInterval);
  OnRefreshRemainTimeUIString();
  if (m_remainTime != core::TimeUtils::OverTimeStr) return;
  // Cleared before the call, so an override of OnActivityClose may open the activity again and it
  // stays running.
  m_isRunning = false;
  OnActivityClose();
}

}  // namespace activities
