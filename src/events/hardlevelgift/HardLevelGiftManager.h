#pragma once
// A pack that helps with a super hard level: before the player begins one, or after it was lost in spite of more
// moves. Not again for the same level, and not for a player who has boosters without end.
#include <functional>

#include "activities/ForEvents.h"
#include "activities/IActivity.h"
#include "shop/offers/OfferPage.h"
#include "storage/StorageDictionary.h"
#include "storage/StorageList.h"
#include "storage/StorageModule.h"

namespace events {

struct HardLevelGiftData : storage::StorageModule<HardLevelGiftData> {
  static constexpr auto ModuleKey = "HardLevelGiftData";
  static constexpr auto Cloud = storage::UserDataType::hardlevelgift;
  storage::StorageDictionary<int, int> PopRecordMap{this, "PopRecordMap", 1};  // level: how often it came
  storage::StorageDictionary<int, int> PurchasedLevelMap{this, "PurchasedLevelMap", 2};
  storage::StorageField<int> LastPopLevel{this, "LastPopLevel", 3};
  storage::StorageList<int> SkipedSuperHardLevels{this, "SkipedSuperHardLevels", 4};  // since then
};

struct HardLevelGiftTableData {
  int id = 0;
  int rank = 0;  // the price step
  int shopid = 0;
  FIELDS(id, rank, shopid)
};
using HardLevelGiftTable = config::Table<HardLevelGiftTableData, &HardLevelGiftTableData::id>;

class HardLevelGiftManager : public IActivity,
                             public core::SingletonBase<HardLevelGiftManager>,
                             public shop::Offer {
 public:
  enum class OpenType { ClickLevelBtn, AddFiveFailedBackHome, Level8PassedBackHome };

  HardLevelGiftManager();
  static bool IsOpen();
  // False: there is nothing to show. Else it calls back once its page has gone.
  bool TryPopGift(OpenType openType, std::function<void()> then = {});
  void OnLevelBegins() override { m_hadMoreMoves = false; }
  void OnLevelEnds(LevelEnd end) override;
  std::string PageFrom() const;

  std::vector<int> ShopIds() const override;
  std::string Run() const override;  // the level that it is for
  double SecondsOffered() const override { return -1; }
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"HardLevelOffer_Page_Show", "HardLevelOffer_Page_Close"}; }
  void ReportShown(const std::string& from) const override;

 private:
  bool IsDue(OpenType openType) const;
  bool PopGift(OpenType openType, std::function<void()> then);
  void OnNewDay();
  void OnMoreMoves(int, bool) { m_hadMoreMoves = true; }
  bool m_hadMoreMoves = false;  // in the level that is played
  int m_rank = 1;
  OpenType m_openType = OpenType::ClickLevelBtn;
};

class UICtrlHardLevelGift : public shop::OfferPageOf<UICtrlHardLevelGift, HardLevelGiftManager> {
  std::string PageFrom() const override { return HardLevelGiftManager::Instance().PageFrom(); }
  shop::PurchaseFrom BoughtFrom() const override { return shop::PurchaseFrom::ShowClick; }  // it has no icon
};

}  // namespace events

namespace config::GameTable {
inline events::HardLevelGiftTable HardLevelGiftTableAsset;
}
