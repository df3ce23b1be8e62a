#pragma once
// What others are told of adverts: analytics, the platform's analytics, the attribution service, the experiments,
// and the networks themselves. Earnings count in thousandths of a dollar.
#include <string>
#include <string_view>

#include "adverts/AdFormat.h"
#include "core/SingletonBase.h"
#include "core/time/DateTime.h"

namespace adverts {

class AdReports : public core::SingletonBase<AdReports> {
 public:
  static void ReportConsent(const std::string& purposes, int times);

  // --- films and pages ---
  void OnAsked(ADTypeEnum type, const std::string& chance);  // whether there is one or not
  static void OnWaitingShown();                              // a film is on its way
  static void OnWaitedForLoaded();
  void OnPageStarted(const AdFormat::Showing& showing);
  void OnDisplayed(ADTypeEnum type, const AdFormat::Showing& showing);
  void OnClicked(ADTypeEnum type, const AdFormat::Showing& showing);
  void OnReceivedReward(const AdFormat::Showing& showing);
  void OnWatched(const AdFormat::Showing& showing);
  void ReportTooSoon() const;
  void OnRevenuePaid(ADTypeEnum type, const MediationAdInfo& ad, const std::string& winner);
  void CheckAdTotalRevenue();
  void ResetRevenueDailyInfo();
  void SetInmobiPPS(ADTypeEnum type) const;

  // --- the player's way, for the networks ---
  void TrackMaxAppOpen();
  void TrackMaxLevelStart(int level);
  void TrackMaxLevelComplete(int level);
  void TrackMaxUseProp() { Track("use_prop"); }
  void TrackMaxGameShopEnter() { Track("game_shop_enter"); }
  void TrackMaxProductReview() { Track("product_review"); }  // the player writes to the team
  void OnGameEndCheckMaxEvents();                            // whether he has signed in, once

 private:
  friend class core::SingletonBase<AdReports>;
  AdReports();
  void OnGemChange();
  static void Track(const std::string& event, const AdMediation::Values& values = {});
  void DealDailyRevenue(float revenue);

  struct Counts {
    int shown = 0, clicked = 0;
  };
  int m_gems = 0;
  Counts m_session[2];  // of this run, by ADTypeEnum
  std::string m_chance;
  core::DateTime m_lastAsked;
};

}  // namespace adverts
