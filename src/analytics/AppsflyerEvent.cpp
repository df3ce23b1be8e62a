/*
 * Sends events to the attribution service only with consent; LogEvent also asks whether this
 * player's events may be posted, then hands over to LogEvent_.
 */
#include "analytics/AppsflyerEvent.h"

#include "app/device/SdkManager.h"
#include "player/User.h"

namespace analytics::AppsflyerEvent {

void LogEvent(std::string_view name, const Attribution::Values& values) {
  if (player::User::Instance().IsPostEventToPlatform()) LogEvent_(name, values);
}

void LogEvent_(std::string_view name, const Attribution::Values& values) {
  if (app::SdkManager::HasConsent()) Attribution::Current().LogEvent(name, values);
}

}  // namespace analytics::AppsflyerEvent
