#pragma once
// What the player can do so that his progress outlives this phone: behind the gear, and offered at home.
#include "engine/loop/Task.h"

namespace account {

class SaveProgress {
 public:
  static bool IsPossible();              // there is somewhere to sign in, and somewhere to keep it
  static bool MayHavePlayedElsewhere();  // somebody has just begun here, and nobody knows who
  // The page behind the gear, and what follows from it; or that of somebody who says that he has played before.
  static engine::Task<> Ask(bool isBack = false);
  static void RegisterPops();  // at login
};

}  // namespace account
