#pragma once
// For the player, whatever comes between two levels is one more thing before he can play: home's windows, the prizes
// that open beside them, a streak's page, a small game, what the next level teaches. There is room for three, or two
// after a start. Prizes need none; all else can wait until after the next level.
//
//   BetweenLevels::OnShown();                      // beside the queue of home's pop-ups, which counts its own
//   if (BetweenLevels::IsFull()) return;           // another time
#include <array>

namespace ui {

class BetweenLevels {
 public:
  enum Place { InLevel, AtHome, Ahead };
  static void OnLevelOver() { s_most = kAfterLevel, s_things = {}; }
  static void OnVisitBegins() { s_things[AtHome] = 0; }  // what was seen in the level counts
  static void OnWayHome() { s_things[Ahead] = 0; }       // what the next one brings is counted anew
  static void OnShown(Place place = AtHome) { ++s_things[place]; }

  static int Things() { return s_things[InLevel] + s_things[AtHome] + s_things[Ahead]; }
  static bool IsFull() { return Things() >= s_most; }

 private:
  static constexpr int kAfterStart = 2, kAfterLevel = 3;
  static inline std::array<int, 3> s_things{};
  static inline int s_most = kAfterStart;
};

}  // namespace ui
