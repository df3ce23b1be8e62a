/*
 * Reads the server's answer on the team's goal, replacing scores, scorers and boosts, while goals
 * go through SetStatus one by one and are merged into a sorted list.
 */
#include "events/teamgoal/M3UnionGVEInfo.h"

#include <algorithm>

#include "engine/base/LooseFields.h"

namespace events {

using engine::ReadLoosely;

GoalStatus M3UnionGVEGoalInfo::Status() const {
  if (status == "unclaimed") return GoalStatus::Unclaimed;
  if (status == "claimed") return GoalStatus::Claimed;
  // A word other than the three known ones counts as Locked.
  return status == "loss" ? GoalStatus::Loss : GoalStatus::Locked;
}

void M3UnionGVEProgress::Read(const engine::Json& data) {
  is_last = ReadLoosely<bool>(data["is_last"]);
  clan_score = ReadLoosely<int>(data["clan_score"]);
  clan_level = ReadLoosely<int>(data["clan_level"]);
  for (const auto& goal : ReadLoosely<std::vector<M3UnionGVEGoalInfo>>(data["goal_info"]))
    SetStatus(goal.goal, goal.status);
  clan_users_score = TeamScorer::List(data["clan_users_score"]);
  boost_tag = ReadLoosely<std::string>(data["boost_tag"]);
  is_boost = ReadLoosely<bool>(data["is_boost"]);
  boost_list = ReadLoosely<std::vector<int>>(data["boost_list"]);
}

void M3UnionGVEProgress::SetStatus(int goal, const std::string& status) {
  // A known goal only changes its status. A new one is added and the list sorted again, so a goal
  // stands there once; numbers below 1 are not added.
  const auto known = std::ranges::find(goal_info, goal, &M3UnionGVEGoalInfo::goal);
  if (known != goal_info.end()) {
    known->status = status;
  } else if (goal > 0) {
    goal_info.push_back({goal, status});
    std::ranges::sort(goal_info, {}, &M3UnionGVEGoalInfo::goal);
  }
}

}  // namespace events
