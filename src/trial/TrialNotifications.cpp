/*
 * Holds the phone's permission as a single flag, and prints a notification where a phone would
 * plan it.
 */
#include "trial/TrialNotifications.h"

#include <cstdio>

#include "engine/loop/Loop.h"

namespace app {

// There the player allows them, and comes back.
void TrialNotifications::OpenSettings() {
  // The flag changes between losing and regaining the focus, so whoever checks it on the return
  // already finds it allowed.
  engine::Loop::FocusChanged().Notify("the phone's settings", false);
  m_isAllowed = true;
  engine::Loop::FocusChanged().Notify("the phone's settings", true);
}

void TrialNotifications::Send(const PhoneNotification& notification) {
  std::printf("%s  %s | %s\n", notification.FireTime.ToString("yyyy-MM-dd HH:mm").c_str(),
              notification.Title.c_str(), notification.Desc.c_str());
}

}  // namespace app
