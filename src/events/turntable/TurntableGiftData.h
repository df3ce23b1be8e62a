#pragma once
// The golden wheel: eight prizes, each to be won once; the last one leads on to a wheel with greater ones. What is kept
// of it, its prizes, and its remote settings.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "config/Table.h"
#include "storage/StorageModule.h"

namespace events {

struct TurntableGiftTableData {
  static constexpr bool CountedLists = true;
  int ID = 0;                  // the slot, from 1 on; the last one leads on
  int Weight = 0;              // in hundredths of a percent
  std::vector<int> RewardIDs;  // of each wheel
  int CoinIcon = 0;
  std::vector<int> ShopIds;  // of the first row alone: three wares for each wheel
  FIELDS(ID, Weight, RewardIDs, CoinIcon, ShopIds)
};

struct TurntableGiftData : storage::StorageModule<TurntableGiftData> {
  static constexpr auto ModuleKey = "TurntableGiftData";
  static constexpr auto Cloud = storage::UserDataType::turntable_gift;
  storage::StorageField<int> FreeSpanCount{this, "FreeSpanCount", 1};
  storage::StorageField<int> PurchaseSpanCount{this, "PurchaseSpanCount", 2};
  storage::StorageField<int> LastWheelRotation{this, "LastWheelRotation", 3};  // in degrees
  storage::StorageList<int> GetSlots{this, "GetSlots", 5};                     // won on this wheel
  storage::StorageList<int> ShopIds{this, "ShopIds", 6};  // that sell turns of it, one after the other
  // Of the slots that are left.
  storage::StorageDictionary<int, int> CurrentSlotWeight{this, "CurrentSlotWeight", 7};
  storage::StorageField<int> PersonalCount{this, "PersonalCount", 8};  // runs
  storage::StorageField<int> TotalCastSpanCount{this, "TotalCastSpanCount", 9};
  storage::StorageField<int> CurShopIdGroupIndex{this, "CurShopIdGroupIndex", 10};  // which wheel, from 0 on
  storage::StorageField<int> CurShopIdIndex{this, "CurShopIdIndex", 11};
  storage::StorageField<std::string> LastPopTime{this, "LastPopTime", 12};

  int GetSpinCount() const { return FreeSpanCount + PurchaseSpanCount; }
  void Reset(bool isPlusLv);  // a fresh wheel: the next one, or the one that suits what the player has bought
  void OnWon(int slot);       // the chances of the others rise
  int GetCurShopId();         // 0: nothing is sold

  // --- read by no feature any more; players have them ---
  storage::StorageField<int> WheelLevel{this, "WheelLevel", 4};

 private:
  void ShowWheel(int level);
};

class Poster_TurntableGift
    : public config::PosterOf<Poster_TurntableGift, activities::PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_TurntableGift() : PosterOf(46, "poster-9qfqte6wn") {}
  static std::string GetEventTimeIds() { return "4601"; }
};

}  // namespace events

namespace config::GameTable {
inline Table<events::TurntableGiftTableData> TurntableGiftTableAsset;
}
