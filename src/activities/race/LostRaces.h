#pragma once
// Home tells only a few things on each visit. What became of a race that the player has lost while he was away, and that
// found no place among them, isn't told at all: else its icon would stay for some visits, with nothing to do there.
#include "activities/IActivity.h"
#include "core/SingletonBase.h"

namespace activities {

class LostRaces : public IActivity, public core::SingletonBase<LostRaces> {
 public:
  void OnReturn() { m_isBack = true; }  // the game was put away for long; its start is one, too
  void OnLevelBegins() override { m_isBack = false; }

 private:
  friend class core::SingletonBase<LostRaces>;
  LostRaces();
  void OnHomeHasTold();
  bool m_isBack = true;
};

}  // namespace activities
