#pragma once
// Each like brings coins, but only so many times a day.
#include "player/User.h"
#include "storage/StorageModule.h"

namespace social {

struct TeamChatLikeData : storage::StorageModule<TeamChatLikeData> {
  static constexpr auto ModuleKey = "TeamChatLikeData";
  static constexpr auto Cloud = storage::UserDataType::team_chat_like;
  static constexpr int PaidLikes = 25;  // a day

  storage::StorageField<int> dailyLikeCount{this, "dailyLikeCount", 1};
  storage::StorageField<int> dailyLikeDay{this, "dailyLikeDay", 2};  // days since the year 1

  bool IsDailyLimitReached() { return TryResetByDay(), dailyLikeCount >= PaidLikes; }
  void AddLikeCount() {
    TryResetByDay();
    ++dailyLikeCount;
    dailyLikeDay = GetAppTimeDay();
  }

 private:
  static int GetAppTimeDay() { return int(player::User::Instance().LongAppTimeSeconds() / 86400); }
  void TryResetByDay() {
    if (dailyLikeDay == GetAppTimeDay()) return;
    if (dailyLikeCount != 0) dailyLikeCount = 0;
  }
};

}  // namespace social
