#pragma once
// A player as others see him: in a team, on a board, among friends and in events. Every list that a server sends reads
// its rows alike:
//
//   struct M3UnionMember : SocialPlayer { int job = 0; ... };
//   M3UnionMember member;
//   member.Read(row);
//   head->SetupPlayerHead(member);
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Json.h"

namespace social {

// An account elsewhere that a player shows.
struct SocialProfileData {
  std::string platform, user_name, avatar;
  FIELDS(platform, user_name, avatar)
  bool operator==(const SocialProfileData&) const = default;
};

std::string DefaultPlayerName();  // of those who haven't chosen one yet

struct SocialPlayer {
  std::string user_id, user_name;
  int main_level = 0, infinite_badge = 0;  // won in the infinite levels
  bool is_season_vip = false;
  int avatar = 0;  // -1: the picture of the social account
  int avatar_frame_id = 0, avatar_badge_id = 0, name_style_id = 0;
  std::vector<SocialProfileData> social_profile;
  bool operator==(const SocialPlayer&) const = default;

  void Read(const engine::Json& row);       // what the row leaves out becomes empty
  int GetNameStyleId(int defaultId) const;  // the usual one of the place where the name stands
  bool IsRobot() const { return user_id.starts_with('R') || user_id.starts_with('r'); }  // simulated
};

}  // namespace social
