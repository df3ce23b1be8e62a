#pragma once
// Between the game and the networks that sell adverts: when they start, for whom there are any, which is shown and
// what comes of it. Others ask Adverts.h.
//
// Films are watched for a reward. Pages come between two levels, and nobody asked for them: from a level on, at
// most so many a day and one every few levels, and never for somebody who has paid.
#include <string>

#include "adverts/AdConsent.h"
#include "adverts/AdFormat.h"
#include "core/SingletonBase.h"
#include "db/AdDB.h"
#include "engine/loop/Task.h"

namespace Game::Proto {
class ConfRemoteConfigData;
}

namespace adverts {

const Game::Proto::ConfRemoteConfigData& Remote();  // empty until the content has it

class ADProxy : public core::SingletonBase<ADProxy>, private AdMediationListener {
 public:
  // --- the start ---
  // Asks the player first what the networks may know of him, where that is the law. Ends when the game can go on.
  engine::Task<> StartUp();
  void CheckDelayInit();  // for those who had no adverts at the start
  bool CanInitAd(bool startInit) const;
  bool IsInit() const { return m_isInit; }             // the networks were asked to start
  bool IsActive() const { return m_sdkInitComplete; }  // they have started, and this player sees adverts
  bool IsSdkAndRemoteConfigInitComplete() const { return m_sdkInitComplete && m_remoteconfigInitComplete; }
  void OnFixedUpdate();

  // --- who the player is to the networks ---
  static bool IsAdESSegment();  // detailed reports are sent of him
  static bool IsPurchaseMode(ADTypeEnum type);
  static bool IsSwitchAdDefaultId();  // on a weak phone: only the usual units
  static bool IsOpenBidCorridor() { return !IsSwitchAdDefaultId(); }
  const std::string& CountryLevel() const { return m_currentCountryLevel; }  // "T1" to "T4"
  db::EnumUserRequestAdState CurrentUserRequestAdState = db::EnumUserRequestAdState::Normal;

  // --- films ---
  bool GetRewardedSwitch() const;
  bool IsRewardCanRequest(bool isAutoRequest) const;
  void RequestRewardVideo();
  bool IsHaveAndEffectiveRewardVideo() { return m_sdkInitComplete && m_films.IsReady(); }
  void ShowRewardVideo(const AdChance& chance, AdvertAnswer answer);

  // --- pages ---
  static bool IsCanRequestInterstitialAd(bool isCheckShowTimes, bool isCheckSkipTimes);
  void CheckRequestInterstitialAd();  // a level begins
  void TryRequestInterstitialAd();    // and is about to end
  void TryShowInterstitialAd(const std::string& chance, AdvertAnswer answer);

  AdFormat& Films() { return m_films; }
  AdFormat& Pages() { return m_pages; }

 private:
  friend class core::SingletonBase<ADProxy>;
  ADProxy();
  AdFormat& Of(ADTypeEnum type) { return type == ADTypeEnum::RewardAD ? m_films : m_pages; }

  void Init(bool asks);
  void OnMaxSdkInited();
  void OnStart();
  void PurchaseTestDataLoaded();
  void OnAppTimeKnown() { AdConsent::CheckIsReShowCmp(); }
  engine::Task<> InitDataRequestAdOnStart();
  engine::Task<> InitLater();

  void ShowWaiting();  // once there is a film for it
  void OpenState();    // "one moment"
  void CloseState();
  void OnFilmOver(bool isRewarded);
  void OnStateGone();
  static bool IsArriveRequestInterstitialAdInterval();

  void OnAdLoaded(ADTypeEnum, const MediationAdInfo&) override;
  void OnAdLoadFailed(ADTypeEnum, const std::string& unit, const MediationErrorInfo&) override;
  void OnAdDisplayed(ADTypeEnum, const MediationAdInfo&) override;
  void OnAdDisplayFailed(ADTypeEnum, const MediationAdInfo&, const MediationErrorInfo&) override;
  void OnAdClicked(ADTypeEnum, const MediationAdInfo&) override;
  void OnAdReceivedReward(ADTypeEnum, const MediationAdInfo&) override;
  void OnAdHidden(ADTypeEnum, const MediationAdInfo&) override;
  void OnAdRevenuePaid(ADTypeEnum, const MediationAdInfo&) override;

  bool m_isInit = false, m_isDelayInit = false, m_hasStarted = false, m_tempSdkInitComplete = false;
  bool m_sdkInitComplete = false, m_remoteconfigInitComplete = false, m_haveRequestAdOnStart = false;
  std::string m_currentCountryLevel = "T4";

  AdFormat m_films, m_pages;
  // The film that a window asked for.
  struct Request {
    AdvertAnswer Answer;
    AdChance Chance;
    bool IsWaiting = false;  // for one to be loaded
  } m_request;
  bool m_isStateOpen = false;
};

}  // namespace adverts
