#pragma once
// Purchases: the history of them, and what the player's purchase group is worked out from.
#include "core/NamedEnum.h"
#include "db/Rows.h"
#include "db/Tables.h"

namespace db {

// What the shop makes of a player.
NAMED_ENUM(UserPurchaseGroupTag, int, Unknown, Unpaid, Possible_High_Value, Ungroup, High_Value, Medium_Price,
           Small_Price, Super_Value, Loss_High_Value, Loss_Small_Value)

class GoodsPurchaseInfoDB : public PrefsDB {
 public:
  GoodsPurchaseInfoDB();
  ~GoodsPurchaseInfoDB() override;
  void OnLoaded() override;
  void ResetData() override;

  Pref<int> AppUpgradeToGroupStrategyVersion{this, "CheckedAppUpgradeToGroupStrategyVersion"};
  Pref<db::UserPurchaseGroupTag> UserPurchaseGroupTag{this, "UserPurchaseGroupTag"};
  Pref<db::UserPurchaseGroupTag> UserDynamicPurchaseGroupTag{this, "UserDynamicPurchaseGroupTag"};
  Pref<int> FirstPurchaseArchiveLevel{this, "FirstPurchaseArchiveLevel"};
  // The next two are read by no feature any more; players have them.
  Pref<int> HitBottomAddStepsTotalCount{this, "HitBottomAddStepsTotalCount"};
  Pref<int> HitBottomAddStepsOneDayCount{this, "HitBottomAddStepsOneDayCount"};
  Pref<int> HitBottomAddStepsPurchaseSuccessCount{this, "HitBottomAddStepsPurchaseSuccessCount"};
  // The next five are read by no feature any more; players have them.
  Pref<int> SpendGemOneDayCount{this, "SpendGemOneDayCount"};
  Pref<int> AddFiveByGemOneDayCount{this, "AddFiveByGemOneDayCount"};
  Pref<bool> AddFiveGiftBagIsBuy{this, "AddFiveGiftBagIsBuy"};
  Pref<int> MaxLevelFailOneDayCount{this, "MaxLevelFailOneDayCount"};
  Pref<int> AddFiveGiftBagSameRankShowTimes{this, "AddFiveGiftBagSameRankShowTimes"};
  Pref<float> Purchase_Max_5_Price{this, "s_Purchase_Max_5_Price", -1};
  Pref<float> Purchase_Max_Price{this, "s_Purchase_Max_Price", -1};
  Pref<float> Purchase_Max_Shop_Price{this, "s_Purchase_Max_Shop_Price", -1};
  // Read by no feature any more; players have it.
  Pref<float> Purchase_Max_Weekend_Price{this, "s_Purchase_Max_Weekend_Price", -1};
  Pref<int> Purchase_DoubleGiftBags_LastUpgradeTime{this, "s_Purchase_DoubleGiftBags_LastUpgradeTime"};

  // The history, oldest first. A purchase reaches the database at once.
  const std::vector<SqlGoodsPurchaseInfo>& Purchases() const { return m_purchases.All(); }
  void AddGoodsPurchaseInfo(const SqlGoodsPurchaseInfo& info);

  // --- read by no feature any more; players have them ---
  Pref<int> TriggerGiftBagPopCount{this, "TriggerGiftBagPopCount"};
  Pref<bool> UploadSmallPurchaseTagToVX{this, "UploadSmallPurchaseTagToVX"};

 private:
  Rows<SqlGoodsPurchaseInfo> m_purchases{this};
};

}  // namespace db
