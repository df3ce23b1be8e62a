/*
 * Plans the reminders when the game loses focus and cancels them when focus returns. Planning
 * turns the rows of the table into notifications with their next fire time and sends those that
 * the player's level allows. Three switches matter: the remote one, the one in the game's
 * settings, and the phone's own permission, which is read again on each return. Changes made in
 * the game's settings cancel at once, but new reminders are planned only on leaving.
 */
#include "app/notifications/OrvixNotificationManager.h"

#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/device/Phone.h"
#include "app/notifications/PushNotificationTable.h"
#include "config/GameTable.h"
#include "core/ActionManager.h"
#include "player/User.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace app {

using core::DateTime;
using engine::On;
using player::User;

namespace {

PhoneNotifications* OfPhone() { return Phone::Current().Notifications(); }

void ReportReceived(const std::string& data) { analytics::Report("Push_Receive", {{"push_name", data}}); }

NotificationChannel Channel() {
  constexpr int kName = 953020, kDescription = 953021;
  return {.Name = config::GameTable::GetStr(kName), .Description = config::GameTable::GetStr(kDescription)};
}

}  // namespace

// Today unless that hour has begun.
DateTime PushNotificationTableData::GetFireTime() const {
  const DateTime now = DateTime::Now();
  const int today = now.DayOfWeek();
  int days = DayOfWeek - today;
  // On a Wednesday (3) at 20:15, a row for Monday (1) gives -2 and becomes 5 days. A row for
  // Wednesday at 20 gives 0, but its hour has begun, so it becomes 7; one for 21 stays at 0 and
  // fires tonight.
  if (days < 0 || (days == 0 && now.Hour() >= HourOfDay)) days += 7;
  return now.Date().AddDays(days).AddSeconds(HourOfDay * 3600);
}

OrvixNotificationManager::OrvixNotificationManager() {
  Poster_PushSystem::Instance();  // from now on it hears the remote settings
  core::EventDispatcher::AddListener(event::OnApplicationFocus,
                                     On<&OrvixNotificationManager::OnApplicationFocus>(this));
  if (PhoneNotifications* phone = OfPhone()) phone->OnReceived = &ReportReceived;
  UpdateSystemNotificationStatus();
}

bool OrvixNotificationManager::HasNotifications() { return OfPhone() && User::Instance().PushSystemSwitch; }

bool OrvixNotificationManager::IsGameAllowPostNotification() {
  // SetNotificationState stores a bool here, so on is 1 and off is 0.
  return User::Instance().LocalPushNotificationState == 1;
}

void OrvixNotificationManager::UpdateSystemNotificationStatus() {
  IsSysCanPost = OfPhone() && OfPhone()->IsAllowed();
}

// Who leaves while the game still loads is reminded by what was planned before.
bool OrvixNotificationManager::CanPlan() {
  return User::Instance().IsInit && !config::GameTable::PushNotificationTableAsset.IsEmpty();
}

void OrvixNotificationManager::ClearAllNotification() {
  if (OfPhone()) OfPhone()->CancelAll();
}

// ---------------------------------------------------------------- away and back

void OrvixNotificationManager::OnApplicationFocus(bool isFocused) {
  if (!isFocused) {
    // Losing focus again before a return doesn't plan twice. If planning isn't possible yet, the
    // flag stays false and the next loss of focus tries again.
    if (m_isSendNotification || !CanPlan()) return;
    ReSendNotifications();
    m_isSendNotification = true;
    return;
  }
  ReportTapped();
  // Must come before the report below, which sends this status as on or off.
  UpdateSystemNotificationStatus();
  // While the tables or the player aren't loaded, nothing could be planned again on leaving, so
  // the earlier reminders are kept.
  if (CanPlan()) ClearAllNotification();
  m_isSendNotification = false;
  if (std::exchange(m_isFromNotificationPopBack, false)) {
    analytics::Report("Notification_Pop_Continue_Back",
                      {{"push_system_status", GetESPushSystemStatusDesc()}});
  }
  core::EventDispatcher::Notify(event::OnNotificationStateChanged);
}

