#pragma once
// A player, real or simulated, as others see them. Events keep them inside their own records.
#include "storage/StorageModule.h"

namespace player {

struct PlayerBasicInfo : storage::Record {
  storage::StorageField<std::string> userId{this, "userId", 1};
  storage::StorageField<std::string> userName{this, "userName", 2};
  storage::StorageField<int> headIconId{this, "headIconId", 3};
  storage::StorageField<int> headFrameId{this, "headFrameId", 4};
  storage::StorageField<int> badgeId{this, "badgeId", 5};
  storage::StorageField<bool> isSeasonVip{this, "isSeasonVip", 6};
  storage::StorageField<int> nameStyleId{this, "nameStyleId", 7};
  storage::StorageField<int> level{this, "level", 8};
};

}  // namespace player
