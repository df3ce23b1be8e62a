#pragma once
// Buy one, and up to three more come for nothing, one after the other. It comes to a player who is short of coins,
// after some wins in a day, and with each hundredth level.
#include "activities/ForEvents.h"
#include "activities/IActivity.h"
#include "shop/offers/OfferPage.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "storage/StorageModule.h"

namespace events {

struct OnePlusNVxConfigData : storage::Record {
  storage::StorageField<int> open_level{this, "open_level", 1};
  storage::StorageField<int> low_coin{this, "low_coin", 2};  // fewer coins than that are too few
  storage::StorageField<int> daily_level_count{this, "daily_level_count", 3};  // wins
  storage::StorageField<int> close_interval{this, "close_interval", 4};  // days of peace after it was closed
  storage::StorageField<int> buy_interval{this, "buy_interval", 5};      // ... and bought
  storage::StorageField<int> order_reduce_interval{this, "order_reduce_interval", 6};
  storage::StorageField<int> free_user_offer_id{this, "free_user_offer_id", 7};  // for who has never bought
};

// Times are texts of DateTime::ToString, by the app's clock.
struct OnePlusNGiftData : storage::StorageModule<OnePlusNGiftData> {
  static constexpr auto ModuleKey = "OnePlusNGiftData";
  static constexpr auto Cloud = storage::UserDataType::oneplusngift;
  storage::StorageField<OnePlusNVxConfigData> VxConfig{this, "VxConfig", 1};
  storage::StorageField<std::string> LastPopGiftTime{this, "LastPopGiftTime", 2};
  storage::StorageField<int> InfiniteLevelPassCount{this, "InfiniteLevelPassCount", 3};  // in a row
  storage::StorageField<std::string> LastCloseTime{this, "LastCloseTime", 4};
  storage::StorageField<std::string> LastBuyTime{this, "LastBuyTime", 5};
  storage::StorageField<std::string> LastDailyTime{this, "LastDailyTime", 6};  // of the last win
  storage::StorageField<int> DailyPassCount{this, "DailyPassCount", 7};
  storage::StorageField<int> PopGiftType{this, "PopGiftType", 8};
  storage::StorageField<int> RewardState{this, "RewardState", 9};  // so many gifts are had; 0: not bought
  storage::StorageField<int> TotalPopCount{this, "TotalPopCount", 10};
  // The next two are read by no feature any more; players have them.
  storage::StorageField<int> FreeRewardId1{this, "FreeRewardId1", 11};
  storage::StorageField<int> FreeRewardId2{this, "FreeRewardId2", 12};
  storage::StorageField<float> OrderPrice{this, "OrderPrice", 13};
  storage::StorageField<int> LastGiftId{this, "LastGiftId", 14};  // on the screen; 0: none
  storage::StorageField<bool> HasClickedPurchaseBtn{this, "HasClickedPurchaseBtn", 15};
};

enum class OnePlusNGiftActivityType { Normal = 1, Hundred = 2 };

struct OnePlusNGiftTableData {
  int id = 0;
  int giftId = 0;    // its own among those of its type
  int giftType = 0;  // OnePlusNGiftActivityType
  int ShopId = 0;
  std::string name;
  int name_hundred = 0, name_low_coin = 0;  // titles
  int name_no_coin = 0;                     // nobody reads it
  int name_daily = 0;                       // titles
  float price = 0;
  float origin_price = 0;  // nobody reads it
  int payRewardId = 0;     // nobody reads it: the ware has its own
  int freeRewardId1 = 0;
  float freeRewardOriginPrice1 = 0;
  int freeRewardId2 = 0;
  float freeRewardOriginPrice2 = 0;
  int freeRewardId3 = 0;
  float freeRewardOriginPrice3 = 0;
  FIELDS(id, giftId, giftType, ShopId, name, name_hundred, name_low_coin, name_no_coin, name_daily, price,
         origin_price, payRewardId, freeRewardId1, freeRewardOriginPrice1, freeRewardId2,
         freeRewardOriginPrice2, freeRewardId3, freeRewardOriginPrice3)
};
using OnePlusNGiftTable = config::Table<OnePlusNGiftTableData, &OnePlusNGiftTableData::id>;

struct OnePlusNGiftRewardStage {  // what comes for nothing
  int RewardId = 0;
  float OriginPrice = 0;  // dollars that it would cost
  std::string RewardSource, BiAction;
};

class OnePlusNGiftManger : public IActivity,
                           public core::SingletonBase<OnePlusNGiftManger>,
                           public shop::Offer {
 public:
  enum class PopGiftType { LowCoin = 1, DailyLevel, HundredLevel };

  OnePlusNGiftManger();
  static bool IsOpen();
  void OnLevelEnds(LevelEnd end) override;
  void CheckGetReward();  // at home after a start: what the last one has left open

  // --- the gift on the screen ---
  const OnePlusNGiftTableData* Row() const;
  std::vector<OnePlusNGiftRewardStage> FreeStages() const;
  int RewardState() const;                        // 1: the first free one is next
  rewards::RewardList TryClaimReward(int index);  // from 1 on; none when it isn't its turn
  void Close();  // it has gone: what was paid for and not yet taken is given, and shown
  std::string Title() const;
  static void EsOneTimeOffer_Click(const std::string& button);

  std::vector<int> ShopIds() const override;
  std::string Run() const override;  // which pop-up, and which row
  double SecondsOffered() const override { return -1; }
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"OneTimeOffer_Open_Show", "OneTimeOffer_Open_Close"}; }
  void ReportShown(const std::string&) const override {}  // that was done as it popped up
  void OnPriceTapped(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from) const override;

  static shop::PriceSteps::Steps Steps(OnePlusNGiftActivityType type);

 private:
  void OnGemChange();
  void Pop(PopGiftType why);
  void OpenPage();
  int m_coins = 0;  // before they changed
};

}  // namespace events

namespace config::GameTable {
inline events::OnePlusNGiftTable OnePlusNGiftTableAsset;
}
