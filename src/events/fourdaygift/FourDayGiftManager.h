#pragma once
// Four parcels, a new one each day. Who buys all of them gets the grand prize as well.
#include "activities/UICtrlActivityIcon.h"
#include "shop/offers/OfferPage.h"
#include "storage/StorageModule.h"

namespace events {

enum class FourDayGiftGrandPrizeState {
  None = 0,
  Pending = 1,  // a card is still to be chosen
  Granted = 2,
  PendingWildCardUnlockAnim = 3,
  PendingGoldUnlockAnim = 4  // won, and still to be given
};

// Days change at eight o'clock. In masks the lowest bit is the first day.
struct FourDayGiftActivityData : storage::StorageModule<FourDayGiftActivityData> {
  static constexpr auto ModuleKey = "FourDayGiftActivityData";
  static constexpr auto Cloud = storage::UserDataType::four_day_gift;
  storage::StorageField<int> loopNum{this, "loopNum", 1};  // the run that all this belongs to
  // Read by no feature any more; players have it.
  storage::StorageField<std::string> eventTimeID{this, "eventTimeID", 2};
  storage::StorageField<int> eventLevel{this, "eventLevel", 3};  // the price step
  storage::StorageField<int> purchasedCount{this, "purchasedCount", 4};
  storage::StorageField<int> mainPagePopped{this, "mainPagePopped", 5};  // once, in whatever run
  // Read by no feature any more; players have it.
  storage::StorageField<int> lastPopLoopNum{this, "lastPopLoopNum", 6};
  storage::StorageField<int> dailyLaunchCount{this, "dailyLaunchCount", 8};  // how often the player came home
  storage::StorageField<std::string> lastLaunchDate{this, "lastLaunchDate", 9};
  storage::StorageField<int> grandPrizeState{this, "grandPrizeState", 10};
  // Read by no feature any more; players have it.
  storage::StorageField<int> selectedCardId{this, "selectedCardId", 11};
  storage::StorageField<int> purchasedDaysMask{this, "purchasedDaysMask", 12};
  storage::StorageField<std::string> lastPopDate{this, "lastPopDate", 200};
  storage::StorageField<int> unlockPresentedDaysMask{this, "unlockPresentedDaysMask", 201};
  storage::StorageDictionary<int, int> formerDays{this, "formerDays", 202};  // masks of runs that lack some
};

struct FourDayGiftConfigTableData {
  int Tier = 0;
  std::vector<int> ShopIds;                                                 // a parcel for each day
  std::vector<int> Day1BoxIcons, Day2BoxIcons, Day3BoxIcons, Day4BoxIcons;  // empty: their things lie open
  FIELDS(Tier, ShopIds, Day1BoxIcons, Day2BoxIcons, Day3BoxIcons, Day4BoxIcons)
};
using FourDayGiftConfigTable = config::Table<FourDayGiftConfigTableData, &FourDayGiftConfigTableData::Tier>;

class FourDayGiftManager : public shop::OfferOf<FourDayGiftManager, FourDayGiftActivityData> {
 public:
  static constexpr int MaxDayCount = 4, kSlots = 3;
  static constexpr int GRAND_PRIZE_REWARD_ID = 2195;

  FourDayGiftManager();
  std::string GetEventTimeIds() const override;
  void TryShowPopup();  // the player has come home

  // --- its days, from 1 on ---
  int GetUnlockableDay() const;              // the last one that is there
  double GetUnlockCountdown(int day) const;  // seconds
  bool IsDayPurchased(int day) const;
  bool CanPurchaseDay(int day) const;
  int GetDefaultSelectDay() const;
  int GetPurchasedProgress() const;  // so many
  shop::Ware GetShopInfoForDay(int day) const;
  rewards::RewardList GetSlotRewardsForDay(int day, int slot) const;
  int GetBoxIconIdForSlot(int day, int slot) const;  // 0: its things lie open
  bool TryPurchase(int day, shop::PurchaseFrom from);
  std::vector<int> TakeDaysToPresent();  // that have opened since the player was here last

  std::vector<int> ShopIds() const override { return {}; }  // its page has one button for all days
  std::string Run() const override { return std::to_string(Data().loopNum); }
  std::string RunOf(const shop::StoreWaresInfo& ware) const override;  // "7:2": its second day
  rewards::RewardList ContentsOf(const shop::StoreWaresInfo& ware) const override;
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"FourDaysGift_Page_Show", "FourDaysGift_Page_Close"}; }
  void ReportShown(const std::string& from) const override;

  // --- for who has all four: a wild card, which waits for its choice (cards/WildCards.h), or coins in its place ---
  static rewards::RewardList GetGrandPrizeRewards();
  static bool HasWildCardGrandPrize();

 private:
  void OnOpen() override;
  void Tick() override;
  bool IsAllWon() const override { return GetPurchasedProgress() >= MaxDayCount; }
  bool IsPageDue() override;
  void OnPageShown() override;
  void OnBoughtLate(int loop, int day, bool isParked);
  bool IsGrandPrizePending() const;
  int DaysMask() const;
};

}  // namespace events

namespace config::GameTable {
inline events::FourDayGiftConfigTable FourDayGiftConfigTableAsset;
}
