#pragma once
// What is reported of signing in. A reason is why it failed; none: it worked.
#include <string>

#include "app/device/SignInChannel.h"

namespace account {

// "save_progress", "friends"
void TrackLoginClick(app::LoginChannelType channel, const std::string& clickFrom);
void TrackRestoreProgressClick();
void TrackSignOut(bool isCancelled);
void TrackLoginConnectResult(app::LoginChannelType channel, const std::string& whyNot = {});
void TrackLoginSwitchResult(const std::string& logType, const std::string& whyNot = {});
void TrackAccountPopupShow(const std::string& popup);  // "switch", "reminder", "choice", "confirm"
void TrackAccountPopupResult(const std::string& popup, const std::string& whyNot = {});

std::string LogTypeOf(app::LoginChannelType channel);  // "facebook", "google_play"; empty for none

}  // namespace account
