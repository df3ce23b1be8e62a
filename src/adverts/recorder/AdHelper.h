#pragma once
// Records what becomes of every advert: asked for, shown, clicked, watched, come back from; and how long the game is
// played in between. It hears of films and pages by AdMediation. Others report by themselves:
//
//   AdHelper::Instance().ReportAdDisplayed(AdFormat::splash, info);
#include "adverts/recorder/TrackedAds.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"

namespace adverts::recorder {

struct Chance;

class AdHelper : public core::SingletonBase<AdHelper>, private AdMediationListener {
 public:
  void Init();  // once adverts have started; nobody who sees none is recorded

  void ReportAdLoaded(AdFormat format, const MediationAdInfo& info);
  void ReportAdLoadedFailed(AdFormat format, const std::string& unit, const MediationErrorInfo& error);
  void ReportAdDisplayed(AdFormat format, const MediationAdInfo& info);
  void ReportAdClicked(AdFormat format, const MediationAdInfo& info);
  void ReportAdRewarded(AdFormat format, const MediationAdInfo& info);
  void ReportAdClose(AdFormat format, const MediationAdInfo& info);

  // --- the game doesn't call these yet ---
  void LogAdChance(const Chance& chance, const std::string& placement, const std::string& unit,
                   AdFormat format);
  void LogSlotEvent(int slotId, float value);

 private:
  friend class core::SingletonBase<AdHelper>;
  AdHelper() = default;
  void OnSessionEnd();
  void OnSessionStart();
  engine::Task<> CheckAdReturn(int64_t jumpOutTime, int64_t returnTime);

  void OnAdLoaded(ADTypeEnum, const MediationAdInfo&) override;
  void OnAdLoadFailed(ADTypeEnum, const std::string& unit, const MediationErrorInfo&) override;
  void OnAdDisplayed(ADTypeEnum, const MediationAdInfo&) override;
  void OnAdClicked(ADTypeEnum, const MediationAdInfo&) override;
  void OnAdReceivedReward(ADTypeEnum, const MediationAdInfo&) override;
  void OnAdHidden(ADTypeEnum, const MediationAdInfo&) override;
  void OnAdRevenuePaid(ADTypeEnum, const MediationAdInfo&) override;

  AdHelperAdManager m_ads;
  int64_t m_sessionStartedTime = 0, m_sessionEndTime = 0;
  bool m_hasInit = false;
};

}  // namespace adverts::recorder
