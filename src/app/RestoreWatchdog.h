#pragma once
// Knows how the game ended last time, which decides whether a level that was cut off goes on: whoever kills
// the game right after leaving it wants out of that level. And it tells when a resumed level was left without
// a move.
//
// All of it stands in a small file: "1" when the game lived on for a while in the background, or never went
// there, else "0", which also stays after a short look at another app; and a line for a resumed level in which
// no move was made yet.
#include <condition_variable>
#include <mutex>
#include <string>

#include "core/SingletonBase.h"

namespace level {
struct RecordLevelData;
}

namespace app {

class RestoreWatchdog : public core::SingletonBase<RestoreWatchdog> {
 public:
  static constexpr int BG_SURVIVE_MS = 3000;

  void CheckAndReportRestoreNoAction();  // at the start, once the player is there
  bool IsForegroundKill() const;
  void MarkRestoreNoAction(const level::RecordLevelData& record, int restoreNum);  // a level goes on

 private:
  friend class core::SingletonBase<RestoreWatchdog>;
  RestoreWatchdog();
  void OnApplicationOutGame();
  void OnApplicationBackToGame();
  void OnOneStepStartCheck();
  void BgDetectLoop();
  void Write(bool hasSurvived) const;

  std::mutex m_mutex;
  std::condition_variable m_signal;
  bool m_isAway = false;
  std::string m_restoreLine;  // empty: none
};

}  // namespace app
