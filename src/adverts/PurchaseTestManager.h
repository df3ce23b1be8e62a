#pragma once
// Who pays, or is treated so, sees fewer adverts: none from the day after his first purchase on. Decides the
// player's purchase mode (User::PurchaseMode), by which much of the game tells both kinds apart: the shop's page,
// home's icons, the difficulty of levels.
//
// Also keeps how much the player played in the last seven days, for the experiments.
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"

namespace adverts {

namespace event {
inline constexpr core::Event<> OnPurchaseTestLoadFinish{
    "OnPurchaseTestLoadFinish"};  // the configuration is there
}  // namespace event

class PurchaseTestManager : public core::SingletonBase<PurchaseTestManager> {
 public:
  enum class PurchaseRewardType { AddFive, ExtraMove, Other };  // films are counted by day for each

  static bool IsActuallyPurchase();
  void RefreshPurchaseMode();
  bool IsAdFullyRemovedForPurchaseUser() const;
  bool GetADTagSwitch() const;  // the shop says that any purchase ends adverts

  // Whether these adverts follow the rules for those who pay.
  static bool GetPurchaseModeBannerSwitch();
  static bool GetPurchaseModeRewardSwitch();
  static bool GetPurchaseModeInterSwitch();

  // --- films, by where they are offered ---
  bool CheckAddFiveAdRealSwitch() const;
  bool CheckExtraMoveAdRealSwitch() const;
  bool CheckOtherAdRealSwitch() const;
  bool CheckRequestAd() const;  // in any place
  // Left today; -1: as many as the player likes.
  int GetAddFiveDailyTimes() const;
  int GetExtraMoveDailyTimes() const;

  void OnLoginOnAnotherDay(int daysSinceLast);  // how much he played until then is counted

 private:
  friend class core::SingletonBase<PurchaseTestManager>;
  PurchaseTestManager();
  static bool IsPurchaseMode();
  static bool CheckAdPurchaseOpenDay();
  static bool CheckAdRealSwitch(int openDay, int times, PurchaseRewardType type);
  static int GetPurchaseAdRewardDailyTimes(int totalTimes, PurchaseRewardType type);
  void RemoteConfigLoadSuccess();
  void UpdatePlayerActiveInfo() const;

  int m_durationDays = 0;  // since the player was here last
  bool m_curPurchaseModeStatus = false;
};

}  // namespace adverts
