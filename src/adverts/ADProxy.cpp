/*
 * Decides whether the player gets adverts, starts the networks, and keeps two formats supplied:
 * m_films (rewarded) and m_pages (interstitial). StartUp, or CheckDelayInit later, leads to Init,
 * whose callback goes by AdConsent to OnMaxSdkInited and OnStart. Separately,
 * PurchaseTestDataLoaded takes over the remote settings. Either path may finish first, so both
 * call InitDataRequestAdOnStart, which sends the first requests once. OnFixedUpdate then drives
 * both formats.
 */
#include "adverts/ADProxy.h"

#include <algorithm>

#include "adverts/AdConsent.h"
#include "adverts/AdPosters.h"
#include "adverts/AdReports.h"
#include "adverts/DeviceInfoTable.h"
#include "adverts/PurchaseTestManager.h"
#include "adverts/recorder/AdHelper.h"
#include "app/device/Platform.h"
#include "app/device/QualitySettingManager.h"
#include "app/device/SdkManager.h"
#include "config/RemoteConfig.h"
#include "core/Call.h"
#include "core/utils/Screen.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "player/UserPrefs.h"
#include "records/RemoteConfig.pb.h"

namespace adverts {

using app::Platform;
using app::SdkManager;
using core::EventDispatcher;
using db::EnumUserRequestAdState;
using engine::On;
using player::DeviceInfoAdWay;
using player::User;

namespace {

// At the last start that waited for them: somebody blocks adverts, and the next starts don't wait.
player::UserPrefs::Number s_haveNotCome("s_AdNetworksHaveNotCome");

// Picks the column of the corridor's bounds. Whatever isn't T2, T3 or T4 counts as the first, also
// an empty level before the remote settings have come.
size_t CountryIndex() {
  const std::string& level = ADProxy::Instance().CountryLevel();
  return level == "T4" ? 3 : level == "T3" ? 2 : level == "T2" ? 1 : 0;
}

AdQualityType TierOfPlayer() {
  const EnumUserRequestAdState state = ADProxy::Instance().CurrentUserRequestAdState;
  const auto& remote = Remote();
  // Either switch is enough for the black tier. With both off, a player in state Malice gets the
  // normal one, since the low tier is for Inferior alone.
  if (state == EnumUserRequestAdState::Malice &&
      (remote.ivtserverblackenable() || remote.ivtclientswitch())) {
    return AdQualityType::enBlack;
  }
  const bool isLow = state == EnumUserRequestAdState::Inferior && remote.ivtserverlowqualityenable();
  return isLow ? AdQualityType::enLq : AdQualityType::enNormal;
}

// Turns a member of User into a plain function that returns a reference to it. The settings can
// hold its address, and the player is looked up at each call instead of being bound when they are
// built.
template <auto Kept>
auto& OfPlayer() {
  return User::Instance().*Kept;
}

AdFormatSettings FilmSettings() {
  // This runs inside the constructor of ADProxy, while several functions below ask for
  // ADProxy::Instance(): they may be called only after it is done. The order of Units matters too,
  // because Init picks them by position and expects five.
  return {
      .Type = ADTypeEnum::RewardAD,
      .Placement = "Reward",
      .Units = {"5b1f0c9e7a3d4268", "9c04e7d1b85f2a36", "27d8a6f3c1e09b54", "e3916b0d5fa8c427",
                "08c5f2e94b7d631a"},
      .Corridor = {.Earnings = &OfPlayer<&User::AdBidCorridorRewardedEcpmList>,
                   .First = &OfPlayer<&User::AdBidCorridorRewardedFirst>,
                   .FailTimes = &OfPlayer<&User::AdBidCorridorRewardedFailTimes>,
                   .IsOn = [] { return Poster_AdsBidCorridor::Instance().GetRewardSwitch(); },
                   .Bounds = [] { return Poster_AdsBidCorridor::Instance().Reward.Bounds(CountryIndex()); }},
      .Tier = &TierOfPlayer,
      .CanRetry = [] { return ADProxy::Instance().IsRewardCanRequest(false); },
      .CanAutoRequest = [] { return ADProxy::Instance().IsRewardCanRequest(true); },
      .BeforeLoad = [] { AdReports::Instance().SetInmobiPPS(ADTypeEnum::RewardAD); },
      .OnTooSoon = [] { AdReports::Instance().ReportTooSoon(); },
      .ExpiredMinutes = [] { return Remote().rewardexpiredtime(); },
      .AutoRequestSeconds = [] { return Remote().rewardautorequesttimeinterval(); },
      .SecondsAfterFailure = [] { return Remote().rewardrequesttimeinterval(); }};
}

AdFormatSettings PageSettings() {
  // Unlike films, a retry here asks only for the purchase mode, while an automatic request must
  // pass IsCanRequestInterstitialAd. After a failure there is no pause.
  return {
      .Type = ADTypeEnum::InterstitialAD,
      .Placement = "Gap",
      .Units = {"d47a10e6c95b3f82", "6f2e8b5d03c7a914", "b08d4c6a7e1f9523", "31f7a9c2e60d845b",
                "ca5e60b8912d7f43"},
      .Corridor = {.Earnings = &OfPlayer<&User::AdBidCorridorInterstitialEcpmList>,
                   .First = &OfPlayer<&User::AdBidCorridorInterstitialFirst>,
                   .FailTimes = &OfPlayer<&User::AdBidCorridorInterstitialFailTimes>,
                   .IsOn = [] { return Poster_AdsBidCorridor::Instance().GetInterSwitch(); },
                   .Bounds = [] { return Poster_AdsBidCorridor::Instance().Inter.Bounds(CountryIndex()); }},
      .Tier = &TierOfPlayer,
      .CanRetry = [] { return !ADProxy::IsPurchaseMode(ADTypeEnum::InterstitialAD); },
      .CanAutoRequest = [] { return ADProxy::IsCanRequestInterstitialAd(true, true); },
      .BeforeLoad = [] { AdReports::Instance().SetInmobiPPS(ADTypeEnum::InterstitialAD); },
      .ExpiredMinutes = [] { return Remote().interstitialexpiredtime(); },
      .AutoRequestSeconds = [] { return Remote().interstitialautorequesttimeinterval(); },
      .SecondsAfterFailure = [] { return 0; }};
}

}  // namespace

const Game::Proto::ConfRemoteConfigData& Remote() { return config::RemoteConfig::Instance().OrNothing(); }

ADProxy::ADProxy() : m_films(FilmSettings()), m_pages(PageSettings()) {
  AdMediation::Listen(*this);
  EventDispatcher::AddListener(event::OnPurchaseTestLoadFinish, On<&ADProxy::PurchaseTestDataLoaded>(this));
  EventDispatcher::AddListener(player::event::OnAppTimeUpdateSuccess, On<&ADProxy::OnAppTimeKnown>(this));
  PurchaseTestManager::Instance();  // both hear what is announced before anybody asks for them
  AdReports::Instance();
}

// ---------------------------------------------------------------- for whom there are adverts

bool ADProxy::CanInitAd(bool startInit) const {
  const User& user = User::Instance();
  if (user.GetDeviceInfoAdWay() == DeviceInfoAdWay::NoAd) return false;
  if (user.IsPurchaseMode() && !PurchaseTestManager::IsActuallyPurchase()) return false;
  const int openDay = user.UserStrategyAdPurchaseOpenDay;
  // With an open day of 3 the start is refused, and a later check passes only while Day_n is 2.
  // Below 1 there is no such limit.
  if (!startInit) return openDay < 1 || user.Day_n == openDay - 1;
  // Looked at only at the start: a device turned away here for its quality can still come in by
  // CheckDelayInit, which asks with startInit false.
  const app::QualitySettingManager& quality = app::QualitySettingManager::Instance();
  if (quality.IsLoadingLow() || (quality.IsLoadingMiddle() && user.MidSdkSwitch)) return false;
  return openDay < 1;
}

bool ADProxy::IsAdESSegment() {
  const int segment = User::Instance().UserSegment;
  return segment >= Remote().es_segment_range_minvalue() && segment <= Remote().es_segment_range_maxvalue();
}

bool ADProxy::IsPurchaseMode(ADTypeEnum type) {
  switch (type) {
    case ADTypeEnum::RewardAD:
      return PurchaseTestManager::GetPurchaseModeRewardSwitch();
    case ADTypeEnum::InterstitialAD:
      return PurchaseTestManager::GetPurchaseModeInterSwitch();
    default:
      return PurchaseTestManager::GetPurchaseModeBannerSwitch();
  }
}

bool ADProxy::IsSwitchAdDefaultId() {
  // For these Init leaves out the second and third unit of each format.
  return app::QualitySettingManager::Instance().QualityLevel == app::EQualityLevel::SuperLow ||
         User::Instance().GetDeviceInfoAdWay() == DeviceInfoAdWay::NewLogic;
}

// ---------------------------------------------------------------- the start

engine::Task<> ADProxy::StartUp() {
  constexpr float kLongestWait = 5;  // seconds, for the networks and their page, which may never come
  // Must come first: CanInitAd and IsSwitchAdDefaultId read it.
  User::Instance().SetDeviceInfoAdWay(AdWayOfDevice());
  AdReports::Instance().CheckAdTotalRevenue();
  const bool asks = AdConsent::MustAsk();
  // Who must be asked for consent gets the networks even if CanInitAd refuses, since they bring
  // the page. OnStart checks again before adverts are requested.
  if (asks || CanInitAd(true)) Init(asks);
  // Waiting is only for a start that asks, with a connection, and when the networks came the last
  // time.
  if (!asks || s_haveNotCome || !app::Platform::Instance().NetworkState()) co_return;
  const auto hasStarted = [this] { return m_tempSdkInitComplete; };
  const auto isAnswered = [] { return !AdMediation::Current().IsAskingForConsent(); };
  const bool isHere = co_await engine::Until(hasStarted, kLongestWait);
  // Networks that are late while their consent page is open don't count as missing. The wait for
  // the answer after this has no limit.
  s_haveNotCome = !isHere && isAnswered();
  co_await engine::Until(isAnswered);
}

void ADProxy::Init(bool asks) {
  // StartUp and InitLater can both get here, and only the first call does anything.
  if (std::exchange(m_isInit, true)) return;
  AdMediation& networks = AdMediation::Current();
  networks.SetHasUserConsent(SdkManager::HasConsent());
  networks.SetExtraParameter("disable_all_logs", "true");
  networks.SetExtraParameter("consent_flow_enabled", asks ? "True" : "False");
  std::vector<std::string> units;
  const auto add = [&](const AdFormat& format, size_t from, size_t to) {
    units.insert(units.end(), format.Settings.Units.begin() + ptrdiff_t(from),
                 format.Settings.Units.begin() + ptrdiff_t(to));
  };
  constexpr size_t kCorridor = 1, kOthers = 3, kEnd = 5;
  // Positions 1 and 2 of both formats go first, then 0, 3 and 4 of each: ten units in all, or six
  // where the default ids are used.
  if (!IsSwitchAdDefaultId()) add(m_films, kCorridor, kOthers), add(m_pages, kCorridor, kOthers);
  for (const AdFormat* format : {&m_films, &m_pages}) add(*format, 0, kCorridor), add(*format, kOthers, kEnd);
  SdkManager::Instance().UpdateSdkState(app::SdkType::MaxAd, app::SdkInitState::Initializing);
  networks.Initialize(units, [this] {
    // Should the networks call back more than once, only the first time leads on.
    if (!std::exchange(m_hasStarted, true)) AdConsent::AskAgain([this] { OnMaxSdkInited(); });
  });
  AdReports::Instance().TrackMaxAppOpen();
}

void ADProxy::OnMaxSdkInited() {
  m_tempSdkInitComplete = true;
  // They came after all, perhaps after the wait had ended, so the next start may wait again.
  s_haveNotCome = 0;
  SdkManager::Instance().UpdateSdkState(app::SdkType::MaxAd, app::SdkInitState::InitSuccess);
  AdConsent::KeepAnswer();
  constexpr int kSocialNetwork = 89;  // among those who provide adverts
  // Without a known answer the network's setting is left alone; a yes switches limited data use
  // off, a no switches it on.
  if (const auto mayUse = AdMediation::Current().AdditionalConsent(kSocialNetwork)) {
    AdMediation::Current().SetLimitedDataUse(!*mayUse);
  }
  OnStart();
}

void ADProxy::OnStart() {
  // A refusal leaves m_sdkInitComplete unset, so a later call can still succeed.
  if (m_sdkInitComplete || !CanInitAd(false)) return;
  m_sdkInitComplete = true;
  core::Call<&recorder::AdHelper::Init>();
  InitDataRequestAdOnStart().Start();
}

void ADProxy::CheckDelayInit() {
  if (!m_isInit && !m_isDelayInit && CanInitAd(false)) InitLater().Start();
}

engine::Task<> ADProxy::InitLater() {
  // Raised before the wait, so that further checks during these five seconds start no second task.
  m_isDelayInit = true;
  co_await engine::Seconds(5);
  Init(false);
}

// The first adverts, one kind after the other.
engine::Task<> ADProxy::InitDataRequestAdOnStart() {
  // The order of the two conditions matters: a call that comes too early stops at the first and
  // leaves the mark unset, so the later path can still send the requests.
  if (!IsSdkAndRemoteConfigInitComplete() || std::exchange(m_haveRequestAdOnStart, true)) co_return;
  RequestRewardVideo();
  co_await engine::Seconds(1);
  const bool isFarEnough = User::Instance().MaxLevel >= Remote().interstitialpreloadstartlevel();
  if (isFarEnough && IsCanRequestInterstitialAd(true, true)) m_pages.Request();
}

void ADProxy::PurchaseTestDataLoaded() {
  const auto& remote = Remote();
  const std::string& country = Platform::Instance().CurrentCountry;
  // If a country stands under several levels, the last one in allcountrylevellist wins. If it
  // stands under none, the level stays as it was.
  for (const std::string& level : remote.allcountrylevellist()) {
    for (const auto& entry : remote.countrylevellist()) {
      if (entry.key() == level && std::ranges::count(entry.value(), country)) m_currentCountryLevel = level;
    }
  }
  const User& user = User::Instance();
  CurrentUserRequestAdState = user.ServerUserRequestAdState;
  const core::DateTime forbiddenUntil = user.IvtForbidEndTimeOfMalice;
  // A ban kept with the player outweighs the server's state until its end, but only while the
  // client switch is on.
  if (remote.ivtclientswitch() && forbiddenUntil >= core::DateTime::Now()) {
    CurrentUserRequestAdState = EnumUserRequestAdState::Malice;
  }
  // Needs the level found above: automatic requests take both the switch and a listed country
  // level.
  m_films.IsAutoRequestOn = remote.rewardautorequestswitch() &&
                            std::ranges::count(remote.rewardedadopencountryarr(), m_currentCountryLevel);
  m_pages.IsAutoRequestOn = remote.interstitialautorequestswitch() &&
                            std::ranges::count(remote.interstitialopencountryarr(), m_currentCountryLevel);
  m_remoteconfigInitComplete = true;
  InitDataRequestAdOnStart().Start();
}

void ADProxy::OnFixedUpdate() {
  if (!IsSdkAndRemoteConfigInitComplete()) return;
  for (AdFormat* format : {&m_films, &m_pages}) {
    // Read at each update, so a changed switch works without a restart.
    format->IsNewLoading = Poster_AdsLoadNew::GetSwitch();
    format->OnFixedUpdate(core::Utils::GetFixedUnscaledDeltaTime());
  }
}

}  // namespace adverts
