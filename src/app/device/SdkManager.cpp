#include "app/device/SdkManager.h"

#include <algorithm>
#include <string_view>

#include "account/gamecenter/OrvixGameCenter.h"
#include "analytics/campaign/AppsFlyerBridge.h"
#include "analytics/FBController.h"
#include "app/device/IDs.h"
#include "app/device/Platform.h"
#include "core/Call.h"
#include "experiments/NewSdkInitializer.h"
#include "player/User.h"
#include "player/UserPrefs.h"

namespace app {
namespace {

// The European Union, and those that keep its rules.
constexpr std::string_view kConsentCountries[] = {
    "AT", "BE", "BG", "HR", "CY", "CZ", "DK", "EE", "FI", "FR", "DE", "GR", "HU", "IS", "IE", "IT",
    "LV", "LI", "LT", "LU", "MT", "NL", "NO", "PL", "PT", "RO", "SK", "SI", "ES", "SE", "GB"};

}  // namespace

void SdkManager::Init() {
  OnInitIdsSDK();
  const std::string& country = Platform::Instance().CurrentCountry;
  const bool mustAsk = std::find(std::begin(kConsentCountries), std::end(kConsentCountries), country) !=
                       std::end(kConsentCountries);
  if (mustAsk) {
    player::User::Instance().IsEuropeanCountry = true;
  } else if (player::UserPrefs::Instance().GdprStatus !=
             0) {  // who has refused has refused wherever he travels
    player::UserPrefs::Instance().GdprStatus = 1;
  }
  core::Call<&account::OrvixGameCenter::Init>();
  core::Call<&analytics::FBController::CheckAndFixDependencies>();
  core::Call<&experiments::NewSdkInitializer::Init>();
  core::Call<&analytics::AppsFlyerBridge::Init>();
}

bool SdkManager::HasConsent() { return player::UserPrefs::Instance().GdprStatus == 1; }
bool SdkManager::HasRefused() { return player::UserPrefs::Instance().GdprStatus == 0; }

void SdkManager::OnInitIdsSDK() {
  IDs::Instance().SetCUID(player::User::Instance().CUID).Init();
  UpdateSdkState(SdkType::IDSPackage, SdkInitState::InitSuccess);
}

void SdkManager::UpdateSdkState(SdkType sdkType, SdkInitState state, const std::string& failReason) {
  sdkStates.at(size_t(sdkType)) = {state, failReason};
}

std::string SdkManager::GetAllSdkStates() const {
  std::string text;
  for (size_t i = 0; i < sdkStates.size(); ++i) {
    const auto& [state, reason] = sdkStates[i];
    text += core::NameOf(SdkType(i)) + ":" + core::NameOf(state);
    if (state == SdkInitState::InitFailed && !reason.empty()) text += "(FailReason:" + reason + ")";
    text += "; ";
  }
  return text;
}

}  // namespace app
