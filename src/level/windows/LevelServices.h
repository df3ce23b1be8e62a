#pragma once
// What the windows of a level ask of others: each part names its owner, who answers in app/Services.cpp.
#include <functional>
#include <string>
#include <string_view>

#include "core/ServiceBase.h"

namespace level {

// Where the player's free life of the day was offered. Reports carry the number.
enum class FreeLiveGetWay { None, Play, Retry, PlayAD, RetryAD };

// From where the store is opened. Reports carry the number.
enum class PurchaseFrom {
  NormalWayToShop = 1,
  AddFive = 2,
  AddLife = 3,
  BeforeAddFive = 4,
  Addsteps_Coins_Plus = 12,
  BoostItemPurchase = 14,
  ActivityBuffPurchase = 17,
  DoubleBoostPurchase = 20
};

class LevelServices : public core::ServiceBase<LevelServices> {
 public:
  // --- lives: LifeManager ---
  virtual bool IsUnlimitLife() { return true; }
  virtual bool HasLife() { return true; }         // or needs none
  virtual bool SpendLife() { return true; }       // for a new try; false with none left
  virtual bool IsFreeLifeDue() { return false; }  // today's, for a player without any; books it
  virtual void ShowFreeLife(FreeLiveGetWay, std::function<void()> then) { then(); }
  virtual void ShowBuyLives() {}

  // --- adverts that give something: ADProxy ---
  enum class Place { FreeBooster, AddSteps, DoubleFrom, ExtraMoves };
  virtual bool IsAdvertOffered(Place) { return false; }  // by the rules for this player
  virtual int AdvertsLeftToday(Place) { return -1; }     // -1: as many as the player likes
  virtual void PreloadAdvert() {}
  virtual bool IsAdvertReady() { return false; }
  virtual bool CheckAdvert() { return IsAdvertReady(); }  // when it isn't ready, the player is told why
  virtual void ShowAdvert(Place, std::function<void(bool rewarded)> answer) { answer(false); }

  // --- adverts between two pages, "failedpage" and "succeedpage": ADProxy ---
  virtual void PreloadInterstitial(std::string_view /*place*/) {}
  // Calls back when it has gone, at once when none is shown.
  virtual void ShowInterstitial(std::string_view /*place*/, std::function<void()> then) { then(); }

  // --- coins and the shop: ShopManager, CoinBuffMgr, UserDailyActiveEsManager ---
  // Calls back when it was left, with the name of the gift bag that was bought there for its moves, or none.
  // False: there is no shop.
  virtual bool OpenShop(PurchaseFrom, std::function<void(const std::string& giftBag)> /*closed*/) {
    return false;
  }
  virtual void SetHitBottomAddSteps(bool) {}  // coins are missing for more moves: purchases are told with it
  // Whether the player paid to go on, and how far the level was (in percent): so willingness is foreseen.
  virtual void RecordCostWillData(int /*completionRate*/, int /*addMovesTimes*/, bool /*addSuccess*/) {}
  virtual int ApplyCoinBuff(int coins) { return coins; }  // what the win of this level pays by one
  virtual int CoinsWithBuff(int coins) { return coins; }  // what a level would pay that begins now
  virtual void AddCoinBuffRecord(int /*coins*/) {}        // what the player got by it

  // --- boosters on the board that rests: BoostUseManager ---
  virtual void PlaceBooster(int /*itemType*/) {}
  virtual void ForgetPlacedBoosters() {}  // their cells may be used again

  virtual bool IsOneHitWinLevel() { return false; }  // OneHitWinManager
};

// Tells what the obstacles of a level are and how they are cleared.
class ObstacleInfos : public core::ServiceBase<ObstacleInfos> {
 public:
  virtual bool IsThere() { return false; }
  virtual void OpenUI(std::string_view /*pageFrom*/) {}  // for reports
  // Whether a player who has just lost is to see where they are, and that it has been seen.
  virtual bool NeedShowTargetTips() { return false; }
  virtual void CompleteCurrentGuide() {}
};

}  // namespace level
