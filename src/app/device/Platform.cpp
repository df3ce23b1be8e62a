/*
 * Collects the phone's facts at the start and settles by which id the servers know the player.
 * Init copies the facts, fills their gaps and clears the ids, so it has to come before Start.
 * Start asks for the advertising id and limits the wait for it; GetGoogleAdIdCallback takes the
 * answer, or its absence, and completes the id on the main thread before the login hears of it. A
 * mutex guards the ids, and the network state is atomic.
 */
#include "app/device/Platform.h"

#include "account/QNLoginManager.h"
#include "app/AppEvents.h"
#include "app/device/SdkManager.h"
#include "config/GameSettings.h"
#include "config/GlobalConfig.h"
#include "core/ActionManager.h"
#include "core/utils/UniqueId.h"
#include "engine/files/Files.h"
#include "engine/window/Window.h"
#include "player/User.h"

namespace app {

using player::User;

// Beside the player's data, which it outlives.
static std::string DeviceIdFile() { return engine::Files::PersistentFolder() + "/device"; }

void Platform::SetDeviceId(const std::string& id) { engine::Files::Write(DeviceIdFile(), id); }

void Platform::Init() {
  static_cast<DeviceFacts&>(*this) = Phone::Current().Facts();
  if (DeviceId.empty()) DeviceId = engine::Files::Read(DeviceIdFile()).value_or("");
  // Stored at once, so the next start reads the same id instead of making another.
  if (DeviceId.empty()) SetDeviceId(DeviceId = core::NewUniqueId());
  if (ScreenRealWidth <= 0 || ScreenRealHeight <= 0) {
    const engine::Vec2 size = engine::Window::Size();
    ScreenRealWidth = int(size.x), ScreenRealHeight = int(size.y);
  }
  const config::GameSettings& build = config::GameSettings::Get();
  // Name and code are replaced together, so that both describe the same build.
  if (VersionName.empty()) VersionName = build.buildVersion, VersionCode = build.buildVersionCode;
  m_networkState = Phone::Current().IsConnected();
  std::lock_guard lock(m_mutex);
  m_adid.clear(), m_gaid.clear();
}

void Platform::Start() {
  const bool mayBeKnown = SdkManager::HasConsent();
  // Consent is captured by value when asking; without it, an answer is handled as if it were
  // empty.
  Phone::Current().RequestAdvertisingId(
      [=, this](const std::string& id) { GetGoogleAdIdCallback(mayBeKnown ? id : std::string()); });
  GoOnWithoutAnswer().Start();
}

// Nobody is signed in without an id.
engine::Task<> Platform::GoOnWithoutAnswer() {
  constexpr float kLongestWait = 3;  // seconds
  const auto isKnown = [this] { return !ADID().empty(); };
  // An answer that comes after this still replaces the player's own id and is passed to the login
  // again.
  if (!co_await engine::Until(isKnown, kLongestWait)) GetGoogleAdIdCallback({});
}

// ---------------------------------------------------------------- the network

void Platform::OnConnectivityChanged(bool isConnected) {
  // The exchange compares and sets in one step, so two threads with the same news cause one event.
  if (m_networkState.exchange(isConnected) == isConnected) return;
  core::ActionManager::QueueOnMainThread([isConnected] {
    if (User::Instance().IsInit) core::EventDispatcher::Notify(event::OnConnectivityChanged, isConnected);
  });
}

void Platform::RefreshNetworkState() { OnConnectivityChanged(Phone::Current().IsConnected()); }

// ---------------------------------------------------------------- ids

void Platform::GetGoogleAdIdCallback(const std::string& id) {
  if (!id.empty() && id != DEFAULT_ID) {
    std::lock_guard lock(m_mutex);
    m_adid = m_gaid = id;
  }
  core::ActionManager::QueueOnMainThread([this] {
    const std::string own = User::Instance().PseudoID();
    {
      // The block gives up the lock before ADID() takes it again: one thread can't lock a
      // std::mutex twice.
      std::lock_guard lock(m_mutex);
      if (m_adid.empty()) m_adid = own;
    }
    account::QNLoginManager::Instance().OnADIDRequested(ADID());
  });
}

std::string Platform::ADID() const {
  std::lock_guard lock(m_mutex);
  return m_adid;
}

std::string Platform::GAID() const {
  std::lock_guard lock(m_mutex);
  return m_gaid;
}

void Platform::ForgetAdvertisingId() {
  const std::string own = User::Instance().PseudoID();
  std::lock_guard lock(m_mutex);
  // Without an advertising id, m_adid is already the player's own or still waits for the callback.
  if (!m_gaid.empty()) m_adid = own;
  m_gaid.clear();
}

std::string Platform::PackageName() const { return config::GlobalConfig::Instance().BUNDLE_NAME; }

float Platform::ScreenRealHWRate() const { return float(ScreenRealHeight) / float(ScreenRealWidth); }

void Platform::OpenRateUrl() { Phone::Current().OpenPage("market://details?id=" + PackageName()); }

}  // namespace app
