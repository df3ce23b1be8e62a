#pragma once
// A team and its members, as the game server tells of them.
#include "social/SocialPlayer.h"

namespace social {

enum class TeamJob { Member, Leader, CoLeader };  // as the server counts them

struct M3UnionItem {
  enum { Open = 1, Closed = 2 };
  static constexpr int Room = 50;  // for members

  std::string clan_id, clan_name, chairman_name;
  std::string icon;   // a badge of TeamIconTable
  std::string intro;  // what the team says of itself
  int level = 0;      // that a player must have reached to join
  int open = Open, num = Room;
  int members = 0, online_num = 0;
  int64_t create_time = 0;
  int score = 0, activeness = 0, help_number_weekly = 0, group_tag = 0;
  std::string tag;  // for the order of recommended ones
  int job = 0;      // the player's own there: a TeamJob; others count as co-leaders
  FIELDS(clan_id, clan_name, chairman_name, icon, intro, level, open, num, members, online_num, create_time,
         score, activeness, help_number_weekly, group_tag, tag, job)

  static M3UnionItem From(const engine::Json& row);
  bool IsSameUnion(const std::string& clanId) const { return !clan_id.empty() && clan_id == clanId; }
};

struct M3UnionMember : SocialPlayer {
  static constexpr int Applicant = -1;  // as `job`: has asked to join
  int job = 0, help_number = 0, score = 0, medal = 0;
  FIELDS(job, help_number, score, medal)  // beside what all players have
  static M3UnionMember From(const engine::Json& row);
  std::pair<int, int> Reached() const { return {main_level, infinite_badge}; }  // by which they are ranked
  bool IsApplicant() const { return job == Applicant; }
  bool IsLeader() const { return job == int(TeamJob::Leader); }
  bool IsCoLeader() const { return job > int(TeamJob::Leader); }
};

}  // namespace social
