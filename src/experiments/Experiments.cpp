/*
 * Ties memory, properties, topics, events and requests together for one run of the game. The
 * constructor brings the stored settings up to date with the configuration and the app's version,
 * without logging or requesting anything itself. Start then listens for the connection, lets the
 * event log finish what was left and reports new tests. The session methods come after that or
 * before it, and Start takes account of a session that is already running.
 */
#include "experiments/Experiments.h"

#include "app/AppEvents.h"
#include "app/device/PlatformPropertyManager.h"
#include "core/utils/Random.h"
#include "core/utils/UniqueId.h"
#include "engine/loop/Time.h"

namespace experiments {

using app::PlatformPropertyManager;
using core::DateTime;

namespace {

constexpr std::string_view kSdkVersion = "host.1.0.0.beta02";

Json Code() {
  // Null stands for an unknown code, and can be stored and compared like a number.
  const std::optional<int> code = PlatformPropertyManager::Instance().GetAppVersionCode();
  return code ? Json(*code) : Json();
}

}  // namespace

Experiments::Experiments(std::shared_ptr<Memory> kept, const LocalConfig* config, bool isUpgradeUser)
    : m_memory(std::move(kept)) {
  const core::Utils::KeepRandom asItWas;  // a player's group changes nothing in how the game looks
  Settings& shared = memory.shared;
  // Has to be read before NoteVersions writes this name, or no launch would look like the first.
  const bool isFirstLaunch = shared[keys::SharedLastAppVersionName].IsNull();
  properties.Fill(isUpgradeUser);
  shared.Set(keys::SdkVersion, kSdkVersion);
  // An empty table means that the stored topics can't be relied on, so the configuration is taken
  // again even if neither it nor the app has changed.
  const bool isLost = memory.topicMetas.All().empty() || memory.updateInfos.All().empty();
  const bool isOther = isFirstLaunch || isLost || shared[keys::SharedLastAppVersion] != Code() ||
                       (config && shared.Text(keys::JsonId) != config->JsonId);
  if (config && isOther) TakeConfig(*config);
  // A first launch also makes isOther true, so the configuration has been taken by now.
  if (config && isFirstLaunch) topics.ChooseLocalCases(*config, properties.FactsForTests());
  // Only remembered here; Start logs them once the event log is running.
  m_newTests = topics.UseLocalCases();
  NoteVersions();
  shared.Save();
  memory.account.Save();
}

void Experiments::TakeConfig(const LocalConfig& config) {
  topics.TakeLocal(config);
  std::vector<AppEventMeta> events;
  for (const std::string& name : config.AppEvents) {
    if (!name.empty()) events.push_back({name});
  }
  // Emptied first, so that events which the new configuration no longer declares are refused by
  // EventLog::Construct.
  memory.appEventMetas.Clear();
  memory.appEventMetas.Put(std::move(events));

  Settings& shared = memory.shared;
  shared.Set(keys::CustomAudiencePropertyMetas, StringFormat(config.CustomAudiencePropertyMetas));
  properties.ReadDeclared();
  shared.Set(keys::VxId, config.VxId);
  shared.Set(keys::JsonId, config.JsonId);
  shared.Set(keys::AppKey, config.AppKey);
  shared.Set(keys::CpmAssociation, StringFormat(config.CpmAssociation));
  const auto set = [&](std::string_view key, const std::optional<int>& seconds) {
    // An interval that the configuration leaves out keeps its stored value.
    if (seconds) shared.Set(key, *seconds);
  };
  set(keys::ConnectivityChangedGetIntervalInSecs, config.TriggerInterval.Connectivity);
  set(keys::CustomAudienceChangedGetIntervalInSecs, config.TriggerInterval.CusAudience);
  set(keys::TimerGetIntervalInSecs, config.TriggerInterval.Timer);
}

void Experiments::NoteVersions() {
  Settings &shared = memory.shared, &account = memory.account;
  const DateTime now = DateTime::UtcNow();
  const std::string name = PlatformPropertyManager::Instance().GetAppVersion();
  // The first values are written once and then stay, while the last ones below are overwritten at
  // each start.
  if (shared[keys::FirstLaunchTime].IsNull()) {
    shared.Set(keys::FirstLaunchTime, now);
    shared.Set(keys::FirstLaunchSdkVersion, kSdkVersion);
  }
  shared.Set(keys::SharedLastSdkVersion, kSdkVersion);
  shared.Set(keys::SharedLastAppVersion, Code());
  shared.Set(keys::SharedLastAppVersionName, name);
  // Comes after the shared part: without an account the first login takes the time of the first
  // launch, which may have been set just above.
  if (account[keys::FirstLoginTime].IsNull()) {
    account.Set(keys::FirstLoginTime,
                memory.accountId.empty() ? shared[keys::FirstLaunchTime] : Json(StringFormat(now)));
    account.Set(keys::FirstLoginAppVersion, Code());
    account.Set(keys::FirstLoginAppVersionName, name);
  }
  account.Set(keys::LastUpgradeTime, now);
  account.Set(keys::IsolatedLastSdkVersion, kSdkVersion);
  account.Set(keys::IsolatedLastAppVersion, Code());
  account.Set(keys::IsolatedLastAppVersionName, name);
}

void Experiments::Start() {
  core::EventDispatcher::AddListener(app::event::OnConnectivityChanged,
                                     engine::On<&Experiments::OnConnectivityChanged>(this));
  events.Start();
  for (const std::string& topic : m_newTests) events.Log(wire::EventTestSent, {}, topic);
  const bool isAsked = session.IsStarted();  // as it began
  // A running session has already made its request in StartSession, so a new user gets this one
  // only without a session.
  if (memory.account[keys::IsNewInitialUser] != Json(false) && !isAsked)
    fetch.RefreshConfig(RequestReason::FIRST_INIT);
}

Experiments::~Experiments() {
  // The listener holds a bare pointer to this object and must not outlive it.
  core::EventDispatcher::RemoveListener(app::event::OnConnectivityChanged,
                                        engine::On<&Experiments::OnConnectivityChanged>(this));
}

void Experiments::OnConnectivityChanged(bool isConnected) {
  if (isConnected) fetch.RefreshConfig(RequestReason::CONNECTIVITY_STATUS_CHANGE);
}

// ---------------------------------------------------------------- sessions

void Experiments::StartSession() {
  if (session.IsStarted()) return;
  // Set before anything is logged: events carry the session's id, and EventLog::Log adds the daily
  // event only while a session is started.
  session = {.uuid = core::NewUniqueId(), .startedAt = engine::Time::Real()};
  events.Log(wire::EventMainAppOpen);
  fetch.RefreshConfig(RequestReason::SESSION_START);
}

void Experiments::EndSession(double seconds) {
  if (!session.IsStarted()) return;
  // The closing event still needs the session's id, so the session is emptied afterwards.
  events.OnSessionEnd(seconds);
  session = {};
}

void Experiments::EnterBackground() {
  // The session stays open, and the length reported is the time since it started.
  if (session.IsStarted()) events.OnSessionBackground(engine::Time::Real() - session.startedAt);
}

void Experiments::EnterForeground() {
  properties.Refresh();
  memory.shared.Save();
}

}  // namespace experiments
