/*
 * Keeps the player's group in step with the game server. Update starts an Ask unless one is under
 * way; that enters the group when no name is stored, reports the player's level and cups, then
 * fetches the others. The name and the levels are stored with the user, while the others and the
 * final round live in memory. OnInfiniteLevelGroupKnown tells listeners that there is something to
 * read.
 */
#include "events/infinite/InfiniteLevelGroup.h"

#include "engine/base/Guard.h"
#include "engine/base/LooseFields.h"
#include "player/User.h"

namespace events {

using engine::Json;
using net::GameAnswer;
using net::QNRequestHelper;
using net::RequestDbMethod;
using player::User;

static engine::Task<GameAnswer> Post(RequestDbMethod method, Json::Object body) {
  body.emplace_back("user_id", User::Instance().QNServer_UserID.Get());
  return QNRequestHelper::Instance().DoRequestDataToGameServer(method, Json(std::move(body)).Dump());
}

// Reads back the text that Enter stored. With no text the list stays empty, and the caller turns
// to its own table.
std::vector<int> InfiniteLevelGroup::Levels() {
  std::vector<int> levels;
  engine::Guarded("levels of the round", [&] {
    const std::string& text = User::Instance().InfiniteLevelLevels.Get();
    if (!text.empty()) engine::ReadLoosely(Json::Parse(text), levels);
  });
  return levels;
}

bool InfiniteLevelGroup::IsBetterGroup() {
  return User::Instance().InfiniteLevelUserGroupName.Get().find('A') != std::string::npos;
}

// Who has never been online in it was alone.
bool InfiniteLevelGroup::AreRanksFinal(int round) {
  return User::Instance().InfiniteLevelUserGroupName.Get().empty() || m_finalRound == round;
}

void InfiniteLevelGroup::Update(const InfiniteLevelUserData& self) {
  if (!m_isAsking && QNRequestHelper::HasServer()) Ask(self).Start();
}

// Takes a copy of the player's row: the group it came from may be sorted or rebuilt while this
// waits.
engine::Task<> InfiniteLevelGroup::Ask(InfiniteLevelUserData self) {
  m_isAsking = true;
  const int round = User::Instance().InfiniteLevelTotalRound;
  const bool isOver = CurrentRound().number != round;
  bool isThere = !User::Instance().InfiniteLevelUserGroupName.Get().empty();
  // A round that is over isn't entered any more.
  if (!isThere && !isOver) isThere = co_await Enter();
  GameAnswer group;
  if (isThere) {
    const Json::Object won{{"level", self.current_level}, {"badge", self.current_badge}};
    // Told before the ranks are asked for, so that the answer can count it.
    co_await Post(RequestDbMethod::InfiniteLevelUpgrade, won);
    group = co_await Post(RequestDbMethod::InfiniteGetGroupRank, {});
  }
  // Cleared before any of the early returns below, or no later Update would ask again.
  m_isAsking = false;
  // A server that has forgotten an old round refuses: then the places stand as they were told last.
  constexpr int kAnswered = 200;
  const bool isForgotten = isOver && !group.ok && group.httpCode == kAnswered;
  // If the own round changed during the waits, the answer belongs to the former one and is
  // dropped.
  if ((!group.ok && !isForgotten) || round != User::Instance().InfiniteLevelTotalRound) co_return;
  if (group.ok) Read(group.data["list"]);
  if (isOver) m_finalRound = round;
  app::EventDispatcher::Notify(event::OnInfiniteLevelGroupKnown);
}

engine::Task<bool> InfiniteLevelGroup::Enter() {
  const int round = User::Instance().InfiniteLevelTotalRound;
  const Json::Object config{{"config_id", 1}};
  const GameAnswer entry = co_await Post(RequestDbMethod::InfiniteEnter, config);
  // Checked before anything is stored, so that a late answer doesn't give a new round the group of
  // the old one.
  if (!entry.ok || round != User::Instance().InfiniteLevelTotalRound) co_return false;
  User::Instance().InfiniteLevelUserGroupName = entry.data["rank_id"].AsString();
  User::Instance().InfiniteLevelUserRound = int(entry.data["user_round"].AsInt());
  const GameAnswer levels = co_await Post(RequestDbMethod::InfiniteGetLevels, config);
  User::Instance().InfiniteLevelLevels = levels.data["levels"].Dump();
  co_return true;
}

void InfiniteLevelGroup::Read(const Json& list) {
  constexpr size_t kMost = 200;
  m_others.clear();
  for (const Json& row : list.Items()) {
    if (m_others.size() == kMost) break;
    InfiniteLevelUserData other;
    other.Read(row);
    // The player's own row is left out, since the manager keeps it itself and adds these to it.
    if (other.user_id.empty() || other.user_id == User::Instance().QNServer_UserID.Get()) continue;
    engine::ReadLoosely(row["rank"], other.rank);
    engine::ReadLoosely(row["level"], other.current_level);
    engine::ReadLoosely(row["badge"], other.current_badge);
    m_others.push_back(std::move(other));
  }
}

}  // namespace events
