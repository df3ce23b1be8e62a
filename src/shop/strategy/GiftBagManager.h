#pragma once
// The gift bags that are open for a while: when each opened, how often, and how long it stays. All of it is kept with
// the player (db/GiftBagDB.h); the rules stand in the GiftBagUnlockTable. An offer hands in when its bag is on:
//
//   const core::Registration<GiftBags> s_bags([](GiftBags& bags) {
//     bags.Add(ENGiftBagType::iceBag_299, [] { return FrontIceBreakGiftBagManager::Instance().IsActive(); },
//              [](const Purchase& purchase) { FrontIceBreakGiftBagManager::Instance().OnBought(purchase); });
//   });
#include <utility>
#include <vector>

#include "config/Table.h"
#include "core/EventDispatcher.h"
#include "core/Registration.h"
#include "core/SingletonBase.h"
#include "core/time/DateTime.h"

namespace shop {

struct Purchase;
struct StoreWaresInfo;

// A bag's number is also that of its ware.
enum class ENGiftBagType {
  none = 0,
  season = 1,
  activityGiftBag = 16,
  FantasticPack = 25,
  iceBag_299 = 27,
  iceBag_099 = 28,
  addFiveBag = 29,
  addFiveActivity = 30,
  everlastingTreasure = 32,
  doubleGiftBags = 44,
  triggerGiftBags = 58,
  festivalPack = 88,
  removeAdsPack = 95,
  teamPack = 163,
  addFiveBagNew = 166,
  NewFriendGiftLittle = 193,
  NewFriendGiftAll = 196,
  NewFriendGift_199 = 197,
  NewFriendGift_099 = 198
};

struct GiftBagUnlockTableData {
  static constexpr bool CountedLists = true;
  struct Interval {  // from one day of the player's to before another
    int Min = 0, Max = 0, Value = 0;
    FIELDS(Min, Max, Value)
  };
  int ID = 0;         // ENGiftBagType
  int OpenTimes = 0;  // -1: as often as it likes
  int Level = 0;
  int IsPay = 0;                             // 0: only for who never bought
  int NotPurchaseRestartDay = 0;             // days without a purchase after which it comes back for a buyer
  int FrontGift = 0, MutexGift = 0;          // nobody reads them
  int OpenHours = 0;                         // -1: without an end
  std::vector<Interval> IntervalDayFormats;  // days until it may open again
  FIELDS(ID, OpenTimes, Level, IsPay, NotPurchaseRestartDay, FrontGift, MutexGift, OpenHours,
         IntervalDayFormats)
  int CurInterval() const;  // of this player, today; the smallest number: none
};
using GiftBagUnlockTable = config::Table<GiftBagUnlockTableData>;

class GiftBags {
 public:
  using OnBought = void (*)(const Purchase&);  // in one go with its goods
  void Add(ENGiftBagType type, bool (*isOn)(), OnBought onBought = nullptr) {
    m_bags.push_back({type, isOn, onBought});
  }
  static bool IsOn(ENGiftBagType type);
  static void Deliver(const Purchase& purchase);

 private:
  static const GiftBags& All();
  struct Bag {
    ENGiftBagType type;
    bool (*isOn)();
    OnBought onBought;
  };
  std::vector<Bag> m_bags;
};

class GiftBagManager : public core::SingletonBase<GiftBagManager> {
 public:
  void OnSetUnlockGiftInfo(ENGiftBagType type);     // it opens, if it may
  void OnSetLimitlessPackInfo(ENGiftBagType type);  // one without rules
  bool CheckIsUnlock(ENGiftBagType type) const;
  double CheckGiftBagLeftTime(ENGiftBagType type) const;  // seconds; infinity for one without an end
  bool IsHasBuyTimes(int shopId) const;
  int GetCycleGiftBagsOpenTimes(const StoreWaresInfo& ware) const;  // of the offer to which it belongs
  bool IsUnlockGiftBag(int shopId) const;                           // the shop's page may show it
  ENGiftBagType GetGiftType() const;                                // the bag for beginners that is shown now
  void OnNewDay();

 private:
  friend class core::SingletonBase<GiftBagManager>;
  GiftBagManager();
  void OnDealNewVersionLogin();
};

}  // namespace shop

namespace config::GameTable {
inline shop::GiftBagUnlockTable GiftBagUnlockTableAsset;
}
