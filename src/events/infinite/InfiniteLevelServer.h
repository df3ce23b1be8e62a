#pragma once
// What the game server says of the rounds that follow the last level. The default is what the game does without
// one: a round lasts from Monday, 16:00 UTC, to the next, and nobody else takes part.
#include <string>
#include <vector>

#include "app/EventDispatcher.h"
#include "core/ServiceBase.h"
#include "engine/base/Fields.h"
#include "social/SocialPlayer.h"

namespace events {

struct InfiniteLevelUserData : social::SocialPlayer {
  int rank = 1;
  int current_level = 0;  // won in this round
  int current_badge = 0;  // cups
  FIELDS(user_id, user_name, is_season_vip, avatar, avatar_frame_id, avatar_badge_id, name_style_id,
         social_profile, rank, current_level, current_badge)
};

class InfiniteLevelServer : public core::ServiceBase<InfiniteLevelServer> {
 public:
  struct Round {
    int number = 0;
    double secondsLeft = 0;
  };
  virtual Round CurrentRound();
  virtual std::vector<int> Levels() { return {}; }  // none: those of the table
  virtual bool IsBetterGroup() { return false; }

  // Tells how far the player is, and asks how far the others are: OnInfiniteLevelGroupKnown comes with the answer.
  virtual void Update(const InfiniteLevelUserData& /*self*/) {}
  virtual std::vector<InfiniteLevelUserData> OthersOfGroup() { return {}; }
  // Nobody in the group of that round, which is over, wins anything more: the places stand.
  virtual bool AreRanksFinal(int /*round*/) { return true; }
};

namespace event {
inline constexpr app::Event<> OnInfiniteLevelGroupKnown{"OnInfiniteLevelGroupKnown"};
}

}  // namespace events
