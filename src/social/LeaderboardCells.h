#pragma once
// The rows of leaderboards and friend lists, as the game server sends them and the screens show them.
#include <string>
#include <vector>

namespace social {

// An account elsewhere that a player shows.
struct SocialProfileData {
  std::string platform, user_name, avatar;
  bool operator==(const SocialProfileData&) const = default;
};

struct PlayerLeaderboardCellData {
  int rank = 0;  // 1 is the best
  std::string user_id, user_name, clan_name, clan_id;
  int infinite_badge = 0, main_level = 0;
  bool is_paid = false, is_season_vip = false;
  std::string icon;
  int avatar = 0, avatar_frame_id = 0, avatar_badge_id = 0, name_style_id = 0;
  std::vector<SocialProfileData> social_profile;
  bool operator==(const PlayerLeaderboardCellData&) const = default;
};

// Somebody recommended as a friend, or asking to be one.
struct PlayerLeaderboardFriendCellData : PlayerLeaderboardCellData {
  int source_type = 0, friends_num = 0;
  bool operator==(const PlayerLeaderboardFriendCellData&) const = default;
};

struct TeamsLeaderboardCellData {
  int rank = 0;
  std::string icon, clan_name, clan_id;
  int members = 0, score = 0;
  std::string region;
  bool operator==(const TeamsLeaderboardCellData&) const = default;
};

}  // namespace social
