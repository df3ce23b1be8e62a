// Films that a player asks for, and pages that nobody asked for.
#include "adverts/AdPosters.h"
#include "adverts/ADProxy.h"
#include "adverts/AdReports.h"
#include "adverts/PurchaseTestManager.h"
#include "adverts/UICtrlADState.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "level/replay/ReplayWriter.h"
#include "player/User.h"
#include "player/UserPrefs.h"

namespace adverts {

using player::User;
using player::UserPrefs;

// ---------------------------------------------------------------- films

bool ADProxy::GetRewardedSwitch() const {
  // Both must hold: CanInitAd without the start, and a top level that has reached the switch
  // level.
  return CanInitAd(false) && User::Instance().MaxLevel >= Poster_AdsIAP::Instance().GetRewardSwitchLevel();
}

// In purchase mode a film is fetched on PurchaseTestManager's word, or by hand until
// RewardVideoFirstCPM is 2. OnAdLoaded writes that 2 with the first film. ShowRewardVideo doesn't
// ask here.
bool ADProxy::IsRewardCanRequest(bool isAutoRequest) const {
  constexpr int kKnown = 2;  // what the player's first film earned
  if (!IsPurchaseMode(ADTypeEnum::RewardAD)) return GetRewardedSwitch();
  if (PurchaseTestManager::Instance().CheckRequestAd()) return true;
  return !isAutoRequest && User::Instance().RewardVideoFirstCPM != kKnown && GetRewardedSwitch();
}

void ADProxy::RequestRewardVideo() {
  if (m_sdkInitComplete && IsRewardCanRequest(false)) m_films.Request();
}

// A reward that came after its window had heard "no" is paid first, without a film. Otherwise the
// request is stored whole before the waiting window opens, because a ready film, or a window that
// can't open, uses it at once.
void ADProxy::ShowRewardVideo(const AdChance& chance, AdvertAnswer answer) {
  if (m_films.TakeOwedReward()) return answer(true);
  if (m_films.Current()) return;  // its window waits still; this one hears "no"
  const AdvertAnswer replaced = std::exchange(m_request.Answer, std::move(answer));
  m_request.Chance = chance;
  m_request.IsWaiting = true;
  AdReports::Instance().OnAsked(ADTypeEnum::RewardAD, chance.Name);
  OpenState();
  ShowWaiting();
  // IsWaiting is down if ShowWaiting sent a film or the window couldn't open; then nothing has to
  // be loaded.
  if (m_request.IsWaiting && m_sdkInitComplete) m_films.Request();
}

void ADProxy::OpenState() {
  // A window still open from an earlier request goes back to loading, instead of a second one
  // opening.
  if (std::exchange(m_isStateOpen, true)) {
    if (UICtrlADState::UICtrl()) UICtrlADState::UICtrl()->OnChangeState(AdLoadingState::Loading);
    return;
  }
  // After each wait: a film that was sent to the screen is given more time than one that has to be fetched.
  const auto isOverTime = [this] {
    // While a film is current, the limits in AdFormat::OnFixedUpdate decide. Otherwise the request
    // is given up, so that a film which loads later doesn't start by itself.
    if (m_films.Current()) return false;
    m_request.IsWaiting = false;
    return true;
  };
  if (!UICtrlADState::OpenUI({.IsOverTime = isOverTime, .OnGone = [this] { OnStateGone(); }}))
    return OnStateGone();
  AdReports::OnWaitingShown();
}

void ADProxy::CloseState() {
  // The flag falls before the window does: if destroying it calls OnStateGone, that returns at
  // once and doesn't answer "no" for a film that goes on.
  if (std::exchange(m_isStateOpen, false) && UICtrlADState::UICtrl())
    UICtrlADState::UICtrl()->DestroyImmediately();
}

// By itself, after it has said that there is no film; or with all windows.
void ADProxy::OnStateGone() {
  // With a film current the answer is left to OnFilmOver, which then finds no window and answers
  // straight away.
  if (!std::exchange(m_isStateOpen, false) || m_films.Current()) return;
  m_request.IsWaiting = false;
  m_request.Answer(false);
}

void ADProxy::ShowWaiting() {
  if (!m_request.IsWaiting || !m_sdkInitComplete || !m_films.IsReady()) return;
  m_request.IsWaiting = false;
  m_films.Show(m_request.Chance, AdvertAnswer([this](bool isRewarded) { OnFilmOver(isRewarded); }));
}

void ADProxy::OnFilmOver(bool isRewarded) {
  UICtrlADState* state = m_isStateOpen ? UICtrlADState::UICtrl() : nullptr;
  // OnAdDisplayed closes the window, so an open one tells the two cases apart. The answer follows
  // from OnStateGone, once the window has left.
  if (!isRewarded && state) return state->OnChangeState(AdLoadingState::NoAd);  // it never reached the screen
  CloseState();
  m_request.Answer(isRewarded);
}

// ---------------------------------------------------------------- pages

bool ADProxy::IsCanRequestInterstitialAd(bool isCheckShowTimes, bool isCheckSkipTimes) {
  const User& user = User::Instance();
  const Poster_AdsIAP& levels = Poster_AdsIAP::Instance();
  return user.MaxLevel >= levels.GetInterSwitchLevel() && !IsPurchaseMode(ADTypeEnum::InterstitialAD) &&
         (!isCheckShowTimes || user.InterstitialShowTimesPerDay < levels.GetInterDayMax()) &&
         (!isCheckSkipTimes || user.InterstitialSkipTimesPerDay >= levels.GetInterDaySkipTimes());
}

// AdTmpInterval counts the levels that began since the last page: -1 before the first one, and 0 until the next
// level begins, so that two windows of one level don't bring two pages.
bool ADProxy::IsArriveRequestInterstitialAdInterval() {
  const int levels = UserPrefs::Instance().AdTmpInterval;
  return levels < 0 || (levels > 0 && levels % Poster_AdsIAP::Instance().GetInterInterval() == 0);
}

void ADProxy::CheckRequestInterstitialAd() {
  if (!IsCanRequestInterstitialAd(true, false)) return;
  auto& levels = UserPrefs::Instance().AdTmpInterval;
  // Capped, so that a page which is due stays due: with an interval of 3, a page that wasn't ready
  // at 3 is tried again in the next level, where an uncapped 4 would put it off until 6.
  if (levels >= 0) levels = std::min(levels + 1, Poster_AdsIAP::Instance().GetInterInterval());
  TryRequestInterstitialAd();
}

void ADProxy::TryRequestInterstitialAd() {
  // The skipped chances are checked too, so nothing is loaded for a chance that
  // TryShowInterstitialAd would only skip.
  if (m_sdkInitComplete && IsCanRequestInterstitialAd(true, true) &&
      IsArriveRequestInterstitialAdInterval()) {
    m_pages.Request();
  }
}

void ADProxy::TryShowInterstitialAd(const std::string& chance, AdvertAnswer answer) {
  if (!m_sdkInitComplete || !IsCanRequestInterstitialAd(true, false) ||
      !IsArriveRequestInterstitialAdInterval()) {
    return;
  }
  User& user = User::Instance();
  // A skipped chance costs a whole interval, as a page would. With 2 to skip and an interval of 3,
  // the chance at -1 is skipped, so is the one three levels later, and a page can come three
  // levels after that.
  if (user.InterstitialSkipTimesPerDay < Poster_AdsIAP::Instance().GetInterDaySkipTimes()) {
    user.InterstitialSkipTimesPerDay += 1;
    UserPrefs::Instance().AdTmpInterval = 0;
    return;
  }
  AdReports::Instance().OnAsked(ADTypeEnum::InterstitialAD, chance);
  // AdTmpInterval isn't touched here, so the page stays due for the next chance.
  if (!m_pages.IsReady() || m_pages.Current()) return;
  UserPrefs::Instance().AdTmpInterval = 0;
  app::AudiosManager::Instance().StopSound();
  m_pages.Show({chance}, std::move(answer));
  if (m_pages.Current()) AdReports::Instance().OnPageStarted(*m_pages.Current());
}

// ---------------------------------------------------------------- told by the networks

void ADProxy::OnAdLoaded(ADTypeEnum type, const MediationAdInfo& ad) {
  // This goes first, since ShowWaiting finds a film only when its unit is marked as loaded.
  Of(type).OnLoaded(ad);
  if (type != ADTypeEnum::RewardAD) return;
  if (m_isStateOpen) AdReports::OnWaitedForLoaded();
  User& user = User::Instance();
  // Taken once, from the first film loaded, watched or not: a revenue of 0.012 is kept as 12.
  if (user.RewardVideoFirstCPM == 0) {
    user.FirstCpm = float(ad.Revenue * 1000);
    user.RewardVideoFirstCPM = 2;
    analytics::ReportToTests("first_cpm", user.FirstCpm);
  }
  ShowWaiting();
}

void ADProxy::OnAdLoadFailed(ADTypeEnum type, const std::string& unit, const MediationErrorInfo&) {
  Of(type).OnLoadFailed(unit);
}

void ADProxy::OnAdDisplayed(ADTypeEnum type, const MediationAdInfo& ad) {
  // Null for an advert that is unknown or was counted before. Counting here, and not when the page
  // is sent, keeps pages that failed to open out of the day's number.
  const AdFormat::Showing* showing = Of(type).OnDisplayed(ad);
  if (!showing) return;
  const bool isPage = type == ADTypeEnum::InterstitialAD;
  if (isPage) User::Instance().InterstitialShowTimesPerDay += 1;
  level::ReplayWriter::Instance().CountADShow(isPage ? "ReplayCountInterstitialAD" : showing->Chance.Name);
  // A film that ran out of time may still appear late. It isn't current then, and must leave the
  // window of a newer request open.
  if (showing == m_films.Current()) CloseState();
  AdReports::Instance().OnDisplayed(type, *showing);
}

void ADProxy::OnAdDisplayFailed(ADTypeEnum type, const MediationAdInfo& ad, const MediationErrorInfo&) {
  Of(type).OnDisplayFailed(ad);
}

void ADProxy::OnAdClicked(ADTypeEnum type, const MediationAdInfo& ad) {
  if (const AdFormat::Showing* showing = Of(type).Find(ad)) AdReports::Instance().OnClicked(type, *showing);
}

void ADProxy::OnAdReceivedReward(ADTypeEnum type, const MediationAdInfo& ad) {
  if (const AdFormat::Showing* film = Of(type).OnReceivedReward(ad))
    AdReports::Instance().OnReceivedReward(*film);
}

void ADProxy::OnAdHidden(ADTypeEnum type, const MediationAdInfo& ad) {
  const AdFormat::Showing* showing = Of(type).OnHidden(ad);
  if (!showing) return;
  if (showing->IsRewarded) AdReports::Instance().OnWatched(*showing);
  const bool goesOn = type == ADTypeEnum::RewardAD ? IsRewardCanRequest(false) : !IsPurchaseMode(type);
  if (goesOn) Of(type).Request(true);
}

void ADProxy::OnAdRevenuePaid(ADTypeEnum type, const MediationAdInfo& ad) {
  // The money is reported even when no showing is found for it, with an empty winner.
  const AdFormat::Showing* showing = Of(type).Find(ad);
  AdReports::Instance().OnRevenuePaid(type, ad, showing ? showing->Winner : "");
}

}  // namespace adverts
