#pragma once
// The phone that events look at: it is online until a test says otherwise, and its clock is the player's.
//
//   struct GemQuestTest : tests::TimedEvents {
//     tests::Phone phone;
//   };
//   phone.isOnline = false;
#include "core/GameServices.h"
#include "player/User.h"

namespace tests {

struct Phone : core::WithoutGame {
  Phone() { core::GameServices::SetCurrent(this); }
  ~Phone() override { core::GameServices::SetCurrent(nullptr); }
  bool IsNetworkState() override { return isOnline; }
  core::DateTime AppTime() override { return player::User::Instance().AppTime; }

  bool isOnline = true;
};

}  // namespace tests
