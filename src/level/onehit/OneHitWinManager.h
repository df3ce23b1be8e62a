#pragma once
// Now and then a new level is a one-hit-win level: who wins it at the first try gets more coins for it, and
// three times of what events collect there.
#include "core/SingletonBase.h"

namespace config {
struct LevelScriptable;
}

namespace level {

class OneHitWinManager : public core::SingletonBase<OneHitWinManager> {
 public:
  bool IsOneHitWinLevel() const { return m_isOneHitWinLevel; }  // the chosen one
  static bool IsOneHitWinLevel(int openLevel);                  // that may come next
  static constexpr int GetOneHitWinMagnification() { return 3; }

  void OnHome();        // before the play button is seen
  void OnStartLevel();  // one was chosen; asked again it says the same
  void OnGameComplete();
  void OnGameFailed();

 private:
  void Choose(const config::LevelScriptable& level);
  bool m_isOneHitWinLevel = false;
};

}  // namespace level
