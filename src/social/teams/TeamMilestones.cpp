/*
 * Keeps the player's achievements as pending entries in M3UnChatInfo and tells them to the team's
 * chat as rich messages. Sending doesn't remove an entry: OnReceived does, once the message is
 * known to have arrived, so the send methods can be called again at each connection. Streaks,
 * levels and the achievement also wait for the guide state to reach Done, while thanks for cards
 * go out whatever that state is.
 */
#include "social/teams/TeamMilestones.h"

#include <algorithm>
#include <array>

#include "core/utils/Random.h"
#include "home/tabs/TabNews.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamMembers.h"

namespace social {
namespace {

// The state is kept as milestone_guide_state: the first milestone saved makes it Ready, the
// guide's start makes it Started, and Done lets achievements be sent.
enum GuideState { NoGuide, Ready, Started, Done };

bool MayTell() { return M3UnionInfo::Instance().HasUnion() && !M3UnChatInfo::Instance().chat_only_mode; }

// Saving a streak of 20 twice before it is sent leaves one 20 in the list, and so one message.
void AddOnce(storage::StorageList<int>& list, int value) {
  if (!list.Contains(value)) list.Add(value);
}

// One that waits for its answer is not sent twice.
void SendOnce(const RichMessagePayload& payload, const std::string& text) {
  TeamChat& chat = TeamChat::Instance();
  // A pending message with the same payload decides the matter: one marked unsent goes out again
  // under its own id, and one still on its way is left alone. A new message is made only when
  // there is no such match.
  for (const M3ChatInfo& message : chat.Pending()) {
    if (!message.Is(M3MessageType::Rich_Message) || !message.payload.IsSame(payload)) continue;
    if (message.is_unsent) chat.SendAgain(std::string(message.message_id));
    return;
  }
  chat.SendRichMessage(payload, text);
}

RichMessagePayload PayloadOf(const char* name) {
  RichMessagePayload made;
  made.name = name;
  return made;
}

}  // namespace

// Without a team, or in chat-only mode, the milestone is dropped rather than kept for later.
// CardThanks stores nothing here, since thanks need a user and come through SaveCardThanks.
void TeamMilestones::SavePendingMilestone(MilestoneType type, int value) {
  if (!MayTell()) return;
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  if (type == MilestoneType::Streak) AddOnce(chat.pending_streak_nums, value);
  if (type == MilestoneType::MaxLevel) AddOnce(chat.pending_max_levels, value);
  if (type == MilestoneType::Achievement) chat.pending_achievement = true;
  // Done sends at once. In Ready or Started the new entry just stays in its list until OnGuideEnd
  // or OnConnected sends it, so the tab's news is announced only on the step from NoGuide to
  // Ready.
  if (chat.milestone_guide_state == Done) return SendPendingMilestoneMessage();
  if (chat.milestone_guide_state != NoGuide) return;
  chat.milestone_guide_state = Ready;
  core::EventDispatcher::Notify(home::event::OnTabNews);
}

void TeamMilestones::SaveCardThanks(const std::string& userId, const std::string& userName) {
  // Thanks are kept for a current teammate other than the player, and at most one waits for each
  // user id.
  const bool isMate = userId != OwnUserId() && TeamMembers::Instance().Find(userId);
  if (!M3UnionInfo::Instance().HasUnion() || !isMate) return;
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  const bool isKnown = std::ranges::find(*chat.pending_card_thanks, userId,
                                         &PendingCardThanksInfo::user_id) != chat.pending_card_thanks->end();
  if (isKnown) return;
  chat.pending_card_thanks->push_back({userId, userName});
  // The vector was changed in place, so it has to be saved explicitly.
  chat.pending_card_thanks.Save();
}

bool TeamMilestones::HasPendingMilestone() const {
  const M3UnChatInfo& chat = M3UnChatInfo::Instance();
  return !chat.pending_streak_nums.IsEmpty() || !chat.pending_max_levels.IsEmpty() ||
         chat.pending_achievement || !chat.pending_card_thanks->empty();
}

// Entries stay in their lists after being sent here; outside chat-only mode they wait for
// OnReceived to remove them.
static void SendAchieved() {
  constexpr int kStreakText = 23940, kMaxLevelText = 23951, kAchievementText = 23952;
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  if (chat.chat_only_mode) {  // these aren't told
    chat.pending_streak_nums.Clear();
    chat.pending_max_levels.Clear();
    chat.pending_achievement = false;
  }
  // The loop runs over a copy because OnReceived removes from the same list, and a removal during
  // the loop would break its iterators.
  for (int streak : std::vector<int>(chat.pending_streak_nums.List())) {
    RichMessagePayload told = PayloadOf(RichMessagePayload::Streak);
    told.params = {.streak_num = streak, .text_id = kStreakText};
    SendOnce(told, "Achieved " + std::to_string(streak) + " Streaks!");
  }
  for (int level : std::vector<int>(chat.pending_max_levels.List())) {
    RichMessagePayload told = PayloadOf(RichMessagePayload::MaxLevel);
    told.params = {.max_level = level, .text_id = kMaxLevelText};
    SendOnce(told, std::to_string(level) + " levels complete!");
  }
  if (chat.pending_achievement) {
    RichMessagePayload told = PayloadOf(RichMessagePayload::Achievement);
    told.params.text_id = kAchievementText;
    SendOnce(told, "Trophy Room Mastered!");
  }
}

static void SendCardThanks() {
  constexpr std::array kThanksTexts{23942, 23943, 23944};
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  for (const PendingCardThanksInfo& thanks : std::vector(*chat.pending_card_thanks)) {
    RichMessagePayload told = PayloadOf(RichMessagePayload::CardThanks);
    told.interaction.enabled = false;
    told.text_id = kThanksTexts[size_t(core::Utils::RandomRange(0, int(kThanksTexts.size())))];
    told.target_user_id = thanks.user_id, told.target_user_name = thanks.user_name;
    SendOnce(told, "Thanks for the card!");
  }
}

// What was achieved waits for the guide to the team's tab; thanks don't.
void TeamMilestones::SendPendingMilestoneMessage() {
  // A call that comes too early does nothing and loses nothing: the entries stay pending, and
  // OnConnected tries again.
  if (!IsTeamConnected() || !M3UnionInfo::Instance().HasUnion() || !TeamChat::Instance().IsRead()) return;
  if (M3UnChatInfo::Instance().milestone_guide_state == Done) SendAchieved();
  SendCardThanks();
}

// Entries are matched by value, so a message for streak 20 removes 20 and leaves a pending 50.
// Thanks are matched by the user they are addressed to.
void TeamMilestones::OnReceived(const RichMessagePayload& payload) {
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  if (payload.name == RichMessagePayload::Streak) chat.pending_streak_nums.Remove(payload.params.streak_num);
  if (payload.name == RichMessagePayload::MaxLevel) chat.pending_max_levels.Remove(payload.params.max_level);
  if (payload.name == RichMessagePayload::Achievement) chat.pending_achievement = false;
  if (payload.name == RichMessagePayload::CardThanks) {
    std::erase_if(*chat.pending_card_thanks, [&](const PendingCardThanksInfo& thanks) {
      return thanks.user_id == payload.target_user_id;
    });
    chat.pending_card_thanks.Save();
  }
}

// ---------------------------------------------------------------- the guide

bool TeamMilestones::NeedsGuide() const {
  // Only Ready asks for the guide, so it is no longer asked for once OnGuideStart has run.
  return M3UnionInfo::Instance().HasUnion() && M3UnChatInfo::Instance().milestone_guide_state == Ready;
}
void TeamMilestones::OnGuideStart() { M3UnChatInfo::Instance().milestone_guide_state = Started; }
void TeamMilestones::OnGuideEnd() {
  M3UnChatInfo::Instance().milestone_guide_state = Done;
  SendPendingMilestoneMessage();
}

void TeamMilestones::CountGuideAsSeen() {
  auto& state = M3UnChatInfo::Instance().milestone_guide_state;
  // A guide that is Ready or Started keeps its course; only NoGuide is skipped over, after which
  // the first milestone is sent without a guide.
  if (state == NoGuide) state = Done;
}

void TeamMilestones::OnConnected() {
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  // A guide that started but didn't reach OnGuideEnd counts as finished. Otherwise the state would
  // stay Started, where NeedsGuide is false and achievements aren't sent.
  if (chat.milestone_guide_state == Started) chat.milestone_guide_state = Done;
  SendPendingMilestoneMessage();
}

}  // namespace social
