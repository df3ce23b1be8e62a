#pragma once
// A member of a team, and what he has brought to it in a round. All team events read their lists by it.
#include "social/teams/TeamRecords.h"

namespace activities {

struct TeamScorer : social::M3UnionMember {
  int level = 0;       // won in this round
  std::string status;  // "normal", or why he isn't among the others
  FIELDS(user_id, user_name, main_level, infinite_badge, is_season_vip, avatar, avatar_frame_id,
         avatar_badge_id, name_style_id, social_profile, job, score, medal, level, status)

  static std::vector<TeamScorer> List(const engine::Json& rows);
  bool IsSelf() const;
  bool IsForbidden() const { return status == "forbidden"; }  // he has played for another team in this round
  bool TakesPart() const { return status != "not_participating" && !IsForbidden(); }
};

int PlaceOfPlayer(const std::vector<TeamScorer>& scorers);  // from 1 on; 0: he isn't on the list

}  // namespace activities
