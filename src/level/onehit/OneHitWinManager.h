#pragma once
// Now and then a new level is a one-hit-win level: who wins it at the first try gets more coins for it, and
// three times of what events collect there.
#include "core/SingletonBase.h"

namespace level {

class OneHitWinManager : public core::SingletonBase<OneHitWinManager> {
 public:
  bool IsOneHitWinLevel() const { return m_isOneHitWinLevel; }  // the chosen one
  static constexpr int GetOneHitWinMagnification() { return 3; }

  void OnStartLevel();  // one was chosen; asked again it says the same
  void OnGameComplete();
  void OnGameFailed();

 private:
  bool m_isOneHitWinLevel = false;
};

}  // namespace level
