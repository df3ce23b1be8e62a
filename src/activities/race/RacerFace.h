#pragma once
// How a simulated rival looks, for events that keep their racers as texts or as plain values.
#include <string>
#include <vector>

#include "social/LeaderboardCells.h"

namespace player {
struct PlayerBasicInfo;
}

namespace activities {

struct RacerFace {
  std::string Name, UserId, ClanId;
  bool IsSeasonVip = false;
  int HeadIconId = 0, HeadFrameId = 0, BadgeId = 0, NameStyleId = 0;
  FIELDS(Name, UserId, IsSeasonVip, HeadIconId, HeadFrameId, BadgeId, NameStyleId)  // as records number them

  static RacerFace Of(const player::PlayerBasicInfo& face);
  static std::vector<RacerFace> Draw(int count);  // all different
  social::PlayerLeaderboardCellData Looks() const;
  bool operator==(const RacerFace&) const = default;
};

}  // namespace activities
