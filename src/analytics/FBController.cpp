/*
 * Starts the platform's analytics once the player has consented, and passes events, revenue and
 * crash keys on while they are available. The start's answer may come from any thread, so it is
 * queued for the main thread, where OnStarted sets the flag that later events and keys depend on.
 * Push tokens are queued the same way but don't depend on that flag.
 */
#include "analytics/FBController.h"

#include "analytics/campaign/AppsFlyerBridge.h"
#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "core/ActionManager.h"
#include "core/time/DateTime.h"
#include "player/User.h"

namespace analytics {

using app::SdkInitState;
using app::SdkManager;
using app::SdkType;
using player::User;

void FBController::CheckAndFixDependencies() { Begin().Start(); }

engine::Task<> FBController::Begin() {
  if (!SdkManager::HasConsent()) co_await engine::Until(&SdkManager::HasConsent);
  SdkManager::Instance().UpdateSdkState(SdkType::Firebase, SdkInitState::Initializing);
  PlatformAnalytics::Current().Begin([this](PlatformAnalytics::Start start) {
    core::ActionManager::QueueOnMainThread([this, start = std::move(start)] { OnStarted(start); });
  });
}

// Consent is asked again on each call, so withdrawing it stops the sending although the service
// has started.
bool FBController::IsAvailable() const { return m_isAvailable && SdkManager::HasConsent(); }

void FBController::OnStarted(const PlatformAnalytics::Start& start) {
  m_isAvailable = start.isAvailable;
  SdkManager::Instance().UpdateSdkState(SdkType::Firebase,
                                        m_isAvailable ? SdkInitState::InitSuccess : SdkInitState::InitFailed,
                                        start.failReason);
  if (!m_isAvailable) return;
  PlatformAnalytics::Current().SetCrashUser(User::Instance().PseudoID());
  // An empty id would wipe out one known from before, so it is skipped.
  if (!start.appInstanceId.empty()) User::Instance().AppInstanceId = start.appInstanceId;
}

// The common way for events that are held back when this player's may not be posted. A call before
// the start has succeeded is dropped, not kept for later.
void FBController::Log(std::string_view name, const PlatformAnalytics::Parameters& parameters) {
  if (IsAvailable() && User::Instance().IsPostEventToPlatform()) {
    PlatformAnalytics::Current().LogEvent(name, parameters);
  }
}

void FBController::LogEvent(std::string_view name) { Log(name, {}); }

void FBController::LogRevenue001Event(std::string_view name, double value, const std::string& currency) {
  Log(name, {{"value", value}, {"currency", currency}});
}

// Doesn't go through Log, because that would hold back the payments of players whose events aren't
// posted.
void FBController::LogRevenue001Event_(std::string_view name, double value, const std::string& currency) {
  if (IsAvailable()) {
    PlatformAnalytics::Current().LogEvent(name, {{"value", value}, {"currency", currency}});
  }
}

void FBController::LogAdImpressionData(const std::string& networkName, const std::string& adUnitIdentifier,
                                       const std::string& adFormat, double revenue) {
  // The same impression goes out under both names, so their revenue must not be added together.
  for (const char* name : {"ad_impression", "Ad_Impression_Revenue"}) {
    Log(name, {{"ad_platform", "AppLovin"},
               {"ad_source", networkName},
               {"ad_unit_name", adUnitIdentifier},
               {"ad_format", adFormat},
               {"value", revenue},
               {"currency", "USD"}});
  }
}

void FBController::SetFireBaseCustomKey(const std::string& eventName) {
  if (!IsAvailable()) return;
  PlatformAnalytics::Current().SetCrashKey("app_event_timestamp",
                                           core::DateTime::Now().ToString("yyyy-MM-ddTHH:mm:ss.fff"));
  PlatformAnalytics::Current().SetCrashKey("last_action", eventName);
}

void FBController::SetAdShowNetworknameKey(const std::string& value) {
  if (!IsAvailable()) return;
  const app::DeviceMemory memory = app::Platform::Instance().Memory();
  PlatformAnalytics& service = PlatformAnalytics::Current();
  // The memory figures are those of the moment this is called, not of a later crash.
  service.SetCrashKey("ad_show_networkname", value);
  service.SetCrashKey("device_avail_ram", std::to_string(memory.DeviceAvailRAM));
  service.SetCrashKey("device_threshold", std::to_string(memory.DeviceThreshold));
  service.SetCrashKey("device_is_low_memory", memory.DeviceIsLowMemory ? "True" : "False");
}

void FBController::OnTokenReceived(std::string token) {
  core::ActionManager::QueueOnMainThread([this, token = std::move(token)] { UpdateToken(token); });
}

void FBController::UpdateToken(const std::string& token) {
  // An empty or repeated token stops here, so the uninstall token is updated only after a change.
  if (token.empty() || token == m_cachedFcmToken) return;
  // The call below is given no token, so the new one has to be in m_cachedFcmToken before it.
  m_cachedFcmToken = token;
  AppsFlyerBridge::Instance().UpdateServerUninstallToken();
}

}  // namespace analytics
