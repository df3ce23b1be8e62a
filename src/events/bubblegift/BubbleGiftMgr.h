#pragma once
// After some wins a bubble floats over home for half an hour: who buys the bundle in it gets another for nothing.
#include "shop/offers/OfferPage.h"
#include "storage/StorageModule.h"

namespace events {

struct BubbleGiftData : storage::StorageModule<BubbleGiftData> {
  static constexpr auto ModuleKey = "BubbleGiftData";
  static constexpr auto Cloud = storage::UserDataType::bubble_gift;
  storage::StorageField<int> loopNumber{this, "loopNumber", 1};
  // Read by no feature any more; players have it.
  storage::StorageField<int> userJoinTimes{this, "userJoinTimes", 2};  // so many runs
  storage::StorageField<int> priceLevel{this, "priceLevel", 4};
  storage::StorageField<int> passedLevel{this, "passedLevel", 5};    // wins, until the bubble comes
  storage::StorageField<int64_t> finishTime{this, "finishTime", 6};  // since 1970; below 1: no bubble yet
  storage::StorageField<bool> isPurchase{this, "isPurchase", 7};
  // The bubble has popped in, and has burst: both are seen once.
  storage::StorageField<bool> isShowedOpenAnim{this, "isShowedOpenAnim", 8};
  storage::StorageField<bool> isShowedCloseAnim{this, "isShowedCloseAnim", 9};
  storage::StorageField<int64_t> duration{this, "duration", 10};  // minutes
  storage::StorageField<bool> isGetFreeReward{this, "isGetFreeReward", 11};

  // --- read by no feature any more; players have them ---
  storage::StorageField<int> groupID{this, "groupID", 3};
};

struct BubbleGiftRewardTableData {
  int ID = 0;  // from the cheapest on
  int shopID = 0;
  int PurchaseReward = 0;  // nobody reads it: the ware has its own
  int FreeReward = 0;      // a bundle
  FIELDS(ID, shopID, PurchaseReward, FreeReward)
};
using BubbleGiftRewardTable = config::Table<BubbleGiftRewardTableData, &BubbleGiftRewardTableData::ID>;

namespace event {
inline constexpr core::Event<> OnCheckBubbleIconState{"OnCheckBubbleIconState"};
}

class BubbleGiftMgr : public shop::OfferOf<BubbleGiftMgr, BubbleGiftData> {
 public:
  BubbleGiftMgr();
  std::string GetEventTimeIds() const override;
  void OnLevelEnds(LevelEnd end) override;

  // --- the bubble ---
  bool IsShowIcon();
  double GetIconRemainTime() const;  // seconds
  void TimeOutClose();               // it has burst

  const BubbleGiftRewardTableData* GetRewardData() const;
  std::vector<int> ShopIds() const override;
  std::string Run() const override { return std::to_string(Data().loopNumber); }
  double SecondsOffered() const override { return GetIconRemainTime(); }
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"bubble_pack_show", "bubble_pack_close"}; }
  void ReportShown(const std::string& from) const override;
  void ReportClosed(const std::string& from, float seconds) const;

 private:
  void OnOpen() override;
  void OnReady() override;
  void Tick() override;
  void Rise();
  std::optional<EventPrize> FreeBundle();
  bool m_isFreeOffered = false;  // in this run of the game
};

}  // namespace events

namespace config::GameTable {
inline events::BubbleGiftRewardTable BubbleGiftRewardTableAsset;
}
