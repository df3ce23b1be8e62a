#pragma once
// What is shown of players between whom somebody chooses.
#include <string>

#include "core/NamedEnum.h"

namespace account {

struct AccountBasicInfo {
  int GoldCount = 0, MaxLevel = 1;
  bool HasData() const { return GoldCount > 0 || MaxLevel > 1; }  // or he has just begun
};

struct AccountComparisonData {
  AccountBasicInfo CurrentAccount, ThirdPartyAccount;  // of this phone, and the one that is to come
};

// The same person on both kinds of phones.
NAMED_ENUM(CrossPlatformDataStatus, int32_t, NoDataOnBothPlatforms, OnlyCurrentPlatformHasData,
           OnlyOtherPlatformHasData, BothPlatformsHaveData)
struct CrossPlatformDataInfo {
  std::string CurrentDevicePlatform = "Android", OtherDevicePlatform = "iOS";
  AccountBasicInfo CurrentPlatformAccount, OtherPlatformAccount;
  CrossPlatformDataStatus Status() const {
    return CrossPlatformDataStatus(CurrentPlatformAccount.HasData() + 2 * OtherPlatformAccount.HasData());
  }
};

}  // namespace account
