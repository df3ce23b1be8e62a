/*
 * Finds the cell that a chat message gets, and fills what the bubbles have in common: side, head,
 * name, badge and age. The kinds are asked in turn, and the index of the first that accepts a
 * message is what the list opens the cell by and what OnSeen goes through. ShowAuthor keeps the
 * time label and the time of the message, from which Tick then rewrites the age once a second.
 */
#include "social/teams/chat/ChatItem.h"

#include <algorithm>
#include <cmath>

#include "activities/achievements/UICtrlAchievementInfo.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "engine/ui/Row.h"
#include "events/teamcontest/NewTeamGVGManager.h"
#include "home/profile/UIItemCommonHead.h"
#include "player/User.h"
#include "social/PlayerRow.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamMembers.h"

namespace social {

const ChatKinds& ChatKinds::All() {
  static const ChatKinds all = [] {
    // Filled on the first call and const from then on, so an index from KindOf stays good for the
    // whole run.
    ChatKinds kinds;
    core::Registration<ChatKinds>::FillAll(kinds);
    return kinds;
  }();
  return all;
}

int ChatKinds::KindOf(const M3ChatInfo& message) const {
  // The first that accepts wins: where two kinds would show a message, their order in m_kinds
  // decides.
  const auto kind = std::ranges::find_if(m_kinds, [&](const Kind& each) { return each.Shows(message); });
  return kind == m_kinds.end() ? -1 : int(kind - m_kinds.begin());
}

// Only the notice that he has gone is left of him, and his gifts: they were paid for.
static bool IsOfFormerMember(const M3ChatInfo& message) {
  const TeamMembers& members = TeamMembers::Instance();
  const bool isNotice = message.Is(M3MessageType::System_Notice) || message.Is(M3MessageType::Tip);
  // While the list of members is empty nobody counts as gone, or the messages of all the others
  // would vanish from the chat.
  return !isNotice && !message.IsGift() && !message.IsOwn() && !message.user_id.empty() &&
         !members.List().empty() && !members.Find(message.user_id);
}

bool ChatKinds::IsShown(const M3ChatInfo& message) const {
  return KindOf(message) >= 0 && !IsOfFormerMember(message);
}

void ChatKinds::OnSeen(const M3ChatInfo& message) const {
  const int kind = KindOf(message);
  if (kind >= 0 && m_kinds[size_t(kind)].OnSeen) m_kinds[size_t(kind)].OnSeen(message);
}

// "now", "5m", "3h", "2d"
static std::string Age(int64_t seconds) {
  constexpr int kNowText = 917350, kTexts[] = {917351, 917352, 917353};
  constexpr int64_t kUnits[] = {60, 3600, 86400};
  if (seconds < kUnits[0]) return config::GameTable::GetStr(kNowText);
  // Whole units, rounded down: 7199 seconds are less than a day, so unit is 1 and 7199 / 3600
  // gives 1 hour.
  const int unit = seconds < kUnits[1] ? 0 : seconds < kUnits[2] ? 1 : 2;
  return engine::FormatText(config::GameTable::GetStr(kTexts[unit]), int(seconds / kUnits[unit]));
}

void ChatBubble::Tick() {
  const auto now = TeamNow();
  if (now != std::exchange(m_second, now)) OnSecond();
}

void ChatBubble::OnSecond() {
  if (m_age) m_age->SetString(Age(TeamNow() - m_said));
}

void ChatBubble::ShowAuthor(const ChatBubbleView& view, const M3ChatInfo& message) {
  constexpr int kOwnNameStyle = 30013, kOtherNameStyle = 30014;
  const bool isOwn = message.IsOwn();
  // The player's own head goes to +|x| and his bubble to -|x|, another's the other way round. abs
  // takes the distance alone, so a cell that is filled again doesn't depend on the side it had
  // before.
  const auto toSide = [isOwn](engine::RectTransform& part, bool isRight) {
    const engine::Vec2 at = part.GetAnchoredPosition();
    part.SetAnchoredPosition(
        {engine::Row::Onwards(isRight == isOwn ? std::abs(at.x) : -std::abs(at.x)), at.y});
  };
  toSide(*engine::RectTransform::Of(*view.HeadRoot), true);
  toSide(*view.Bubble, false);
  toSide(*view.Content, false);
  view.OtherGround.SetActive(!isOwn);
  view.SelfGround.SetActive(isOwn);
  m_age = view.Time_txt;
  m_said = message.time;
  // Called by its class, so that a cell's override doesn't run before OnMessage has filled the
  // cell.
  ChatBubble::OnSecond();

  SocialPlayer gone;  // who has left the team has the usual head
  gone.user_id = message.user_id, gone.avatar = -2;
  const M3UnionMember* author = TeamMembers::Instance().Find(message.user_id);
  ShowPlayerHead(m_head, view.HeadRoot.Get(), author ? static_cast<const SocialPlayer&>(*author) : gone);
  if (m_head)
    m_head->SetClickInitData(author != nullptr, [id = message.user_id] {
      // Looked up again at the tap: he may have left since the cell was filled, and then nothing
      // opens.
      if (const auto* mate = TeamMembers::Instance().Find(id)) activities::OpenWallOfMate(*mate, "team_chat");
    });
  const int style = isOwn    ? player::User::Instance().GetNameStyleId(kOwnNameStyle)
                    : author ? author->GetNameStyleId(kOtherNameStyle)
                             : kOtherNameStyle;
  view.NameItem->SetStyleId(style).SetName(message.user_name);
  ShowBadge(view, author ? author->medal : 0);
}

// The name makes room for it.
void ChatBubble::ShowBadge(const ChatBubbleView& view, int medal) {
  constexpr float kName = 36, kNameAfterBadge = 92;
  const std::string badge = events::NewTeamGVGManager::GetTeamGVGBadgeIcon(events::TeamGVGBadgeType(medal));
  engine::RectTransform& name = *engine::RectTransform::Of(view.NameItem->GetNode());
  const float place = engine::Row::Onwards(badge.empty() ? kName : kNameAfterBadge);
  name.SetAnchoredPosition({place, name.GetAnchoredPosition().y});
  view.Badge_img.SetActive(!badge.empty());
  if (!badge.empty()) core::Utils::SetSprite(view.Badge_img, badge);
}

}  // namespace social
