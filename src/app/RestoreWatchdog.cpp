/*
 * Keeps a marker file up to date while the game runs and reads it back at the next start. Leaving
 * the game writes "0" at once, and a thread of its own turns that into "1" when the game is still
 * away after BG_SURVIVE_MS. A resumed level adds a second line that the first move removes. The
 * mutex guards m_isAway between the event handlers and the thread.
 */
#include "app/RestoreWatchdog.h"

#include <chrono>
#include <sstream>
#include <thread>

#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/EventsListener.h"
#include "board/map/BoardEvents.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/files/Files.h"
#include "level/LevelManager.h"
#include "level/RecordLevelData.h"

namespace app {
namespace {

using engine::Files;
using engine::On;

std::string MarkerPath() { return Files::PersistentFolder() + "/restore_board_marker.txt"; }

struct Marker {
  std::string survived, restored;  // its two lines
};

// Without a file both lines stay empty, which counts as survived, since only a leading "0" means a
// kill.
Marker ReadMarker() {
  Marker marker;
  engine::Guarded("how the game ended", [&] {
    std::istringstream lines(Files::Read(MarkerPath()).value_or(""));
    std::getline(lines, marker.survived);
    std::getline(lines, marker.restored);
  });
  return marker;
}

// An empty last part is lost: "12,1,5,40.0," gives four parts, not five.
std::vector<std::string> Split(const std::string& line) {
  std::vector<std::string> parts;
  std::istringstream rest(line);
  for (std::string part; std::getline(rest, part, ',');) parts.push_back(part);
  return parts;
}

}  // namespace

RestoreWatchdog::RestoreWatchdog() {
  core::EventDispatcher::AddListener(event::OnApplicationOutGame,
                                     On<&RestoreWatchdog::OnApplicationOutGame>(this));
  core::EventDispatcher::AddListener(event::OnApplicationBackToGame,
                                     On<&RestoreWatchdog::OnApplicationBackToGame>(this));
  core::EventDispatcher::AddListener(board::event::GameLimitChanged,
                                     On<&RestoreWatchdog::OnOneStepStartCheck>(this));
  // The detached thread uses this object and its loop has no end, so the object has to live as
  // long as the process.
  std::thread([this] { BgDetectLoop(); }).detach();  // the game's own steps stand still in the background
}

bool RestoreWatchdog::IsForegroundKill() const { return ReadMarker().survived.starts_with('0'); }

void RestoreWatchdog::CheckAndReportRestoreNoAction() {
  const Marker marker = ReadMarker();
  const std::vector<std::string> parts = Split(marker.restored);
  if (parts.size() < 4) return;
  analytics::Report("Game_Restore_NoAction_Quit", {{"game_current_level", parts[0]},
                                                   {"restore_num", parts[1]},
                                                   {"game_remain_step", parts[2]},
                                                   {"game_completionrate", parts[3]},
                                                   {"activity_rank", parts.size() > 4 ? parts[4] : ""}});
  // Writes the first line back as it was. With m_restoreLine still empty the second line goes, so
  // the same quit isn't reported twice.
  Write(!marker.survived.starts_with('0'));
}

void RestoreWatchdog::MarkRestoreNoAction(const level::RecordLevelData& record, int restoreNum) {
  const bool hasSurvived = !IsForegroundKill();
  std::lock_guard lock(m_mutex);
  // Gives a line such as "120,1,8,45.5,0", in the order in which CheckAndReportRestoreNoAction
  // takes the parts.
  m_restoreLine = engine::Format("{},{},{},{:.1f},{}", record.LevelId, restoreNum, record.CurrentLevelLimit,
                                 record.GameCompletionRate, EventsListener::GetCurActivityRank());
  Write(hasSurvived);
}

// The player has acted in the resumed level. The moves also change while it is built.
void RestoreWatchdog::OnOneStepStartCheck() {
  if (m_restoreLine.empty() || level::LevelManager::Instance().GameState() != board::LevelPlayState::enPlay) {
    return;
  }
  const bool hasSurvived = !IsForegroundKill();
  std::lock_guard lock(m_mutex);
  m_restoreLine.clear();
  Write(hasSurvived);
}

void RestoreWatchdog::OnApplicationOutGame() {
  std::lock_guard lock(m_mutex);
  m_isAway = true;
  // Written before anything else can happen, because a killed process gets no later chance.
  Write(false);
  m_signal.notify_all();
}

void RestoreWatchdog::OnApplicationBackToGame() {
  std::lock_guard lock(m_mutex);
  m_isAway = false;
  m_signal.notify_all();
}

void RestoreWatchdog::BgDetectLoop() {
  std::unique_lock lock(m_mutex);
  for (;;) {
    m_signal.wait(lock, [this] { return m_isAway; });
    const auto isBack = [this] { return !m_isAway; };
    // True when the player is back in time: after 2 seconds away the "0" stays, after 10 it has
    // become "1". The lock is released during the wait, so the handlers can set m_isAway.
    if (m_signal.wait_for(lock, std::chrono::milliseconds(BG_SURVIVE_MS), isBack)) continue;
    Write(true);
    // Without this wait the loop would write again every BG_SURVIVE_MS during one long absence.
    m_signal.wait(lock, isBack);
  }
}

void RestoreWatchdog::Write(bool hasSurvived) const {
  engine::Guarded("how the game ends", [&] {
    Files::Write(MarkerPath(), engine::Format("{}{}{}", hasSurvived ? 1 : 0,
                                              m_restoreLine.empty() ? "" : "\n", m_restoreLine));
  });
}

}  // namespace app
