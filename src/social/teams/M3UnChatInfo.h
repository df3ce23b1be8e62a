#pragma once
// The chat of the player's team as it is kept here: the newest hundred messages, oldest first, and how far the player
// has read. TeamChat brings what is new.
//
//   M3UnChatInfo& chat = M3UnChatInfo::Instance();
//   for (const M3ChatInfo& message : *chat.list) ...
//   chat.list.Save();                               // after changes in place
#include <functional>

#include "social/teams/M3ChatInfo.h"
#include "storage/StorageData.h"
#include "storage/StorageModule.h"

namespace social {

struct PendingCardThanksInfo {
  std::string user_id, user_name;
  FIELDS(user_id, user_name)
};

struct M3UnChatInfo : storage::StorageModule<M3UnChatInfo> {
  static constexpr auto ModuleKey = "M3UnChatInfo";
  static constexpr int MostMessages = 100;
  // Seconds that they are answered in.
  static constexpr int64_t LivesRequestTime = 14400, CardRequestTime = 86400;

  storage::StorageField<std::string> clan_id{this, "clan_id", 0};  // whose chat it is
  storage::StorageField<std::string> max_message_id{this, "max_message_id", 0};
  storage::StorageField<int64_t> last_read_message_time{this, "last_read_message_time", 0};
  storage::StorageField<int64_t> last_sort_time{this, "last_sort_time", 0};
  storage::StorageData<std::vector<M3ChatInfo>> list{this, "list"};

  storage::StorageField<int> totalLikes{this, "totalLikes", 0};  // of the player's own messages
  storage::StorageField<int> lastViewedLikes{this, "lastViewedLikes", 0};

  // Milestones are left out, and nothing tells of likes.
  storage::StorageField<bool> chat_only_mode{this, "chat_only_mode", 0};
  storage::StorageField<int> chat_only_guide_shown_count{this, "chat_only_guide_shown_count", 0};
  storage::StorageField<bool> chat_only_guide_join_shown{this, "chat_only_guide_join_shown", 0};

  // What the player is still to tell the team: see TeamMilestones.
  storage::StorageField<int> milestone_guide_state{this, "milestone_guide_state", 0};
  storage::StorageList<int> pending_streak_nums{this, "pending_streak_nums", 0};
  storage::StorageList<int> pending_max_levels{this, "pending_max_levels", 0};
  storage::StorageField<bool> pending_achievement{this, "pending_achievement", 0};
  storage::StorageData<std::vector<PendingCardThanksInfo>> pending_card_thanks{this, "pending_card_thanks"};

  void ClearChat();  // another team: what the player has chosen, and milestones to tell, stay
  M3ChatInfo* Find(const std::string& messageId) const;
  M3ChatInfo* FindRequest(const std::string& requestId) const;
  M3ChatInfo* FindGift(const std::string& shareId) const;
  void Remove(const std::function<bool(const M3ChatInfo&)>& which);
  void DeleteAllTimeOutMessages(int64_t now);
  // What came since the last time goes to the end, the most important last.
  void SortNewMessages();
  void RefreshSortTime();

  static int GetMessagePriority(const M3ChatInfo& message);  // 1 is the most important, 5 the least
};

}  // namespace social
