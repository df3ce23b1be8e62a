#include "activities/teamevents/TeamEvent.h"

#include <algorithm>

#include "activities/achievements/AchievementManager.h"
#include "activities/Activities.h"
#include "activities/EventPrize.h"
#include "engine/loop/Time.h"
#include "level/windows/LevelWindowEvents.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "social/teams/M3ChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamMembership.h"
#include "ui/popups/AutoPopGathering.h"

namespace activities {

using net::GameServer;
using rewards::RewardManager;
using ui::AutoPopUIManager;

rewards::RewardList TeamResult::All() const {
  rewards::RewardList all;
  for (int bundle : prizes) {
    for (const rewards::RewardData& reward : RewardManager::Instance().GetRewardBundle(bundle))
      all.push_back(reward);
  }
  if (coins > 0) all.push_back({boosters::BoostProductId::Coin, coins});
  return rewards::RewardCheckManager::CheckReward(all);  // what is the same becomes one
}

TeamEventHost::TeamEventHost(TeamEventDef def) : Team(std::move(def)) {
  core::EventDispatcher::AddListener(level::event::OnApplyDataEnd, engine::On<&TeamEventHost::Rest>(this));
}

bool TeamEventHost::IsReplaced() const {
  return std::ranges::any_of(ActivityList::All().Managers(), [this](const BaseTimeActivityManager* other) {
    const auto* team = dynamic_cast<const TeamEventHost*>(other);
    return team && team->TakesPlaceOf(Activity().Def.ActivityID);
  });
}

// ---------------------------------------------------------------- a round begins

// What is still to be seen of the last one has been given, and can't be seen any more.
void TeamEventHost::BeginRound() { Enter(""); }

void TeamEventHost::Enter(const std::string& boundTo) {
  Rest();
  auto& round = StoredRound();
  *round = {.team = social::M3UnionInfo::Instance().GetSelfUnionID(),
            .boundTo = boundTo,
            .settled = round->settled};
  round.Save();
  Forget();
  TellChange();
}

// With the next connection all is asked anew: it may be another player's.
void TeamEventHost::Rest() {
  m_talk.End();
  m_isSettling = false;
  m_reported = 0;
  m_askAgainAt = 0;
  m_isOff = false;
}

bool TeamEventHost::TakeRound(int number, int64_t start, int64_t end) {
  auto& round = StoredRound();
  if (number <= round->settled || end <= social::TeamNow()) return false;
  round->number = number;
  round->start = start;
  round->end = end;
  if (Team.LeavingEndsIt && round->boundTo.empty()) round->boundTo = round->team;
  round.Save();
  TellChange();
  if (std::exchange(m_isOff, false)) RefreshIcon();
  return true;
}

void TeamEventHost::KnowGroup(const std::string& group) {
  auto& round = StoredRound();
  if (group.empty() || round->group == group) return;
  round->group = group;
  round.Save();
}

bool TeamEventHost::NoteBannerSeen() {
  auto& round = StoredRound();
  if (!IsJoined() || std::exchange(round->isBannerSeen, true)) return false;
  round.Save();
  return true;
}

void TeamEventHost::TurnOff() {
  if (!std::exchange(m_isOff, true)) RefreshIcon();
}

bool TeamEventHost::IsOver() const { return social::TeamNow() >= Round().end; }

// The server may know of it, too: from another phone.
bool TeamEventHost::IsBarred() const {
  const auto isForbidden = [](const TeamScorer& member) { return member.IsSelf() && member.IsForbidden(); };
  return (!Round().boundTo.empty() && Round().boundTo != Round().team) ||
         std::ranges::any_of(Members(), isForbidden);
}

void TeamEventHost::TellChange() const {
  core::EventDispatcher::Notify(event::OnTeamEventChanged, Activity().Def.ActivityID);
}

// He may have been there by the time that its turn comes.
void TeamEventHost::Introduce() {
  ui::AutoPopConfig page = Team.StartPage.Create(Team.StartPage.PopId);
  page.PageFrom = "Guide";
  page.Condition = [this] { return IsStartDue(); };
  AutoPopUIManager::Instance().OpenUI(std::move(page));
}

// ---------------------------------------------------------------- each second

void TeamEventHost::Look() {
  constexpr double kAskAgain = 20, kAskWhenOff = 60, kRefresh = 300;
  constexpr int kLastReports = 10;  // seconds
  const std::string id = GameServer::IsConnected() ? social::OwnUserId() : "";
  if (std::exchange(m_player, id) != id) Rest();
  const std::string team = social::M3UnionInfo::Instance().GetSelfUnionID();
  const bool isTeamKnown = social::TeamMembership::Instance().IsTeamKnown();
  // Who goes after its end has played it for the old one.
  const bool isForOther = isTeamKnown && team != Round().team && !(IsJoined() && IsOver());
  if (isForOther && !Round().IsSettled()) Enter(std::string(Round().boundTo));
  if (Activity().IsSettling()) {
    if (Round().IsSettled()) return MeetsTeam(!id.empty()) ? ShowResult() : void();
    if (!IsJoined() || IsBarred()) return EndActivity();
    // The phone's clock may be ahead of the server's, and others tell their last wins now, too.
    const bool isOver =
        player::User::Instance().AppTimeIsValid && social::TeamNow() >= Round().end + kLastReports;
    if (isOver && isTeamKnown && !id.empty() && !std::exchange(m_isSettling, true))
      Settle(m_talk.Running()).Start();
    return;
  }
  if (Activity().State() != ActivityState::ON || !isTeamKnown || team.empty() || id.empty()) return;
  if (engine::Time::Real() >= m_askAgainAt) {  // after each start, too
    m_askAgainAt = engine::Time::Real() + (IsJoined() ? kRefresh : IsOff() ? kAskWhenOff : kAskAgain);
    IsJoined() ? Refresh() : AskForRound();
  }
  if (IsJoined() && Total() != m_reported) {
    m_reported = Total();
    m_talk.Ask(
        Team.Report, [this] { return ReportBody(); },
        [this](const engine::Json& data) {
          if (data.IsNull()) return;
          OnReported(data);
          TellChange();
        });
  }
}

// ---------------------------------------------------------------- the end

engine::Task<GameServer::Answer> TeamEventHost::AskAtEnd(net::M3NetCode code, engine::Json body,
                                                         engine::CancelToken running) const {
  return GameServer::AskUntilAnswered(code, std::move(body), running, Activity().GetSecondsToNextOpen());
}

engine::Task<> TeamEventHost::Settle(engine::CancelToken running) {
  const auto last = co_await AskAtEnd(Team.Report, ReportBody(), running);
  const bool hasTeamChanged = social::M3UnionInfo::Instance().GetSelfUnionID() != Round().team;
  if (!last.IsOk() && hasTeamChanged) co_return Enter(std::string(Round().boundTo));  // before the end
  TeamResult result = co_await TakeResult(running);
  if (Total() < 1) result = {};  // on no phone: the server would have told
  // No waiting from here on: prizes and mark are kept together.
  const ui::AutoPopGathering gathering;  // the last page comes before the cup for it
  if (result.cup) AchievementManager::Instance().TryAddProgress(*result.cup);
  RewardManager::Instance().SendReward(result.All(), Team.Source, {.delay = true});
  auto& round = StoredRound();
  round->result = result;
  round->settled = round->number;
  round.Save();
  m_isSettling = false;
  TellChange();
  if (Activity().IsSettling()) ShowResult();
}

// A phone that didn't settle the round knows nobody for its last page. It doesn't wait for them for long.
bool TeamEventHost::MeetsTeam(bool isConnected) {
  constexpr double kPatience = 10;
  if (isConnected && Members().empty() && m_askAgainAt == 0) {
    m_askAgainAt = engine::Time::Real() + kPatience;
    Refresh();
  }
  return !Members().empty() || engine::Time::Real() >= m_askAgainAt;
}

// It comes with its pictures, and again after a new start, until the player has closed it.
void TeamEventHost::ShowResult() {
  const TeamResult& result = Round().result;
  if (result.All().empty() && !result.isShown) return EndActivity();
  if (!Activity().IsOpen() || AutoPopUIManager::Instance().HasPop(Team.LastPage.PopId)) return;
  ui::AutoPopConfig page = Team.LastPage.Create(Team.LastPage.PopId);
  page.CompleteCallback = [this] { EndActivity(); };
  page.MayWait = false;  // the next round begins after it
  AutoPopUIManager::Instance().OpenUI(std::move(page));
}

}  // namespace activities
