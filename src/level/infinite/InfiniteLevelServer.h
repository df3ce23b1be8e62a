#pragma once
// What the game server is asked about the levels that follow the last one. Their rounds are the same for all players,
// with a number and an end that only the server tells: nobody wins by his phone's clock. A game that has no server goes
// by the player's own: a round lasts from Monday, 16:00 UTC, to the next, and he is alone in it.
#include <optional>
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/loop/Task.h"
#include "social/SocialPlayer.h"

namespace level {

struct InfiniteLevelUserData : social::SocialPlayer {
  std::string type = "player";  // others are simulated: "robot_A", "fake"
  int rank = 1;
  int current_level = 0;  // won in this round
  int current_badge = 0;  // cups
  FIELDS(user_id, user_name, is_season_vip, avatar, avatar_frame_id, avatar_badge_id, name_style_id,
         social_profile, type, rank, current_level, current_badge)
};

// Each is empty when no answer came.
namespace InfiniteLevelServer {

struct Round {
  int number = 0;
  double secondsLeft = 0;
};
engine::Task<std::optional<Round>> AskRound();

struct Entry {
  std::string group;
  int userRound = 0;        // as the group has it
  std::vector<int> levels;  // none: those of the table
};
engine::Task<std::optional<Entry>> Enter();  // the running round; once more, it says the same

// Of the round that the player has entered last, as it stands or has ended.
struct Group {
  std::string name;
  int userRound = 0;
  std::vector<InfiniteLevelUserData> players;  // none: the server has forgotten it
};
engine::Task<std::optional<Group>> AskGroup();
engine::Task<bool> ReportWins(int level, int cups);  // whether it was told

core::DateTime NextStart(const core::DateTime& now);  // Monday, 16:00 UTC

}  // namespace InfiniteLevelServer

}  // namespace level
