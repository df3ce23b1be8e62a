/*
 * Measures how long the board and its pieces have gone without rest, in level time that grows only
 * through OnFixed. The drop check runs from there, while the board and tap checks wait for a tap
 * on the settings.
 */
#include "level/windows/screen/EndlessLoopWatch.h"

#include "level/LevelManager.h"
#include "level/windows/LevelReport.h"
#include "level/windows/RemoteSettings.h"

namespace level {
namespace {

void Report(const char* reason) {
  ReportLevel("Level_Endless_Loop", {"endless_reason"}, {{"endless_reason", reason}});
}

}  // namespace

void EndlessLoopWatch::ClearEndlessLoopParams() {
  m_levelTime = m_restedAt = m_piecesRestedAt = 0;
  // Only the drop flag is lowered here; the other two stay up, so those reports don't repeat in
  // the next level.
  m_isDropReported = false;
  m_taps.clear();
}

void EndlessLoopWatch::OnFixed(float seconds, bool boardRests, bool piecesRest) {
  m_levelTime += double(seconds);
  if (boardRests) m_restedAt = m_levelTime;
  if (piecesRest) m_piecesRestedAt = m_levelTime;
  if (!piecesRest && !m_isDropReported) CheckDrop();
}

void EndlessLoopWatch::CheckDrop() {
  const EndlessDropLimit limit = EndlessDropLimit::Get();
  if (!limit.isOn || LevelManager::Instance().State == board::CurLevelState::Win ||
      m_levelTime - m_piecesRestedAt < limit.seconds)
    return;
  m_isDropReported = true;
  Report("EndlessDrop");
}

void EndlessLoopWatch::CheckSettingBtnIsEndlessLoop() {
  const EndlessLoopLimits limits = EndlessLoopLimits::Get();
  // A tap limit below 1 turns off the board check as well.
  if (LevelManager::Instance().State == board::CurLevelState::Win || limits.taps < 1) return;
  if (limits.watchesBoard && !m_isBoardReported && m_levelTime - m_restedAt >= limits.boardSeconds) {
    m_isBoardReported = true;
    Report("EndlessFsm");
  }
  if (!limits.watchesTaps || m_areTapsReported) return;
  // Keeps at most limits.taps times, the oldest in front.
  if (int(m_taps.size()) == limits.taps) m_taps.pop_front();
  m_taps.push_back(m_levelTime);
  if (m_taps.size() < 2 || int(m_taps.size()) < limits.taps) return;
  // With a limit of 3 taps in 2 seconds, taps at 10, 11 and 11.8 span 1.8 and are reported; a last
  // one at 12.5 would span 2.5 and not be.
  if (m_taps.back() - m_taps.front() > limits.tapSeconds) return;
  m_areTapsReported = true;
  m_taps.clear();
  Report("CrazySet");
}

}  // namespace level
