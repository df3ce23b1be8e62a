#pragma once
// Messages that the phone shows at a later time, also while the game is closed. Its own layer has them, behind
// Phone::Notifications(); the game asks OrvixNotificationManager.
#include <functional>
#include <optional>
#include <string>

#include "core/time/DateTime.h"

namespace app {

// What the messages have in common, as the player finds it among the phone's settings.
struct NotificationChannel {
  const char* Id = "orvix_channel";
  std::string Name, Description;
  int Importance = 4;  // high: it makes a sound, and peeks out at the top
  bool CanBypassDnd = false, CanShowBadge = true, EnableLights = true, EnableVibration = false;
  bool IsOnLockScreen = true;
  const char *SmallIcon = "icon_small", *LargeIcon = "icon_large";
};

struct PhoneNotification {
  std::string Title, Desc;
  std::string Data;         // comes back when it is received or tapped
  core::DateTime FireTime;  // local
};

class PhoneNotifications {
 public:
  struct Tapped {
    int ID = 0;
    std::string Data;
  };
  virtual ~PhoneNotifications() = default;

  virtual bool IsAllowed() = 0;  // by the phone's settings
  virtual void OpenSettings() = 0;
  virtual void Register(const NotificationChannel& channel) = 0;
  virtual void Send(const PhoneNotification& notification) = 0;  // by the channel, at its time
  virtual void CancelAll() = 0;                                  // those on display, and those to come
  virtual std::optional<Tapped> LastTapped() = 0;                // which opened the game

  std::function<void(const std::string& data)> OnReceived;  // while the game runs, on the main thread
};

}  // namespace app
