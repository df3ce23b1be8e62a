#pragma once
// A message of the team's chat: what a member wrote, asks for, gives or has achieved, and what became of the team. What
// it is stands in `message_type`; a "rich_message" says more in its payload.
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Json.h"
#include "social/OwnUserId.h"

namespace social {

namespace M3MessageType {
inline constexpr char Clan_Msg[] = "clan_msg", System_Notice[] = "system_notice", Help[] = "help",
                      Tip[] = "tip", Share[] = "share", Self_Share[] = "self_share",
                      Rich_Message[] = "rich_message", Local_System_Notice[] = "local_system_notice";
}

enum class HelpRequest { Lives = 1, Card = 4, Activity = 5 };

struct M3SystemNoticeArg {
  std::string user_name, position;
  FIELDS(user_name, position)
};

struct CardInfo {
  int set = 0, id = 0, type = 0, round = 0;
  FIELDS(set, id, type, round)
};
struct RequestCardInfo {
  CardInfo card_info;
  FIELDS(card_info)
};
struct ActivityInfo {
  std::string activity_name;
  int round = 0, boss_id = 0;
  FIELDS(activity_name, round, boss_id)
};

// Of a "rich_message": which one, and whether others may like it.
struct RichMessagePayload {
  static constexpr char Streak[] = "clan.milestone.streak_complete", MaxLevel[] = "clan.milestone.max_level",
                        Achievement[] = "clan.milestone.achievement_complete", Welcome[] = "welcome_voice",
                        CardThanks[] = "clan.card_thanks";
  struct Interaction {
    bool enabled = true;
    FIELDS(enabled)
  };
  struct Params {
    int streak_num = 0, max_level = 0, text_id = 0;
    FIELDS(streak_num, max_level, text_id)
  };

  std::string name;
  Interaction interaction;
  Params params;                                 // of a milestone
  std::string user_name;                         // who is welcomed
  int text_id = 0;                               // of a thanks
  std::string target_user_id, target_user_name;  // who is thanked
  FIELDS(name, interaction, params, user_name, text_id, target_user_id, target_user_name)

  bool IsMilestone() const { return name == Streak || name == MaxLevel || name == Achievement; }
  bool IsSame(const RichMessagePayload& other) const;  // tells of the same
  engine::Json ToJson() const;                         // with what its kind has
};

struct M3ChatInfo {
  std::string message_type, message_id;
  int64_t time = 0;  // in seconds
  std::string user_id, user_name, content;
  std::string request_id;
  int request_type = 0;  // a HelpRequest
  std::string share_id;
  int share_type = 0;
  int64_t share_deadline = 0;
  bool share_claimed = false;
  int num = 0, max_num = 0;                 // given and wanted; how many have taken a gift
  std::vector<std::string> user_id_helped;  // who has answered
  std::string system_notice_type;           // "join", "leave", "kick", "promote"
  M3SystemNoticeArg system_notice_args;
  RequestCardInfo request_info;
  ActivityInfo activity_info;
  RichMessagePayload payload;
  int likes_count = 0;
  bool is_liked = false;   // by the player
  bool is_unsent = false;  // the player's own, which the server hasn't taken; a tap sends it again
  FIELDS(message_type, message_id, time, user_id, user_name, content, request_id, request_type, share_id,
         share_type, share_deadline, share_claimed, num, max_num, user_id_helped, system_notice_type,
         system_notice_args, request_info, activity_info, payload, likes_count, is_liked, is_unsent)

  static M3ChatInfo From(const engine::Json& row, int64_t now);

  bool Is(const char* type) const { return message_type == type; }
  bool Asks(HelpRequest what) const {
    return Is(M3MessageType::Help) &&
           (request_type == int(what) || (what == HelpRequest::Lives && request_type == 0));
  }
  bool IsGift() const { return Is(M3MessageType::Share) || Is(M3MessageType::Self_Share); }
  bool IsMilestone() const { return Is(M3MessageType::Rich_Message) && payload.IsMilestone(); }
  bool IsOwn() const;
  bool IsToPlayer() const;  // names him, or thanks him
  bool IsHelpedBy(const std::string& userId) const;
  void AddHelper(const std::string& userId);
};

}  // namespace social
