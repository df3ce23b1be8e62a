#pragma once
// The other kind of phone has an account server of its own, where the same person may have played.
#include "account/QNLoginManager.h"

namespace account {

struct FoundPlayer {
  LoginResponseUserData login;
  AccountBasicInfo state;
};
struct CrossPlatformDataInfo {
  FoundPlayer here, there;
};

// Whom the body of a login leads to on both. Fails when either can't be looked at.
engine::Task<LoginFlowResult<CrossPlatformDataInfo>> QueryCrossPlatformDataAsync(std::string loginBody);

// The progress from there becomes that of the player here, in the cloud. Whole or not at all: false, and he has what he
// had.
engine::Task<bool> CopyCrossPlatformDataAsync(CrossPlatformDataInfo players);

}  // namespace account
