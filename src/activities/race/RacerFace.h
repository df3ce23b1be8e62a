#pragma once
// How a simulated rival looks, for events that keep their racers as texts.
#include <string>

#include "social/LeaderboardCells.h"

namespace player {
struct PlayerBasicInfo;
}

namespace activities {

struct RacerFace {
  std::string Name, UserId, ClanId;
  bool IsSeasonVip = false;
  int HeadIconId = 0, HeadFrameId = 0, BadgeId = 0, NameStyleId = 0;

  static RacerFace Of(const player::PlayerBasicInfo& face);
  int GetNameStyleId() const;
  social::PlayerLeaderboardCellData Looks() const;
  bool operator==(const RacerFace&) const = default;
};

}  // namespace activities
