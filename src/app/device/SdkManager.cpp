/*
 * Starts the outside services and keeps a state for each, which GetAllSdkStates puts into one
 * text. Init hands over the player's ids first, then notes on the User whether the country asks
 * for consent, and then starts the services one after another. Consent is worked out at each call
 * from the country and the stored answer, so Platform and the player's data have to be ready.
 */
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

bool IsEuropeanCountry() {
  return std::ranges::count(kConsentCountries, Platform::Instance().CurrentCountry) > 0;
}

}  // namespace

void SdkManager::Init() {
  OnInitIdsSDK();
  player::User::Instance().IsEuropeanCountry = IsEuropeanCountry();
  core::Call<&account::OrvixGameCenter::Init>();
  core::Call<&analytics::FBController::CheckAndFixDependencies>();
  core::Call<&experiments::NewSdkInitializer::Init>();
  core::Call<&analytics::AppsFlyerBridge::Init>();
}

// Earlier versions noted a yes for everybody who wasn't asked: he may have moved since.
bool SdkManager::HasConsent() {
  // Outside those countries silence counts as a yes. Inside, a stored 1 needs the key beside it,
  // which tells a real answer from an old default.
  if (!IsEuropeanCountry()) return !HasRefused();
  return player::UserPrefs::Instance().GdprStatus == 1 && player::UserPrefs::HasKey("IS_REPORT_CMP_PURPOSE");
}
bool SdkManager::HasRefused() { return player::UserPrefs::Instance().GdprStatus == 0; }

void SdkManager::OnInitIdsSDK() {
  // The id is set before Init runs, within the same chain.
  IDs::Instance().SetCUID(player::User::Instance().CUID).Init();
  UpdateSdkState(SdkType::IDSPackage, SdkInitState::InitSuccess);
}

void SdkManager::UpdateSdkState(SdkType sdkType, SdkInitState state, const std::string& failReason) {
  // Replaces state and reason together, so an old reason doesn't outlive its failure. The array
  // has a place for each of the 8 types; for a type beyond them, at() throws.
  sdkStates.at(size_t(sdkType)) = {state, failReason};
}

std::string SdkManager::GetAllSdkStates() const {
  std::string text;
  for (size_t i = 0; i < sdkStates.size(); ++i) {
    // A reason appears only beside InitFailed, as in "Firebase:InitFailed(FailReason:timeout); ".
    const auto& [state, reason] = sdkStates[i];
    text += core::NameOf(SdkType(i)) + ":" + core::NameOf(state);
    if (state == SdkInitState::InitFailed && !reason.empty()) text += "(FailReason:" + reason + ")";
    text += "; ";
  }
  return text;
}

}  // namespace app
