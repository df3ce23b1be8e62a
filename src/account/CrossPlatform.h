#pragma once
// The other kind of phone has an account server of its own, where the same person may have played.
#include "account/QNLoginManager.h"
#include "app/device/SignInChannel.h"

namespace account {

struct FoundPlayer {
  LoginResponseUserData login;
  AccountBasicInfo state;
};
struct CrossPlatformDataInfo {
  FoundPlayer here, there;
};

// Whom he leads to on both. Fails when either can't be looked at.
engine::Task<LoginFlowResult<CrossPlatformDataInfo>> QueryCrossPlatformDataAsync(
    app::LoginChannelType channel, app::SignedInPerson person);

// The progress from there becomes that of the player here, in the cloud. Whole or not at all: false, and he has what he
// had.
engine::Task<bool> CopyCrossPlatformDataAsync(CrossPlatformDataInfo players);

}  // namespace account
