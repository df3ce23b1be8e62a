#pragma once
// Hears how a level goes and ends, settles it with the player's data, tells analytics, and opens what
// follows: the page of a failed level, or the restart of one whose board is stuck. The page of a won level is
// opened by the level's own screen, once its bonus is over. Owned by the application, while it runs.
#include <string>

#include "engine/loop/Cancel.h"
#include "engine/loop/Task.h"

namespace app {

class EventsListener {
 public:
  EventsListener();
  ~EventsListener();

  // A level that the game was closed in counts as lost. At home, once the player's data is there.
  static void OnLevelQuit();
  static std::string GetCurActivityRank();  // in the event that counts levels won in a row; for analytics

 private:
  void OnEnterGame();
  void OnLevelPassBeforeBonus();
  void SendPassLevelReward();
  void OnGameComplete();
  void OnGameFailed(std::string reason);
  void OnGameStuck();
  engine::Task<> EndLevel(bool isWon, engine::CancelToken owner);
  // --- told to analytics: EventsListener_Reports.cpp ---
  static void AddGameStartEvent();
  static void ReportGameComplete();
  static void AddGameEndEvent(const std::string& status);
  static void AddGameQuitEvent();
  static void AddGameFailedEvent();
  static void AddGameStuckEvent();

  engine::CancelSource m_life;
};

}  // namespace app
