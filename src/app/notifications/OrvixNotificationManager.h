#pragma once
// Reminds the player of the game while he is away. What he is told, and when, stands in PushNotificationTable; it is
// planned anew each time he leaves, and taken back when he returns.
//
//   if (!OrvixNotificationManager::Instance().IsSysCanPost) ...  // the phone forbids it: explain what he misses
//   OrvixNotificationManager::Instance().OpenSystemSettingOnly();
#include <string>
#include <vector>

#include "app/notifications/PhoneNotifications.h"
#include "config/posters/PosterBase.h"
#include "core/EventDispatcher.h"

namespace app {

struct OrvixNotificationInfo : PhoneNotification {
  int AchieveLevel = 0;
};

class OrvixNotificationManager : public core::SingletonBase<OrvixNotificationManager> {
 public:
  bool IsSysCanPost = false;  // by the phone's settings, as they were when the player last came back

  static bool HasNotifications();             // the phone does, and so do the remote settings
  static bool IsGameAllowPostNotification();  // by the game's settings
  bool IsCanPostNotification() const { return IsSysCanPost && IsGameAllowPostNotification(); }
  void SetNotificationState(bool isOn);  // in the game's settings, by the player
  void OpenSystemSettingOnly();          // those of the phone

  std::vector<OrvixNotificationInfo> GetAllNotifications() const;  // the next of each
  void ReSendNotifications();                                      // plans them, in place of all others
  void ClearAllNotification();                                     // the player is here
  void ReportTapped();                                             // the one that led into the game, once

 private:
  friend class core::SingletonBase<OrvixNotificationManager>;
  OrvixNotificationManager();
  void OnApplicationFocus(bool isFocused);
  static bool CanPlan();
  void UpdateSystemNotificationStatus();
  void OpenSystemSetting();
  std::string GetESPushSystemStatusDesc() const { return IsSysCanPost ? "on" : "off"; }

  int m_lastNotificationID = 0;              // whose tap has been reported
  bool m_isSendNotification = false;         // planned already, for this time away
  bool m_isFromNotificationPopBack = false;  // the player was sent to the phone's settings
};

// Whether players are reminded at all.
class Poster_PushSystem : public config::PosterOf<Poster_PushSystem, config::PosterBaseForRemoteListener> {
 public:
  Poster_PushSystem() : PosterOf("poster-8fqhh4bva") {}
  void RemoteValueGet() override;
  void InitSuccessUseLocalValue() override { RemoteValueGet(); }
};

namespace event {
inline constexpr core::Event<> OnNotificationStateChanged{"OnNotificationStateChanged"};
}

}  // namespace app
