#pragma once
// A player with timed events, at home or in a level, and the timetable that opens and closes them:
//
//   struct PinataTest : tests::TimedEvents {
//     PinataTest() : TimedEvents({"PinataTable"}) { Begin(); }
//   };
//   GoTo(ENState::enGamePlay);
//   user().AppTime = DateTime(2026, 3, 11, 1);
//   Check();                                         // a second of the timetable
//   ChangePhone();                                   // to a new one, and the next time back to the first
#include "activities/IActivity.h"
#include "app/AppStateManager.h"
#include "support/Player.h"
#include "support/Windows.h"

namespace tests {

struct TimedEvents : PlayerData, Windows {
  explicit TimedEvents(std::initializer_list<const char*> tables = {});
  ~TimedEvents() override;
  static void Begin();      // the program starts, and the player is at home
  static void End();        // it ends
  static void StartAnew();  // both, with what was kept
  // Both, with what the cloud has on that one. It may come when the events there are ready already.
  void ChangePhone(bool isCloudLate = false);
  static void GoTo(app::ENState state);
  static void Check();
  static void Pass(int seconds);                 // and what comes of it stands there
  static void TapOnceThere(const char* button);  // in a moment
  // While the timetable ticks: what ends an event doesn't wait for what is shown.
  template <class Window>
  static bool Comes(int seconds = 20) {
    for (int i = 0; i < seconds && !Window::UICtrl(); ++i) Wait(1), Check();
    return Window::UICtrl();
  }
  template <class Event>
  static void WinAndGoHome(Event& event, int levels) {
    GoTo(app::ENState::enGamePlay);
    for (int i = 0; i < levels; ++i) event.OnLevelEnds(activities::LevelEnd::Won);
    GoTo(app::ENState::enMain);
    Wait(1.5f);
  }

 protected:
  void TakeOtherPhone(bool isCloudLate = false);  // up to its start

 private:
  void SwapPhones();
  std::string m_states, m_otherPhone;  // the folder of one that was put away
  bool m_isOnOther = false;
};

}  // namespace tests
