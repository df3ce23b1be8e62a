/*
 * Turns a player's basic info into the plain values of a simulated rival, and those values into
 * the cell data that leaderboard rows draw. Draw makes a batch from generated players, passing
 * each through Of.
 */
#include "activities/race/RacerFace.h"

#include "player/PlayerBasicInfo.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotUtils.h"

namespace activities {

RacerFace RacerFace::Of(const player::PlayerBasicInfo& face) {
  // UserId and ClanId are not set here, so they stay empty, also in the faces that Draw returns.
  return {.Name = face.userName,
          .IsSeasonVip = face.isSeasonVip,
          .HeadIconId = face.headIconId,
          .HeadFrameId = face.headFrameId,
          .BadgeId = face.badgeId,
          .NameStyleId = face.nameStyleId};
}

std::vector<RacerFace> RacerFace::Draw(int count) {
  std::vector<RacerFace> faces;
  for (const auto& face : social::RobotUtils::GenerateRandomPlayerInfoList(count, 1))
    faces.push_back(Of(face->BasicInfo()));
  return faces;
}

social::PlayerLeaderboardCellData RacerFace::Looks() const {
  constexpr int kUsualNameStyle = 30008;
  // Never that of a player without an account, who would see himself in each of them.
  social::PlayerLeaderboardCellData looks;
  looks.user_id = "robot", looks.user_name = Name;
  looks.is_season_vip = IsSeasonVip;
  looks.avatar = HeadIconId;
  looks.avatar_frame_id = HeadFrameId;
  looks.avatar_badge_id = BadgeId;
  looks.name_style_id = NameStyleId;
  // Asked only after the rival's own style is in place; the answer, with the usual style passed
  // along, replaces it.
  looks.name_style_id = looks.GetNameStyleId(kUsualNameStyle);
  return looks;
}

}  // namespace activities
