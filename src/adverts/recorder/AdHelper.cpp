/*
 * Turns what happens to adverts, and the player's leaving and coming back, into records for the
 * server. Calls arrive from AdMediation through the listener's methods, or from others through the
 * Report methods, where both paths meet. m_ads keeps what is known of an advert, EventFactory
 * makes the record from it, and Send lets it go without waiting. Init must come first: it asks for
 * the ids, starts the sending and sets the session's clock.
 */
#include "adverts/recorder/AdHelper.h"

#include "adverts/recorder/AdEventUtils.h"
#include "adverts/recorder/DeviceUtils.h"
#include "adverts/recorder/RiskManager.h"
#include "app/AppEvents.h"
#include "app/device/SdkManager.h"

namespace adverts::recorder {

using core::EventDispatcher;
using engine::On;

namespace {

AdFormat FormatOf(ADTypeEnum type) {
  switch (type) {
    case ADTypeEnum::RewardAD:
      return AdFormat::rewardedvideo;
    case ADTypeEnum::InterstitialAD:
      return AdFormat::interstitial;
    default:
      return AdFormat::banner;
  }
}

void Send(GEvent event) { AdEventUtils::UploadEvent(std::move(event)).Start(); }

}  // namespace

void AdHelper::Init() {
  DeviceUtils::Instance().PrepareFieldsAsync();
  AdEventUtils::Instance().Init();
  // A second Init asks for the ids and starts the sending anew, but stops here: listeners added
  // twice would double the records.
  if (std::exchange(m_hasInit, true)) return;
  RiskManager::Instance().Init();
  // In manual mode the host calls the Report methods itself; listening as well would record things
  // twice.
  if (!EventFactory::Config.IsManualMode) AdMediation::Listen(*this);
  // The first session starts here and not in OnSessionStart, which waits for a return to the game.
  m_sessionStartedTime = Now();
  EventDispatcher::AddListener(app::event::OnApplicationOutGame, On<&AdHelper::OnSessionEnd>(this));
  EventDispatcher::AddListener(app::event::OnApplicationQuit, On<&AdHelper::OnSessionEnd>(this));
  EventDispatcher::AddListener(app::event::OnApplicationBackToGame, On<&AdHelper::OnSessionStart>(this));
  Send(EventFactory::Build(EventName::device_event, Now()));
  app::SdkManager::Instance().UpdateSdkState(app::SdkType::AdEvent, app::SdkInitState::InitSuccess);
}

// ---------------------------------------------------------------- adverts

void AdHelper::ReportAdLoaded(AdFormat format, const MediationAdInfo& info) {
  // One reading of the clock serves both the tracked advert and the record, so their times agree.
  const int64_t now = Now();
  Send(EventFactory::BuildRequestEvent(*m_ads.AddAd(info, format, now), now));
}
void AdHelper::ReportAdLoadedFailed(AdFormat format, const std::string& unit,
                                    const MediationErrorInfo& error) {
  Send(EventFactory::BuildRequestFailedEvent(unit, format, error, Now()));
}
void AdHelper::ReportAdDisplayed(AdFormat format, const MediationAdInfo& info) {
  const int64_t now = Now();
  Send(EventFactory::BuildAdEvent(EventName::ad_impression, *m_ads.SetAdDisplayed(info, format, now), now));
}
void AdHelper::ReportAdClicked(AdFormat format, const MediationAdInfo& info) {
  const int64_t now = Now();
  // Comes before the record is built, since that takes the player's level from RiskManager as it
  // stands at that moment.
  RiskManager::Instance().RecordClick(info, now);
  Send(EventFactory::BuildAdEvent(EventName::ad_click, *m_ads.SetAdClicked(info, format, now), now));
}
void AdHelper::ReportAdRewarded(AdFormat format, const MediationAdInfo& info) {
  const int64_t now = Now();
  Send(EventFactory::BuildAdEvent(EventName::ad_reward, *m_ads.SetAdRewarded(info, format, now), now));
}
void AdHelper::ReportAdClose(AdFormat format, const MediationAdInfo& info) { m_ads.RemoveAd(info, format); }

void AdHelper::LogAdChance(const Chance& chance, const std::string& placement, const std::string& unit,
                           AdFormat format) {
  Send(EventFactory::BuildAdChance(chance, placement, unit, format, Now()));
}
void AdHelper::LogSlotEvent(int slotId, float value) {
  Send(EventFactory::BuildSlotEvent(slotId, value, Now()));
}

void AdHelper::OnAdLoaded(ADTypeEnum type, const MediationAdInfo& info) {
  ReportAdLoaded(FormatOf(type), info);
}
void AdHelper::OnAdLoadFailed(ADTypeEnum type, const std::string& unit, const MediationErrorInfo& error) {
  ReportAdLoadedFailed(FormatOf(type), unit, error);
}
void AdHelper::OnAdDisplayed(ADTypeEnum type, const MediationAdInfo& info) {
  // Banners are left to OnAdRevenuePaid; reported here as well, they would be counted twice.
  if (type != ADTypeEnum::BannerAD) ReportAdDisplayed(FormatOf(type), info);
}
void AdHelper::OnAdClicked(ADTypeEnum type, const MediationAdInfo& info) {
  ReportAdClicked(FormatOf(type), info);
}
void AdHelper::OnAdReceivedReward(ADTypeEnum type, const MediationAdInfo& info) {
  if (type == ADTypeEnum::RewardAD) ReportAdRewarded(FormatOf(type), info);
}
void AdHelper::OnAdHidden(ADTypeEnum type, const MediationAdInfo& info) {
  if (type != ADTypeEnum::BannerAD) ReportAdClose(FormatOf(type), info);
}
// A banner is seen once it is paid for.
void AdHelper::OnAdRevenuePaid(ADTypeEnum type, const MediationAdInfo& info) {
  if (type == ADTypeEnum::BannerAD) ReportAdDisplayed(FormatOf(type), info);
}

// ---------------------------------------------------------------- sessions

// The game may never come back.
void AdHelper::OnSessionEnd() {
  constexpr int64_t kRecent = 3000;
  const int64_t now = Now();
  // Going out and quitting both lead here; zero means that this session is already recorded.
  if (m_sessionStartedTime == 0) return;
  // Straight to the store, as sending could be cut off. A session of 90,500 milliseconds is
  // written as 90.5 seconds.
  AdEventUtils::SaveEventToDB(
      EventFactory::BuildSessionDurationEvent(double(now - m_sessionStartedTime) / 1000, now));
  m_sessionStartedTime = 0;
  m_sessionEndTime = now;
  const auto& clicked = m_ads.FindClickedAd();
  // A click 4,000 milliseconds before the exit isn't taken for its cause: the advert is dropped,
  // lest CheckAdReturn count the way back as a return from it.
  if (EventFactory::Config.IsManualMode && clicked && now - clicked->clickedTime > kRecent)
    m_ads.RemoveClickedAd();
}

void AdHelper::OnSessionStart() {
  m_sessionStartedTime = Now();
  CheckAdReturn(m_sessionEndTime, m_sessionStartedTime).Start();
}

// An advert has led the player out of the game, and there he is again.
engine::Task<> AdHelper::CheckAdReturn(int64_t jumpOutTime, int64_t returnTime) {
  // Both times were passed by value, so a new exit during this half second can't change them.
  if (EventFactory::Config.IsManualMode)
    co_await engine::RealSeconds(0.5f);  // the host may be late with the click
  const AdHelperAdManager::Ad ad = m_ads.FindClickedAd();
  const int64_t duration = ad ? ad->MatchAdReturnDuration(jumpOutTime, returnTime) : -1;
  if (duration <= 0) co_return;
  // Set before the record is built, because DurationOf reads it for ad_return.
  ad->AdReturnDuration = duration;
  Send(EventFactory::BuildAdEvent(EventName::ad_return, *ad, returnTime));
}

}  // namespace adverts::recorder
