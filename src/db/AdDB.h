#pragma once
// Adverts: what the player saw of them, what they earned, and which events were reported for them.
#include "db/Rows.h"
#include "db/Tables.h"

namespace db {

// What the server says of a player's clicks on adverts.
enum class EnumUserRequestAdState { None = -1, Normal, Malice, Inferior };

class AdDB : public PrefsDB {
 public:
  AdDB();
  ~AdDB() override;
  void OnLoaded() override;
  void ResetData() override;

  Pref<EnumUserRequestAdState> ServerUserRequestAdState{this, "ServerUserRequestAdState"};
  Pref<bool> AdBidCorridorBannerSwitch{this, "AdBidCorridorBannerSwitch"};
  Pref<int> AdBidCorridorBannerFirst{this, "AdBidCorridorBannerFirst", -1};
  Pref<bool> AdsBidCorridorInterstitialSwitch{this, "AdsBidInterstitialCorridorSwitch", true};
  Pref<int> AdBidCorridorInterstitialFirst{this, "AdBidCorridorInterstitialFirst", -1};
  PrefList<double> AdBidCorridorInterstitialEcpmList{this, "AdBidCorridorInterstitialEcpmList"};
  Pref<bool> AdsBidCorridorRewardedSwitch{this, "AdsBidCorridorRewardedSwitch", true};
  Pref<int> AdBidCorridorRewardedFirst{this, "AdBidCorridorRewardFirst", -1};
  PrefList<double> AdBidCorridorRewardedEcpmList{this, "AdBidCorridorRewardEcpmList"};
  PrefBits AdTotalRevenue_RecordSwitch{this, "AdTotalRevenue_RecordSwitch"};
  Pref<bool> AdsLoadNewSwitch{this, "AdsLoadNewSwitch"};
  Pref<int> AdCmpFlowShowTimes{this, "AdCmpFlowShowTimes"};
  Pref<int> AdCmpReshowDay{this, "AdCmpReshowDay", 7};
  Pref<int> AdCmpValidDay{this, "AdCmpValidDay", 380};
  Pref<int> UserStrategyAdPurchaseOpenDay{this, "UserStrategyAdPurchaseOpenDay", -2};
  Pref<int> InterstitialSkipTimesPerDay{this, "InterstitialSkipTimesPerDay"};
  Pref<int> InterstitialShowTimesPerDay{this, "InterstitialShowTimesPerDay"};
  Pref<bool> MidSdkSwitch{this, "MidSdkSwitch"};

  // -2 before the first look; -1 while the player has bought nothing; else the day from which a paying player
  // sees no adverts. Looked at once in every start.
  void CheckAdPurchaseOpenDay(bool hasPurchased, int day);

  // --- read by no feature any more; players have them ---
  PrefList<double> AdBidCorridorBannerEcpmList{this, "AdBidCorridorBannerEcpmList"};
  Pref<float> AdRevenueAfAccumulateRevenue{this, "AdRevenueAfAccumulateRevenue"};
  Pref<float> AdBannerRecordRevenue{this, "AdBannerRecordRevenue"};

  // --- the game doesn't call these yet ---
  // Events of user acquisition, by name. Purchases and coin spendings share a counter: an event is one or the
  // other.
  bool GetUAEventReported(const std::string& name) const { return m_events[name].Reported; }
  void SetUAEventReported(const std::string& name, bool value) { m_events.Edit(name).Reported = value; }
  int GetUAEventPurchaseTimes(const std::string& name) const { return m_events[name].FrequencyTimes; }
  void SetUAEventPurchaseTimes(const std::string& name, int value) {
    m_events.Edit(name).FrequencyTimes = value;
  }
  void AddUAEventPurchaseTimes(const std::string& name) { ++m_events.Edit(name).FrequencyTimes; }
  int GetUAEventCoinsConsumeTimes(const std::string& name) const { return m_events[name].FrequencyTimes; }
  void SetUAEventCoinsConsumeTimes(const std::string& name, int value) {
    SetUAEventPurchaseTimes(name, value);
  }
  void AddUAEventCoinsConsumeTimes(const std::string& name) { AddUAEventPurchaseTimes(name); }
  int GetUAEventCoinsConsumeCount(const std::string& name) const { return m_events[name].ExtraParam; }
  void SetUAEventCoinsConsumeCount(const std::string& name, int value) {
    m_events.Edit(name).ExtraParam = value;
  }
  void AddUAEventCoinsConsumeCount(const std::string& name, int more) {
    m_events.Edit(name).ExtraParam += more;
  }

 private:
  Pref<int> m_isMoved{this, "UpdateUAEventDatasToSql"};
  Rows<SqlUAEventTableData> m_events{this};
};

}  // namespace db
