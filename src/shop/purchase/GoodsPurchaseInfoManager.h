#pragma once
// The history of purchases, and what follows from it: how much the player spends, lately and ever, and what kind of
// buyer that makes. Offers choose their price by it.
//
//   const float dearest = GoodsPurchaseInfoManager::Instance().GetLastNTimesHighestConsumeMoney(5, true);
#include <functional>
#include <string>

#include "core/SingletonBase.h"
#include "db/GoodsPurchaseInfoDB.h"

namespace shop {

class GoodsPurchaseInfoManager : public core::SingletonBase<GoodsPurchaseInfoManager> {
 public:
  void Init();  // once the player is signed in, and when his progress has come from another phone
  // The time by which it is told from the others.
  int64_t RecordGoodsPurchaseInfo(int goodsId, float goodsPrice, const std::string& goodsPurchaseFrom);

  // --- how long ago, in days; -1: never ---
  int GetLastPurchaseIntervalDays() const;  // by the phone's clock
  int GetLastPurchaseIntervalDaysInAppTime() const;
  int GetLastDoubleGiftBagUpgradeIntervalDays() const;

  // --- how much, in dollars; wares that are no longer in the table don't count, and season passes may not ---
  float GetLastNTimesTotalConsumeMoney(int n, bool exceptSeason) const;
  float GetLastNTimesHighestConsumeMoney(int n, bool exceptSeason) const;
  float GetTotalConsumeMoney() const;
  float GetHighestConsumeMoney() const;
  float GetLastNDaysTotalConsumeMoney(int n, bool exceptSeason) const;
  float GetLastNDaysHighestConsumeMoney(int n, bool exceptSeason) const;
  int GetLastNDaysTotalPurchaseCount(int n) const;

  // --- what kind of buyer ---
  std::string GetDynamicGroupTag() const;  // "High_Value"; of late
  void UpdateUserGoodsPurchaseInfo();
  int PassedDaysNum = 30;  // that count as lately

  // --- bought because coins were missing for more moves ---
  bool IsHitBottomAddStepsPurchaseState = false;
  void CheckAddStepsPurchaseCount(const std::string& from);

  void OnNewDay();
  void OnGameFinish(bool isSuccess);  // the first levels after a purchase are kinder

  // --- the game doesn't call these yet ---
  bool IsSuperOrHighValueUser() const;
  bool IsMediumOrSmallValueUser() const;

 private:
  friend class core::SingletonBase<GoodsPurchaseInfoManager>;
  GoodsPurchaseInfoManager();
  using Row = db::SqlGoodsPurchaseInfo;
  void ForLastTimes(int n, bool exceptSeason, const std::function<void(const Row&)>& each) const;
  void ForLastDays(int n, bool exceptSeason, const std::function<void(const Row&)>& each) const;
  void AppUpgradeToGroupStrategyVersion();
  void TrySetPurchaseUserTag();
  void SetUserPurchaseGroupTag(db::UserPurchaseGroupTag tag, const std::string& reason);
  db::UserPurchaseGroupTag DynamicGroupTag() const;
  void UpdateDynamicGroupTag();
  bool HasSpentWithinDays(float threshold) const;
  void UpdateHighestPrices();

  bool m_isBoughtInLevel = false;
  int HighValueMinPrice = 100, SuperValueMinPrice = 300, SmallValueMaxPrice = 20;  // dollars
  float HighValueHighestConsume = 39.99f, MaxIcePrice = 9.99f;
  int IceGoodsID = 27;     // the offer that most players buy first
  int IceNextLevel = 200;  // levels after the first purchase in which a player may still become anything
};

}  // namespace shop
