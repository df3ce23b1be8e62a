#pragma once
// The first levels after a long time away have more moves: 5, 4, 3, 2 and 1 after two weeks; after a reinstall, those of
// ReinstallABConfigTable. Won levels count, lost ones don't.
#include "core/SingletonBase.h"

namespace account {

class UserProtectManager : public core::SingletonBase<UserProtectManager> {
 public:
  void CheckReturnProtect();  // once it is known how long the player was away
  // The old progress is back. With the days that the player was away.
  void CheckProtectOnReinstall(int sinceLastDays, int reinstallLevel);

  int GetExtraSteps() const;  // for the next level; 0: none
  void ReportProtectEvent(int extraSteps) const;
  void OnLevelPassed();

 private:
  friend class core::SingletonBase<UserProtectManager>;
  UserProtectManager() = default;
  void CheckReinstallProtect(int sinceLastDays, int reinstallLevel);
  static void ProtectAfter(int days);
};

}  // namespace account
