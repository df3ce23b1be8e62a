/*
 * Keeps the stored record of the player's team in step with joining, news, role and leaving. Each
 * change is saved before it is announced, so listeners read the new state.
 */
#include "social/teams/M3UnionInfo.h"

#include "social/teams/M3UnChatInfo.h"

namespace social {

using core::EventDispatcher;

void M3UnionInfo::Enter(const M3UnionItem& joined) {
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  if (chat.clan_id != joined.clan_id) chat.ClearChat();
  *team = joined;
  team.Save();
  EventDispatcher::Notify(event::OnRefreshSelfUnion);
}

void M3UnionInfo::Refresh(const M3UnionItem& details) {
  // Read before the record is overwritten: the assignment below replaces job too.
  const int job = team->job;
  *team = details;
  team->job = job;
  team.Save();
  EventDispatcher::Notify(event::OnRefreshSelfUnion);
}

void M3UnionInfo::SetJob(int job) {
  if (team->job == job) return;
  team->job = job;
  team.Save();
  EventDispatcher::Notify(event::OnRefreshSelfUnion);
}

void M3UnionInfo::QuitUnion() {
  if (!HasUnion()) return;
  M3UnChatInfo::Instance().ClearChat();
  *team = {};
  team.Save();
  EventDispatcher::Notify(event::OnBeQuitTeam);
  EventDispatcher::Notify(event::OnRefreshSelfUnion);
}

}  // namespace social
