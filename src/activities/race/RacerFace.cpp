#include "activities/race/RacerFace.h"

#include "player/PlayerBasicInfo.h"

namespace activities {

RacerFace RacerFace::Of(const player::PlayerBasicInfo& face) {
  return {.Name = face.userName,
          .IsSeasonVip = face.isSeasonVip,
          .HeadIconId = face.headIconId,
          .HeadFrameId = face.headFrameId,
          .BadgeId = face.badgeId,
          .NameStyleId = face.nameStyleId};
}

int RacerFace::GetNameStyleId() const {
  constexpr int kOfSeason = 30001, kUsual = 30008;
  if (NameStyleId == 0) return IsSeasonVip ? kOfSeason : kUsual;
  return NameStyleId < kOfSeason ? kUsual : NameStyleId;
}

social::PlayerLeaderboardCellData RacerFace::Looks() const {
  // Never that of a player without an account, who would see himself in each of them.
  social::PlayerLeaderboardCellData looks;
  looks.user_id = "robot", looks.user_name = Name;
  looks.is_season_vip = IsSeasonVip;
  looks.avatar = HeadIconId;
  looks.avatar_frame_id = HeadFrameId;
  looks.avatar_badge_id = BadgeId;
  looks.name_style_id = GetNameStyleId();
  return looks;
}

}  // namespace activities
