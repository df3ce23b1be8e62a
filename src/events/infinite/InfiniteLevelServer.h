#pragma once
// What the game server says of the rounds that follow the last level. The default is what the game does without
// one: a round lasts from Monday, 16:00 UTC, to the next, and nobody else takes part.
#include <string>
#include <vector>

#include "core/ServiceBase.h"
#include "engine/base/Fields.h"

namespace events {

struct InfiniteLevelUserData {
  std::string user_id, type = "player", name;
  int rank = 1;
  int current_level = 0;  // won in this round
  int current_badge = 0;  // cups
  int avatar = 0, avatar_frame = 0;
  FIELDS(user_id, type, name, rank, current_level, current_badge, avatar, avatar_frame)
};

class InfiniteLevelServer : public core::ServiceBase<InfiniteLevelServer> {
 public:
  struct Round {
    int number = 0;
    double secondsLeft = 0;
  };
  virtual Round CurrentRound();
  virtual std::vector<int> Levels() { return {}; }                           // none: those of the table
  virtual std::vector<InfiniteLevelUserData> OthersOfGroup() { return {}; }  // the player has been put there
  virtual bool IsBetterGroup() { return false; }
  virtual void PostUpgrade(const InfiniteLevelUserData& /*self*/) {}  // a level was won
};

}  // namespace events
