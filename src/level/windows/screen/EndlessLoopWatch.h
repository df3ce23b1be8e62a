#pragma once
// Notices when a level seems to hang: its board never comes to rest, or the player taps the settings again
// and again in vain. Either is reported once in a run of the program; that pieces fall and fall, once a level.
//
//   EndlessLoopWatch::Instance().OnFixed(step, boardRests, piecesRest);
//   EndlessLoopWatch::Instance().CheckSettingBtnIsEndlessLoop();      // such a tap
#include <deque>

#include "core/SingletonBase.h"

namespace level {

class EndlessLoopWatch : public core::SingletonBase<EndlessLoopWatch> {
 public:
  void ClearEndlessLoopParams();  // a level begins
  void OnFixed(float seconds, bool boardRests, bool piecesRest);
  void CheckSettingBtnIsEndlessLoop();

 private:
  void CheckDrop();
  double m_levelTime = 0, m_restedAt = 0, m_piecesRestedAt = 0;
  std::deque<double> m_taps;  // the last ones' times
  bool m_isBoardReported = false, m_areTapsReported = false, m_isDropReported = false;
};

}  // namespace level
