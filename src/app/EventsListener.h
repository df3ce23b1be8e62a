#pragma once
// Hears that a level begins, and tells those who count it. What analytics is told of a level stands here, too; how
// it ends is told in level/EndOfLevel.cpp. Owned by the application, while it runs.
#include <string>

namespace app {

class EventsListener {
 public:
  EventsListener();
  ~EventsListener();

  // --- told to analytics: EventsListener_Reports.cpp ---
  static std::string GetCurActivityRank();  // in the event that counts levels won in a row
  static void AddGameStartEvent();
  static void ReportGameComplete();
  static void AddGameEndEvent(const std::string& status);
  static void AddGameQuitEvent();
  static void AddGameFailedEvent();
  static void AddGameStuckEvent();

 private:
  void OnEnterGame();
  void ReportObstacle(std::string name);
};

}  // namespace app
