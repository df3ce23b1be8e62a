#pragma once
// For the player, whatever comes between two levels is one more thing before he can play: home's windows, the prizes
// that open beside them, a streak's page, a small game, what the next level teaches. There is room for three, or two
// after a start. What is new to him takes many taps, and the room of two. Prizes need none; all else can wait until
// after the next level.
//
//   BetweenLevels::OnShown();                      // beside the queue of home's pop-ups, which counts its own
//   if (BetweenLevels::IsFull()) return;           // another time
#include <array>

namespace ui {

class BetweenLevels {
 public:
  enum Place { InLevel, AtHome, Ahead };
  static constexpr int New = 2;  // things
  static void OnLevelOver() { s_most = kAfterLevel, s_things = {}; }
  static void OnReturn() { s_most = kAfterStart, s_things[InLevel] = 0; }  // that level is long ago
  static void OnVisitBegins() { s_things[AtHome] = 0; }  // what was seen in the level counts
  static void OnWayHome() { s_things[Ahead] = 0; }       // what the next one brings is counted anew
  static void OnShown(Place place = AtHome, int things = 1) { s_things[place] += things; }

  static int Things() { return s_things[InLevel] + s_things[AtHome] + s_things[Ahead]; }
  static bool HasRoomFor(int things) { return Things() + things <= s_most; }
  static bool IsFull() { return !HasRoomFor(1); }
  static bool IsOverfull() { return !HasRoomFor(0); }  // prizes have taken the room of what lies ahead

 private:
  static constexpr int kAfterStart = 2, kAfterLevel = 3;
  static inline std::array<int, 3> s_things{};
  static inline int s_most = kAfterStart;
};

}  // namespace ui
