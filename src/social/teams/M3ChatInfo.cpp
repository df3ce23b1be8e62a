/*
 * Turns a row of JSON into a chat message whose fields the rest can rely on, and answers what the
 * message is to the player. From cuts long texts, fills in missing times and settles the flags
 * that the row doesn't decide. The payload can be compared with another and written back as JSON.
 */
#include "social/teams/M3ChatInfo.h"

#include <algorithm>

#include "core/time/TimeUtils.h"
#include "engine/base/LooseFields.h"
#include "player/User.h"
#include "social/WordFilter.h"

namespace social {

using engine::Json;

bool M3ChatInfo::IsOwn() const { return !user_id.empty() && user_id == OwnUserId(); }

// "Maximum" doesn't speak to Max.
static bool Names(const std::string& text, const std::string& name) {
  // Each hit is tried, not just the first: in "Maximum and Max" the hit at 0 is refused because
  // letters follow, and the one at 12 counts. The name mustn't be empty, which IsToPlayer sees to.
  for (size_t at = text.find(name); at != text.npos; at = text.find(name, at + 1)) {
    if (!IsWordBefore(text, at) && !IsWordAt(text, at + name.size())) return true;
  }
  return false;
}

bool M3ChatInfo::IsToPlayer() const {
  const std::string& name = player::User::Instance().PlayerName;
  const bool isNamed = Is(M3MessageType::Clan_Msg) && !name.empty() && Names(content, name);
  const bool isThanked = !payload.target_user_id.empty() && payload.target_user_id == OwnUserId();
  return !IsOwn() && (isNamed || isThanked);
}

bool M3ChatInfo::IsHelpedBy(const std::string& userId) const {
  return std::ranges::find(user_id_helped, userId) != user_id_helped.end();
}
void M3ChatInfo::AddHelper(const std::string& userId) {
  if (!IsHelpedBy(userId)) user_id_helped.push_back(userId);
}

M3ChatInfo M3ChatInfo::From(const Json& row, int64_t now) {
  auto message = engine::ReadLoosely<M3ChatInfo>(row);
  message.user_name = engine::CutText(std::move(message.user_name), kLongestName);
  message.content = engine::CutText(std::move(message.content), kLongestText);
  // This is one of the FIELDS, so a row could set it, yet it is meant for messages that didn't
  // reach the server.
  message.is_unsent = false;
  // This has to come before the deadline, which is reckoned from time; from a time of 0 the gift
  // would be long over.
  if (message.time < 1) message.time = now;
  if (message.Is(M3MessageType::Self_Share)) {
    message.share_claimed = true;
    if (message.share_deadline < 1) message.share_deadline = message.time + core::TimeUtils::Day2Second;
  }
  const std::string& name = message.payload.name;
  // Interaction is enabled by default, so these two kinds have to be switched off here, whatever
  // the row says.
  if (name == RichMessagePayload::Welcome || name == RichMessagePayload::CardThanks) {
    message.payload.interaction.enabled = false;
  }
  // The first "like" entry replaces likes_count; without one, the count read from the row itself
  // stays.
  for (const Json& reaction : row["reaction_summary"].Items()) {
    if (reaction["reaction_type"].AsString() != "like") continue;
    engine::ReadLoosely(reaction["count"], message.likes_count);
    break;
  }
  return message;
}

// The text_id isn't compared, so the same streak told in other words is still the same.
bool RichMessagePayload::IsSame(const RichMessagePayload& other) const {
  return name == other.name && params.streak_num == other.params.streak_num &&
         params.max_level == other.params.max_level && target_user_id == other.target_user_id;
}

Json RichMessagePayload::ToJson() const {
  Json json = Json::Object{{"name", name}, {"interaction", engine::ToJson(interaction)}};
  // Only a thanks has its text_id at the top level; milestones carry theirs in params. Any other
  // kind is written with name and interaction alone.
  if (name == Streak) {
    json.Set("params", Json::Object{{"streak_num", params.streak_num}, {"text_id", params.text_id}});
  } else if (name == MaxLevel) {
    json.Set("params", Json::Object{{"max_level", params.max_level}, {"text_id", params.text_id}});
  } else if (name == Achievement) {
    json.Set("params", Json::Object{{"text_id", params.text_id}});
  } else if (name == CardThanks) {
    json.Set("text_id", text_id);
    json.Set("target_user_id", target_user_id);
    json.Set("target_user_name", target_user_name);
  }
  return json;
}

}  // namespace social
