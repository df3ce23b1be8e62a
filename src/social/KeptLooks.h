#pragma once
// How a player looks, in the record of an event that keeps him under names of its own. The record says which of its
// fields they are, and all go over at once:
//
//   struct WeeklyContestRobotRankData : Record {
//     ...
//     auto Looks() { return std::tie(id, name, vip, headIconId, headFrameId, badgeId, nameStyleId); }
//   };
//   robot.Looks() = social::LooksOf(face->BasicInfo());   // or of a SocialPlayer
//   social::LooksOf(row) = robot.Looks();
#include <tuple>

#include "player/PlayerBasicInfo.h"
#include "social/SocialPlayer.h"

namespace social {

inline auto LooksOf(SocialPlayer& player) {
  return std::tie(player.user_id, player.user_name, player.is_season_vip, player.avatar,
                  player.avatar_frame_id, player.avatar_badge_id, player.name_style_id);
}
inline auto LooksOf(player::PlayerBasicInfo& player) {
  return std::tie(player.userId, player.userName, player.isSeasonVip, player.headIconId, player.headFrameId,
                  player.badgeId, player.nameStyleId);
}

struct KeptAccount : storage::Record {
  storage::StorageField<std::string> platform{this, "platform", 1}, user_name{this, "user_name", 2},
      avatar{this, "avatar", 3};
};

// The accounts elsewhere that he shows: player.socialProfile = told.social_profile, and back.
class KeptAccounts : public storage::StorageList<KeptAccount> {
 public:
  using StorageList::StorageList;
  KeptAccounts& operator=(const std::vector<SocialProfileData>& accounts) {
    Clear();
    for (const SocialProfileData& account : accounts) {
      KeptAccount& kept = Add();
      kept.platform = account.platform;
      kept.user_name = account.user_name;
      kept.avatar = account.avatar;
    }
    return *this;
  }
  operator std::vector<SocialProfileData>() const {
    std::vector<SocialProfileData> accounts;
    for (const KeptAccount& kept : *this) accounts.push_back({kept.platform, kept.user_name, kept.avatar});
    return accounts;
  }
};

}  // namespace social
