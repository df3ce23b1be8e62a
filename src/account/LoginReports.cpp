/*
 * Turns the steps of signing in into analytics events. The connect, switch and popup results share
 * one helper, which reads an empty reason as success and any text as the cause of a failure, so a
 * failing caller has to pass some text. Nothing is stored here, so the calls need no order among
 * themselves.
 */
#include "account/LoginReports.h"

#include <algorithm>

#include "analytics/Report.h"
#include "app/device/Platform.h"

namespace account {

using app::LoginChannelType;

namespace {

void ReportResult(const char* event, const char* key, const std::string& value, const std::string& whyNot) {
  if (whyNot.empty()) return analytics::Report(event, {{key, value}, {"result", "success"}});
  analytics::Report(event, {{key, value}, {"result", "fail"}, {"error_reason", whyNot}});
}

}  // namespace

std::string LogTypeOf(LoginChannelType channel) {
  if (channel == LoginChannelType::none) return {};
  // The games service is the one channel reported under another name than the code's:
  // google_play_games goes out as "google_play".
  return channel == LoginChannelType::google_play_games ? "google_play" : core::NameOf(channel);
}

void TrackLoginClick(LoginChannelType channel, const std::string& clickFrom) {
  if (channel == LoginChannelType::facebook)
    analytics::Report("Facebook_Login_Click", {{"click_from", clickFrom}});
  if (channel == LoginChannelType::google)
    analytics::Report("Google_Login_Click", {{"click_from", clickFrom}});
  if (channel == LoginChannelType::apple) analytics::Report("Apple_Login_Click");
}
void TrackRestoreProgressClick() { analytics::Report("Restore_Progress_Click"); }

void TrackSignOut(bool isCancelled) {
  const bool isOnline = app::Platform::Instance().NetworkState();
  // Cancelling wins over the network: a cancelled sign-out is "cancel" even when offline.
  // Otherwise the network state of this moment decides.
  analytics::Report("Login_SettingPage_Connected_Clicked", {{"login_status", isCancelled ? "cancel"
                                                                             : isOnline  ? "success"
                                                                                         : "fail"}});
}

void TrackLoginConnectResult(LoginChannelType channel, const std::string& whyNot) {
  ReportResult("Login_Connect_Result", "log_type", LogTypeOf(channel), whyNot);
}
void TrackLoginSwitchResult(const std::string& logType, const std::string& whyNot) {
  std::string reason = whyNot;
  // Commas are replaced in a copy, and for this event alone: "no answer, timeout" is sent as "no
  // answer_ timeout".
  std::ranges::replace(reason, ',', '_');
  ReportResult("Login_Switch_Result", "log_type", logType, reason);
}
void TrackAccountPopupShow(const std::string& popup) {
  analytics::Report("Account_Popup_Show", {{"popup_name", popup}});
}
void TrackAccountPopupResult(const std::string& popup, const std::string& whyNot) {
  ReportResult("Account_Popup_Result", "popup_name", popup, whyNot);
}

}  // namespace account