void OrvixNotificationManager::ReportTapped() {
  const auto tapped = OfPhone() ? OfPhone()->LastTapped() : std::nullopt;
  // The phone may name the same tap on several returns, so its ID is compared with the last one
  // reported. As that starts at 0, an ID of 0 is passed over until another has been reported.
  if (!tapped || tapped->ID == m_lastNotificationID) return;
  m_lastNotificationID = tapped->ID;
  analytics::Report("Push_Click", {{"push_name", tapped->Data}});
}

std::vector<OrvixNotificationInfo> OrvixNotificationManager::GetAllNotifications() const {
  std::vector<OrvixNotificationInfo> all;
  for (const PushNotificationTableData& row : config::GameTable::PushNotificationTableAsset.Rows()) {
    // The inner braces fill the PhoneNotification base, the value after them AchieveLevel. Data
    // carries ESName, which comes back as push_name in the reports of receipt and tap.
    all.push_back({{.Title = config::GameTable::GetStr(row.TitleID),
                    .Desc = config::GameTable::GetStr(row.ContentDescID),
                    .Data = row.ESName,
                    .FireTime = row.GetFireTime()},
                   row.AchieveLevel});
  }
  return all;
}

void OrvixNotificationManager::ReSendNotifications() {
  // Also makes sure that OfPhone() isn't null for the calls below.
  if (!HasNotifications()) return;
  // Comes before the check of the game's own switch, so that switching it off leaves no old
  // reminder behind.
  ClearAllNotification();
  if (!IsGameAllowPostNotification()) return;
  OfPhone()->Register(Channel());
  for (const OrvixNotificationInfo& each : GetAllNotifications()) {
    // A player whose MaxLevel is 30 gets rows for level 30, but not those for 31.
    if (User::Instance().MaxLevel >= each.AchieveLevel) OfPhone()->Send(each);
  }
}

// ---------------------------------------------------------------- the switches

void OrvixNotificationManager::SetNotificationState(bool isOn) {
  User::Instance().LocalPushNotificationState = isOn;
  if (!isOn) {
    analytics::Report("Notification_Click_Off");
    return ClearAllNotification();
  }
  analytics::Report("Notification_Click_On", {{"push_system_status", GetESPushSystemStatusDesc()}});
  // The game's switch alone isn't enough when the phone forbids messages, so the player is then
  // offered the way to its settings.
  if (IsSysCanPost) return;
  const auto close = [](const std::string& how) {
    analytics::Report("Notification_Pop_Close", {{"close_from", how}});
    core::EventDispatcher::Notify(event::OnNotificationStateChanged);
  };
  ui::UICtrlCommonConfirmTip::OpenUI({.Title = 21350,
                                      .Content = 21351,
                                      .YesStrId = 10065,
                                      .IsHideNoBtn = true,
                                      .YesAction = [this] { OpenSystemSetting(); },
                                      .NoAction = [close] { close("other"); },  // the back key
                                      .CloseActiion = close});
}

void OrvixNotificationManager::OpenSystemSetting() {
  // Lets the next return of focus report that the player came back from the settings;
  // OnApplicationFocus clears it, so it is reported once.
  m_isFromNotificationPopBack = true;
  ClearAllNotification();
  analytics::Report("Notification_Pop_Continue");
  OpenSystemSettingOnly();
  core::EventDispatcher::Notify(event::OnNotificationStateChanged);
}

void OrvixNotificationManager::OpenSystemSettingOnly() {
  if (OfPhone()) OfPhone()->OpenSettings();
}

void Poster_PushSystem::RemoteValueGet() {
  constexpr int kBit = 2;  // of the switches that reports know
  User& user = User::Instance();
  const bool isOn = Switch(false);
  // An unchanged value writes nothing. A changed one goes to both places, so that the reports
  // agree with what HasNotifications reads.
  if (user.PushSystemSwitch == isOn) return;
  user.PushSystemSwitch = isOn;
  user.FireBaseEventSwitch.Set(isOn, kBit);
}

}  // namespace app
