#pragma once
// The looks that the player has chosen and owns: head icons, frames, badges and name styles. The "new" lists
// hold what the player hasn't looked at yet.
#include "storage/StorageModule.h"

namespace player {

struct UserAvatarData : storage::StorageModule<UserAvatarData> {
  static constexpr auto ModuleKey = "UserAvatarData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::user_avatar, storage::CsDataPriority::First,
                                           storage::CsDataPriority::First, 1};

  storage::StorageList<int> unlockedFrameList{this, "unlockedFrameList", 4};
  storage::StorageList<int> newFrameList{this, "newFrameList", 5};
  storage::StorageField<int> curBadge{this, "curBadge", 6};  // 0: none chosen
  storage::StorageList<int> badgeList{this, "badgeList", 7};
  storage::StorageList<int> newBadgeList{this, "newBadgeList", 8};
  storage::StorageField<int> curNameStyle{this, "curNameStyle", 9};  // 0: none chosen
  storage::StorageList<int> nameStyleList{this, "nameStyleList", 10};
  storage::StorageList<int> newNameStyleList{this, "newNameStyleList", 11};
  storage::StorageList<int> achievementUnlockFrameList{this, "achievementUnlockFrameList", 12};

  bool HasNewLooks() const {
    return newFrameList.Count() + newBadgeList.Count() + newNameStyleList.Count() > 0;
  }
  void TryUpgrade2Proto() override { UpgradeTextTable(); }

  // --- read by no feature any more; players have them ---
  storage::StorageField<int> curHead{this, "curHead", 1};
  storage::StorageField<int> curFrame{this, "curFrame", 2};
  storage::StorageField<int> curVipFrame{this, "curVipFrame", 3};
};

}  // namespace player
