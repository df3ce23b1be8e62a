#pragma once
// Stands in for the notifications of a phone: `--notifications allowed` prints what is planned as the window loses the
// focus. With "forbidden" the phone allows none until the game leads the player to its settings; "?" prints the plan of
// a player who leaves now.
#include "app/notifications/PhoneNotifications.h"

namespace app {

class TrialNotifications : public PhoneNotifications {
 public:
  explicit TrialNotifications(bool isAllowed) : m_isAllowed(isAllowed) {}

  bool IsAllowed() override { return m_isAllowed; }
  void OpenSettings() override;
  void Register(const NotificationChannel&) override {}
  void Send(const PhoneNotification& notification) override;
  void CancelAll() override {}
  std::optional<Tapped> LastTapped() override { return {}; }

 private:
  bool m_isAllowed;
};

}  // namespace app
