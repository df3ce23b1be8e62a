#pragma once
// Who comes back after days away finds a gift for each of the next days.
#include <optional>

#include "config/Table.h"
#include "core/SingletonBase.h"
#include "core/time/DateTime.h"
#include "rewards/RewardData.h"
#include "storage/StorageList.h"
#include "storage/StorageModule.h"

namespace events {

struct RewardBackTableData {
  int ID = 0;                     // 1 to 4, and again: for reports
  int DaysOfLeftGame = 0;         // away at least so long
  int MaxLevel = 0;               // and as far as this
  std::vector<int> RewardIDList;  // a bundle for each day
  int TitleStringID = 0, ContentStringID = 0;
  float TotalCharge = 0;  // dollars paid, at least
  static constexpr bool CountedLists = true;
  FIELDS(ID, DaysOfLeftGame, MaxLevel, RewardIDList, TitleStringID, ContentStringID, TotalCharge)
};
using RewardBackTable = config::Table<RewardBackTableData, &RewardBackTableData::ID>;

struct BackGiftData : storage::StorageModule<BackGiftData> {
  static constexpr auto ModuleKey = "BackGiftData";
  static constexpr auto Cloud = storage::UserDataType::back_gift;
  storage::StorageField<std::string> ActiveTime{this, "ActiveTime", 1};         // when it began
  storage::StorageField<std::string> LastPopTime{this, "LastPopTime", 2};       // when he left it last
  storage::StorageList<int> ClaimRewardDayList{this, "ClaimRewardDayList", 3};  // from 1 on
  storage::StorageList<int> RewardList{this, "RewardList", 4};
  storage::StorageField<int> LeaveDays{this, "LeaveDays", 5};
  storage::StorageField<int> PurchaseLv{this, "PurchaseLv", 6};
  storage::StorageField<bool> IsLastDaySeen{this, "IsLastDaySeen", 200};
};

class RewardBackManager : public core::SingletonBase<RewardBackManager> {
 public:
  void CheckPopWelcomeBack();  // at home, and once it is known how long the player was away

  enum class DayState { Locked, Ready, Claimed };
  DayState StateOf(int day) const;     // from 1 on
  rewards::RewardList Claim(int day);  // given and marked in one step; none when it can't be had

 private:
  friend class core::SingletonBase<RewardBackManager>;
  RewardBackManager();
  void Begin(const RewardBackTableData& row);
  void TryPopWelcomeBack();
  void OnPageLeft();
  rewards::RewardList ClaimAll();
  void Clear();
  static bool IsLastDay();
  static int DaysSinceBegin();  // below 0: it hasn't begun
};

}  // namespace events

namespace config::GameTable {
inline events::RewardBackTable RewardBackTableAsset;
}
