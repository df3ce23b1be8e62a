/*
 * Reads a player from a server's row, whose field names differ from list to list, and settles the
 * name and style to show. Read tries the known names of each field by way of Take.
 */
#include "social/SocialPlayer.h"

#include "config/GameTable.h"
#include "engine/base/LooseFields.h"
#include "player/User.h"
#include "social/OwnUserId.h"
#include "social/WordFilter.h"

namespace social {
namespace {

using engine::Json;

// Lists of friends put "friend_" before most names.
template <class T>
void Take(const Json& row, std::initializer_list<std::string_view> names, T& value) {
  // Cleared first, so that an object read a second time keeps nothing of the row before.
  value = {};
  for (std::string_view name : names) {
    // The first name found wins, and later ones aren't looked at.
    if (const Json* found = row.Find(name)) return engine::ReadLoosely(*found, value);
  }
}

}  // namespace

std::string DefaultPlayerName() { return config::GameTable::GetStr(21224); }

const std::string& OwnUserId() { return player::User::Instance().QNServer_UserID; }

void SocialPlayer::Read(const Json& row) {
  Take(row, {"user_id", "friend_user_id"}, user_id);
  Take(row, {"user_name", "friend_name"}, user_name);
  Take(row, {"main_level", "friend_main_level"}, main_level);
  Take(row, {"infinite_badge", "badge", "friend_infinite_badge"}, infinite_badge);
  Take(row, {"is_season_vip"}, is_season_vip);
  Take(row, {"avatar", "friend_avatar"}, avatar);
  Take(row, {"avatar_frame_id"}, avatar_frame_id);
  Take(row, {"avatar_badge"}, avatar_badge_id);
  Take(row, {"name_style"}, name_style_id);
  Take(row, {"social_profile", "friend_social_profile"}, social_profile);
  user_name = user_name.empty() ? DefaultPlayerName() : engine::CutText(std::move(user_name), kLongestName);
}

int SocialPlayer::GetNameStyleId(int defaultId) const {
  // A season VIP who has chosen no style (0) gets that of the pass; whatever isn't above the
  // default style gives way to defaultId.
  const int style =
      name_style_id == 0 && is_season_vip ? player::User::SEASON_VIP_NAME_STYLE_ID : name_style_id;
  return style > player::User::DEFAULT_NAME_STYLE_ID ? style : defaultId;
}

}  // namespace social
