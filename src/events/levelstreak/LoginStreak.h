#pragma once
// The first win of each day. Seven days with one in a row bring a gift.
//
//   if (streak.TakeFirstWin()) ShowPage(streak.DayToShow());     // a level was won
//
// A clock that was set back makes no day count twice: days that lie ahead are taken from the count, once it is certain
// which day it is.

namespace events {

class LoginStreak {
 public:
  static constexpr int kDays = 7;

  void Init() { CorrectFutureDateRollback(); }
  bool TakeFirstWin();  // false: there was one today
  void OnNewDay() { m_dayToShow = 0; }
  void OnTimeIsCertain() { CorrectFutureDateRollback(); }
  bool CorrectFutureDateRollback();              // true: it had to
  int DayToShow() const { return m_dayToShow; }  // 1 to 7, reached today; 0: nothing to show

  // The gift of the seventh day: given as it is reached, or at the next start.
  bool IsRewardReadyToShow() const { return m_isRewardReadyToShow; }
  void MarkRewardShown() { m_isRewardReadyToShow = false; }
  bool TrySilentClaimPendingReward();

 private:
  static bool HasFirstWinToday();
  void CountDay();
  void TrySendRewardEarly();

  bool m_isRewardReadyToShow = false;
  int m_dayToShow = 0;
};

}  // namespace events
