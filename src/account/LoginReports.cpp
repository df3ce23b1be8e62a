#include "account/LoginReports.h"

#include <algorithm>

#include "app/device/Platform.h"
#include "player/PlayerServices.h"

namespace account {

using app::LoginChannelType;

namespace {

void Report(const char* event, const player::PlayerServices::Parameters& parameters = {}) {
  player::PlayerServices::Current().Report(event, parameters);
}

void ReportResult(const char* event, const char* key, const std::string& value, const std::string& whyNot) {
  if (whyNot.empty()) return Report(event, {{key, value}, {"result", "success"}});
  Report(event, {{key, value}, {"result", "fail"}, {"error_reason", whyNot}});
}

}  // namespace

std::string LogTypeOf(LoginChannelType channel) {
  if (channel == LoginChannelType::none) return {};
  return channel == LoginChannelType::google_play_games ? "google_play" : core::NameOf(channel);
}

void TrackLoginClick(LoginChannelType channel, const std::string& clickFrom) {
  if (channel == LoginChannelType::facebook) Report("Facebook_Login_Click", {{"click_from", clickFrom}});
  if (channel == LoginChannelType::google) Report("Google_Login_Click", {{"click_from", clickFrom}});
  if (channel == LoginChannelType::apple) Report("Apple_Login_Click");
}
void TrackRestoreProgressClick() { Report("Restore_Progress_Click"); }

void TrackSignOut(bool isCancelled) {
  const bool isOnline = app::Platform::Instance().NetworkState();
  Report("Login_SettingPage_Connected_Clicked", {{"login_status", isCancelled ? "cancel"
                                                                  : isOnline  ? "success"
                                                                              : "fail"}});
}

void TrackLoginConnectResult(LoginChannelType channel, const std::string& whyNot) {
  ReportResult("Login_Connect_Result", "log_type", LogTypeOf(channel), whyNot);
}
void TrackLoginSwitchResult(const std::string& logType, const std::string& whyNot) {
  std::string reason = whyNot;
  std::ranges::replace(reason, ',', '_');
  ReportResult("Login_Switch_Result", "log_type", logType, reason);
}
void TrackAccountPopupShow(const std::string& popup) {
  Report("Account_Popup_Show", {{"popup_name", popup}});
}
void TrackAccountPopupResult(const std::string& popup, const std::string& whyNot) {
  ReportResult("Account_Popup_Result", "popup_name", popup, whyNot);
}

}  // namespace account
