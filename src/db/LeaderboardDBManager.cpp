/*
 * Empties the leaderboard tables, and packs the accounts a player shows into one blob and out
 * again. Writer and reader have to agree on the layout: a count, then platform, user_name and
 * avatar of each profile.
 */
#include "db/LeaderboardDBManager.h"

#include "config/BinaryHelper.h"

namespace db {

// A new leaderboard table needs a line here, or its rows outlive the clearing.
void LeaderboardDBManager::ClearAll() {
  auto& manager = DBManager::Instance();
  manager.DeleteAll<SqlLeaderboardFriendData>();
  manager.DeleteAll<SqlLeaderboardPlayerLocalData>();
  manager.DeleteAll<SqlLeaderboardPlayerGlobalData>();
  manager.DeleteAll<SqlLeaderboardTeamLocalData>();
  manager.DeleteAll<SqlLeaderboardTeamGlobalData>();
  manager.DeleteAll<SqlLeaderboardApplyAddFriendData>();
  manager.DeleteAll<SqlLeaderboardRecommendFriendData>();
}

Blob LeaderboardDBManager::SerializeSocialProfile(const std::vector<SocialProfileData>& profiles) {
  config::BinaryHelper out;
  out.WriteCount(profiles.size());
  for (const SocialProfileData& profile : profiles) {
    out.Write(profile.platform);
    out.Write(profile.user_name);
    out.Write(profile.avatar);
  }
  return {out.GetBytes()};
}

std::vector<SocialProfileData> LeaderboardDBManager::ReadSocialProfile(const Blob& blob) {
  std::vector<SocialProfileData> profiles;
  // An empty blob holds not even a count, and stands for no profiles.
  if (blob.bytes.empty()) return profiles;
  config::BinaryHelper in(blob.bytes);
  for (size_t left = in.ReadCount(12); left > 0; --left) {
    SocialProfileData& profile = profiles.emplace_back();
    profile.platform = in.ReadString();
    profile.user_name = in.ReadString();
    profile.avatar = in.ReadString();
  }
  return profiles;
}

}  // namespace db
