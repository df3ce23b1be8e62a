#pragma once
// Home tells only a few things on each visit. What became of a race that the player has lost while he was away, and that
// found no place among them, has its turn on the next visit. Where there is no place either, the race ends untold: else its
// icon would say "Finished" for days.
#include <vector>

#include "activities/IActivity.h"
#include "core/SingletonBase.h"

namespace activities {

class RaceHost;

class LostRaces : public IActivity, public core::SingletonBase<LostRaces> {
 public:
  void OnReturn() { BeginVisit(true); }  // the game was put away for long; its start is one, too
  void OnLevelBegins() override { BeginVisit(false); }

 private:
  friend class core::SingletonBase<LostRaces>;
  LostRaces();
  void BeginVisit(bool isBack);
  void OnHomeHasTold();
  void ForgetTold();

  std::vector<RaceHost*> m_untold, m_untoldBefore;  // on this visit; on the last one, and lost since then
  bool m_isBack = true;
};

}  // namespace activities
