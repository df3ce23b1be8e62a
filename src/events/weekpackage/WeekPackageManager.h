#pragma once
// Three packs and a large one, for some days, at prices that suit the player. Whichever is bought first ends it.
#include "activities/UICtrlActivityIcon.h"
#include "shop/offers/OfferPage.h"
#include "storage/StorageModule.h"

namespace events {

struct WeekPackageActivityData : storage::StorageModule<WeekPackageActivityData> {
  static constexpr auto ModuleKey = "WeekPackageActivityData";
  static constexpr auto Cloud = storage::UserDataType::week_package;
  storage::StorageField<int> loopNum{this, "loopNum", 1};  // the run that all this belongs to
  storage::StorageField<bool> isPurchased{this, "isPurchased", 2};
  // Read by no feature any more; players have it.
  storage::StorageField<std::string> eventTimeID{this, "eventTimeID", 3};
  storage::StorageField<int> passLevelCount{this, "passLevelCount", 4};  // begun, until the page was seen
  storage::StorageField<int> eventLevel{this, "eventLevel", 5};          // the price step
};

struct WeekPackageConfigTableData {
  int Tier = 0;
  std::vector<int> ShopIds;  // the packs, the large one last
  FIELDS(Tier, ShopIds)
};
using WeekPackageConfigTable = config::Table<WeekPackageConfigTableData, &WeekPackageConfigTableData::Tier>;

class WeekPackageManager : public shop::OfferOf<WeekPackageManager, WeekPackageActivityData> {
 public:
  WeekPackageManager();
  std::string GetEventTimeIds() const override;
  bool IsOpen() override;
  void OnLevelBegins() override;

  std::vector<int> ShopIds() const override;
  std::string Run() const override { return std::to_string(Data().loopNum); }
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"week_package_show", "week_package_close"}; }
  static int CalculateEventLevel();  // a step above what the last purchases have cost together

 private:
  void OnOpen() override;
  bool IsPageDue() override;
  void OnPageShown() override;
};

class UICtrlWeekPackage : public shop::OfferPageOf<UICtrlWeekPackage, WeekPackageManager> {
  std::string OpenedBy() const override { return CameFrom(); }  // "popup", where others say "pop"
};
class UICtrlIconWeekPackage : public UICtrlActivityIcon<UICtrlIconWeekPackage, WeekPackageManager> {};

}  // namespace events

namespace config::GameTable {
inline events::WeekPackageConfigTable WeekPackageConfigTableAsset;
}
