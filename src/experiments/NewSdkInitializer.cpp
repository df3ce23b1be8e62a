/*
 * Starts the experiments' SDK, gives it the player's ids and consent, and marks the sessions. Init
 * leads to OnSuccess or OnFail, and both settle the start; after a success the ids arrive through
 * callbacks that are passed on to the main thread. There the user's properties are asked for anew,
 * since the SDK may have been closed in the meantime. The loading of the tables and the start may
 * end in either order, so each of the two tells the posters. OnQuit sets the flags back, and Init
 * can begin again.
 */
#include "experiments/NewSdkInitializer.h"

#include "analytics/Report.h"
#include "app/device/IDs.h"
#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "config/posters/PosterBase.h"
#include "core/ActionManager.h"
#include "core/Call.h"
#include "core/utils/UniqueId.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/loop/Time.h"
#include "experiments/MistrelDataMigration.h"
#include "experiments/VXEventMgr.h"
#include "experiments/VxSDK.h"
#include "player/User.h"
#include "player/UserPrefs.h"

namespace experiments::NewSdkInitializer {

using app::SdkInitState;
using app::SdkManager;
using app::SdkType;
using player::UserPrefs;

namespace {

// Begun but not settled means that a start is under way. Settled alone doesn't mean success: a
// failed start sets it, too.
bool s_hasBegun = false, s_isSettled = false, s_areTablesLoaded = false;
double s_sessionStart = 0;

void StartSession() {
  const auto session = VxSDK::Instance().SessionController();
  // Before the SDK is up there is no controller and no session begins; OnSuccess then starts the
  // first one.
  if (!session) return;
  s_sessionStart = engine::Time::Real();
  session->EnterForeground();
  session->StartSession();
}

void EndSession() {
  const auto session = VxSDK::Instance().SessionController();
  // The length goes out in thousandths of the clock's unit: 12.5 becomes 12500.
  if (session) session->EndSession(int64_t((engine::Time::Real() - s_sessionStart) * 1000));
}

// A phone that has no id for this install gets one here.
void SetAppInstallId(std::string id) {
  auto user = VxSDK::Instance().UserProperty();
  if (!user) return;
  // The id found comes first, then the device's install id, and a new one only if both are empty.
  if (id.empty()) id = app::IDs::Instance().GetDeviceInstallId();
  user->SetAppInstallId(id.empty() ? core::NewUniqueId() : id).Apply();
}

void FindAdvertisingId() {
  app::IDs::Instance().GetGAIDAsync([](const app::FoundId& found) {
    core::ActionManager::QueueOnMainThread([id = found.id] {
      auto user = VxSDK::Instance().UserProperty();
      // Consent is asked again here, as the player may have withdrawn it while the id was being
      // looked up.
      if (user && SdkManager::HasConsent()) user->SetGaid(id).Apply();
    });
  });
}

void FindIds() {
  const app::IDs& ids = app::IDs::Instance();
  ids.GetAppInstallIDAsync([](const app::FoundId& found) {
    core::ActionManager::QueueOnMainThread([id = found.id] { SetAppInstallId(id); });
  });
  ids.GetCUIDAsync([](const app::CustomerId& found) {
    core::ActionManager::QueueOnMainThread([id = found.id] {
      if (auto user = VxSDK::Instance().UserProperty(); user && !id.empty())
        user->SetCustomerUserId(id).Apply();
    });
  });
  VxSDK::Instance().UserProperty()->SetDeviceInstallId(ids.GetDeviceInstallId()).Apply();
  OnADIDRequested(ids.GetAppsFlyerId().id);
}

void TellAll() {
  core::Call<&VXEventMgr::MistrelInitSuccess>();
  core::Call<&config::PosterBaseManager::MistrelInitSuccess>();
}

void OnSuccess() {
  OnConsentAnswered();
  FindIds();
  player::User& user = player::User::Instance();
  // An id stored earlier is kept; only an empty one is filled.
  if (user.VX_Device_ID->empty()) user.VX_Device_ID = VxSDK::Instance().DeviceId();
  SdkManager::Instance().UpdateSdkState(SdkType::Mistrel, SdkInitState::InitSuccess);
  StartSession();
  // Set before TellAll, so that IsSettled is already true for those who are told.
  s_isSettled = true;
  if (s_areTablesLoaded) TellAll();
}

void OnFail(const VxInitError& error) {
  engine::LogError("experiments don't start, the shipped values hold: " + error.ToString());
  SdkManager::Instance().UpdateSdkState(SdkType::Mistrel, SdkInitState::InitFailed, error.ToString());
  s_isSettled = true;
}

}  // namespace

void Init() {
  // Returns when the SDK runs or a start is under way; after a failed start it goes on and tries
  // again.
  if (VxSDK::Instance().IsInit() || (s_hasBegun && !s_isSettled)) return;
  s_hasBegun = true, s_isSettled = false;
  const app::Platform& platform = app::Platform::Instance();
  const std::string name = UserPrefs::Instance().AppPreviousVersion,
                    code = UserPrefs::Instance().AppPreviousVersionCode;
  // At a first start both stored values are empty, which is no upgrade. From "1.2" with code "40"
  // to "1.2" with code "41" is one, as either difference is enough.
  const bool isUpgradeUser =
      !name.empty() && !code.empty() && (name != platform.VersionName || code != platform.VersionCode);
  // Must be done before Initialize, or the SDK could read the settings of today before the old
  // ones are in them.
  MistrelDataMigration::MigrateIfNeeded();
  SdkManager::Instance().UpdateSdkState(SdkType::Mistrel, SdkInitState::Initializing);
  VxSDK::Instance().Initialize(
      {.IsUpgradeUser = isUpgradeUser,
       .LocalConfig = std::string(engine::Content::Find("settings/localData").value_or("")),
       .KeyPicture = std::string(engine::Content::Find("settings/localKey").value_or("")),
       .OnSuccess = OnSuccess,
       .OnFail = OnFail});
}

bool IsSettled() { return s_isSettled; }

void OnTablesLoaded() {
  s_areTablesLoaded = true;
  TellAll();
}

// Each return to the game is another session.
void OnPause(bool isPause) {
  if (!isPause) {
    // Starts again only after a failure, since Init returns at once when the SDK runs.
    if (s_isSettled) Init();
    return StartSession();
  }
  if (const auto session = VxSDK::Instance().SessionController()) session->EnterBackground();
  EndSession();
}

void OnConsentAnswered() {
  auto user = VxSDK::Instance().UserProperty();
  // As long as the player has neither agreed nor refused, nothing is told; silence mustn't be
  // taken for a refusal.
  if (!user || (!SdkManager::HasConsent() && !SdkManager::HasRefused())) return;
  user->SetIsGdprConsentGranted(SdkManager::HasConsent()).Apply();
  if (SdkManager::HasConsent()) FindAdvertisingId();
}

void TellLevel() { analytics::ReportToTests("game_level", player::User::Instance().MaxLevel); }

void OnADIDRequested(const std::string& afid) {
  if (auto user = VxSDK::Instance().UserProperty(); user && !afid.empty()) user->SetAfId(afid).Apply();
}

void OnQuit() {
  // Needs the controller, so it comes before Close.
  EndSession();
  VxSDK::Instance().Close();
  s_hasBegun = s_isSettled = s_areTablesLoaded = false;
}

}  // namespace experiments::NewSdkInitializer
