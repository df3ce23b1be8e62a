/*
 * Turns the rows of the leaderboard database into the cells that screens show, and back. Load and
 * Store in the header call Copy for each row or cell; the accounts a player shows go into one
 * column as a blob. MayStore is asked before anything is queued for writing.
 */
#include "social/LeaderboardDBManager.h"

#include "config/BinaryHelper.h"
#include "player/User.h"
#include "storage/StorageManager.h"

namespace social {
namespace {

// The count comes first, then three strings for each account. Nothing in the blob names them, so
// ReadSocialProfile must read in this very order; a change to one needs the same in the other.
db::Blob SerializeSocialProfile(const std::vector<SocialProfileData>& profiles) {
  config::BinaryHelper out;
  out.WriteCount(profiles.size());
  for (const SocialProfileData& profile : profiles) {
    out.Write(profile.platform);
    out.Write(profile.user_name);
    out.Write(profile.avatar);
  }
  return {out.GetBytes()};
}

std::vector<SocialProfileData> ReadSocialProfile(const db::Blob& blob) {
  std::vector<SocialProfileData> profiles;
  // An empty blob has not even a count to read, and means no accounts.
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

}  // namespace

// Rows and cells of strangers pass through here as their base; Load and Store add SourceType and
// FriendsNum themselves.
void LeaderboardDBManager::Copy(const db::SqlLeaderboardPlayerBaseDataData& row,
                                PlayerLeaderboardCellData& cell) {
  cell.rank = row.Rank;
  cell.user_id = row.ID, cell.user_name = row.Name;
  cell.clan_id = row.ClanID, cell.clan_name = row.ClanName;
  cell.infinite_badge = row.InfiniteBadge, cell.main_level = row.MainLevel;
  cell.is_paid = row.IsPaid, cell.is_season_vip = row.IsSeasonVip;
  cell.icon = row.Icon, cell.avatar = row.Avatar;
  cell.avatar_frame_id = row.Frame, cell.avatar_badge_id = row.AvatarBadgeId;
  cell.name_style_id = row.NameStyleId;
  cell.social_profile = ReadSocialProfile(row.SocialProfile);
}
// The counterpart of the Copy above: a field added to one and not the other is lost between
// storing and loading.
void LeaderboardDBManager::Copy(const PlayerLeaderboardCellData& cell,
                                db::SqlLeaderboardPlayerBaseDataData& row) {
  row.Rank = cell.rank;
  row.ID = cell.user_id, row.Name = cell.user_name;
  row.ClanID = cell.clan_id, row.ClanName = cell.clan_name;
  row.InfiniteBadge = cell.infinite_badge, row.MainLevel = cell.main_level;
  row.IsPaid = cell.is_paid, row.IsSeasonVip = cell.is_season_vip;
  row.Icon = cell.icon, row.Avatar = cell.avatar;
  row.Frame = cell.avatar_frame_id, row.AvatarBadgeId = cell.avatar_badge_id;
  row.NameStyleId = cell.name_style_id;
  row.SocialProfile = SerializeSocialProfile(cell.social_profile);
}

void LeaderboardDBManager::Copy(const db::SqlLeaderboardTeamBaseDataData& row,
                                TeamsLeaderboardCellData& cell) {
  // Filled by position, so this follows the order of fields in TeamsLeaderboardCellData: Name goes
  // to clan_name and ID to clan_id.
  cell = {row.Rank, row.Icon, row.Name, row.ID, row.Members, row.Score, row.Region};
}
void LeaderboardDBManager::Copy(const TeamsLeaderboardCellData& cell,
                                db::SqlLeaderboardTeamBaseDataData& row) {
  row.Rank = cell.rank, row.Icon = cell.icon, row.Name = cell.clan_name, row.ID = cell.clan_id;
  row.Members = cell.members, row.Score = cell.score, row.Region = cell.region;
}

// Until the restart that follows, the game still hears of the player before.
bool LeaderboardDBManager::MayStore() {
  return !player::User::Instance().IsClearingUserData && !storage::StorageManager::Instance().IsClosed();
}

}  // namespace social
