#pragma once
// For the player, whatever comes between two levels is one more thing before he can play: home's windows, the prizes
// that open beside them, a streak's page, a small game, what the next level teaches. There is room for three, or two
// after a start. Prizes need none; all else can wait until after the next level.
//
//   BetweenLevels::OnShown();                      // beside the queue of home's pop-ups, which counts its own
//   if (BetweenLevels::IsFull()) return;           // another time

namespace ui {

class BetweenLevels {
 public:
  enum Place { AtHome, Elsewhere };
  static void OnLevelOver() { s_most = kAfterLevel, s_atHome = s_elsewhere = 0; }
  static void OnVisitBegins() { s_atHome = 0; }  // what was seen in the level counts
  static void OnShown(Place place = AtHome) { ++(place == AtHome ? s_atHome : s_elsewhere); }

  static int Things() { return s_atHome + s_elsewhere; }
  static bool IsFull() { return Things() >= s_most; }

 private:
  static constexpr int kAfterStart = 2, kAfterLevel = 3;
  static inline int s_atHome = 0, s_elsewhere = 0, s_most = kAfterStart;
};

}  // namespace ui
