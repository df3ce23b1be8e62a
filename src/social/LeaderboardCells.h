#pragma once
// The rows of leaderboards and friend lists, as the game server sends them and the screens show them.
#include <string>

#include "social/SocialPlayer.h"

namespace social {

struct PlayerLeaderboardCellData : SocialPlayer {
  int rank = 0;  // 1 is the best
  std::string clan_name, clan_id;
  bool is_paid = false;
  std::string icon;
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
