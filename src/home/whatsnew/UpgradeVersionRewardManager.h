#pragma once
// Tells what is new once the game was updated, with a gift: for each row of UpgradeNoticeTable once. Who begins
// with a version has nothing to be told of it. And a second gift, for players who have come far.
#include <string>

#include "core/SingletonBase.h"
#include "home/whatsnew/UpgradeNoticeTable.h"
#include "rewards/RewardData.h"
#include "storage/StorageModule.h"

namespace home {

struct UpgradeVersionRewardData : storage::StorageModule<UpgradeVersionRewardData> {
  static constexpr auto ModuleKey = "UpgradeVersionRewardData";
  // What the cloud keeps of it: Register.cpp.
  storage::StorageField<bool> hasPendingUpgradeCheck{this, "hasPendingUpgradeCheck", 1};
  storage::StorageField<int> lastClaimedUpgradeVersion{this, "lastClaimedUpgradeVersion", 2};  // of the row
  storage::StorageField<int> cachedPreviousVersionCode{this, "cachedPreviousVersionCode", 3};  // -1: none
  storage::StorageField<bool> shouldSkipCurrentUpgrade{this, "shouldSkipCurrentUpgrade", 4};
};

class UpgradeVersionRewardManager : public core::SingletonBase<UpgradeVersionRewardManager> {
 public:
  // The game was updated; or installed, when there is nothing to check.
  void StartUpgradeCheck(bool needCheck, const std::string& previousVersionCodeStr, bool skipCurrentUpgrade);
  void TryShowUpgradeNotice();
  void ShowVersionUpgradeReward(int rewardId, int textId);

  static int ParseVersionCode(const std::string& text);  // -1 when it is no number

 private:
  using Row = config::UpgradeNoticeTableData;
  static const Row* CurrentRow();
  bool AlreadyClaimed() const;
  void MarkCurrentVersionAsClaimed();
  void SetClaimedVersionCode(const Row& row);
  void ClearCheckMark();
  void DoUpgradeCheck();
  void ShowUpgradeNoticeUI(const Row& row, const rewards::RewardList& given);
};

}  // namespace home
