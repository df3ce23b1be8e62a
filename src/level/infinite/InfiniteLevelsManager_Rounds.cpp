// When a round begins and ends, and who is in it. The server's word comes first, then what follows from it: without an
// answer everything stays as it is.
#include <algorithm>

#include "activities/achievements/AchievementManager.h"
#include "app/AppStateManager.h"
#include "app/LevelEntry.h"
#include "areas/MiniBuildManager.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/utils/Screen.h"
#include "engine/base/JsonFields.h"
#include "home/HomepageManager.h"
#include "level/infinite/InfiniteLevelBg.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/infinite/InfiniteLevelWindows.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "ui/popups/AutoPopGathering.h"
#include "ui/popups/AutoPopUIManager.h"

namespace level {

using core::EventDispatcher;
using player::User;
using ui::AutoPopUIManager;
using Round = InfiniteLevelServer::Round;

namespace {

enum class ActivityState { Close = 0, Opening = 1, Open = 2, Settle = 3 };
void SetState(ActivityState state) { User::Instance().InfiniteLevelActivityState = int(state); }

// A level that is played isn't disturbed: what is due follows on the way home.
bool IsAtHome() { return app::AppStateManager::Instance().CurrentStateType() < app::ENState::enStartGame; }

// Kept by the player's clock, which the server corrects. A little more or less needn't go to the cloud.
void KeepEnd(const Round& round) {
  constexpr double kInexact = 60;
  User& user = User::Instance();
  const core::DateTime end = user.AppTime.Get().AddSeconds(round.secondsLeft);
  if (std::abs((end - user.InfiniteLevelEndTime.Get()).TotalSeconds()) > kInexact)
    user.InfiniteLevelEndTime = end;
}

void KeepEntry(const InfiniteLevelServer::Entry& entry) {
  User& user = User::Instance();
  user.InfiniteLevelUserRound = entry.userRound;
  user.InfiniteLevelUserGroupName = entry.group;
  user.InfiniteLevelLevels = engine::ToJson(entry.levels).Dump();
}

}  // namespace

bool InfiniteLevelsManager::IsOpen() const {
  return ActivityState(User::Instance().InfiniteLevelActivityState.Get()) == ActivityState::Open;
}

double InfiniteLevelsManager::GetInfiniteLevelRemainTime() const {
  const User& user = User::Instance();
  return std::max(0.0, (user.InfiniteLevelEndTime.Get() - user.AppTime.Get()).TotalSeconds());
}
double InfiniteLevelsManager::GetNextInfiniteLevelRemainTime() {
  const core::DateTime now = User::Instance().AppTime;
  return (InfiniteLevelServer::NextStart(now) - now).TotalSeconds();
}

// ---------------------------------------------------------------- when the server is asked

void InfiniteLevelsManager::Refresh() {
  const bool opensLevels = !config::GameTable::InfiniteLevelOpenLevelTableAsset.Rows().empty();
  if (IsOpen() || home::HomepageManager::IsPassAllLevel() || opensLevels) Ask();
  InfiniteLevelBg::Refresh();
  ShowEnd();
  if (!IsOpen()) return;
  ShowBegin();
  ShowWhatWasWon();
}

// A round ends while the player is at home, too, and a connection may come: for cups that the server hasn't heard of,
// and for a round that couldn't be entered.
void InfiniteLevelsManager::Tick() {
  constexpr float kPause = 30;
  m_sinceAsked += core::Utils::GetFixedUnscaledDeltaTime();
  if (m_sinceAsked < kPause) return;
  const double left = GetInfiniteLevelRemainTime();
  const bool isWaiting = !IsOpen() && MayEnter({.number = Data().ServerRound, .secondsLeft = left});
  if (m_isAnswered && left > 0 && !isWaiting) return;
  if (IsOpen() || home::HomepageManager::IsPassAllLevel()) Ask();
}

void InfiniteLevelsManager::OnBackToGame() {
  if (IsOpen()) Ask();  // the places are old
}

void InfiniteLevelsManager::Ask() {
  if (m_question && !m_question->IsDone()) return;
  m_sinceAsked = 0;
  m_isAnswered = false;
  m_question.emplace(FollowRounds());
}

engine::Task<> InfiniteLevelsManager::FollowRounds() {
  const auto isPulled = [] { return !net::QNDataSyncManager::Instance().IsPullingData(); };
  if (!isPulled()) co_await engine::Until(isPulled);
  const std::optional<Round> round = co_await InfiniteLevelServer::AskRound();
  if (!round) co_return;
  if (Data().ServerRound != round->number) Data().ServerRound = round->number;
  FollowOpenLevels(round->number);
  if (IsOpen()) {
    const int own = User::Instance().InfiniteLevelTotalRound;
    const bool isOver = round->number != own;
    m_isAnswered = co_await MeetGroup(isOver);
    if (!m_isAnswered || !IsOpen() || own != User::Instance().InfiniteLevelTotalRound) co_return;
    if (isOver && !IsAtHome()) co_return;
    if (isOver) CloseRound();
  }
  m_isAnswered = true;
  KeepEnd(*round);
  if (!IsOpen() && MayEnter(*round)) co_await EnterRound(*round);
}

// ---------------------------------------------------------------- a round

int InfiniteLevelsManager::GetOpenMaxLevel(int round, int anchor,
                                           const std::vector<InfiniteLevelOpenLevelData>& rows) {
  int open = anchor, from = 1, each = 0;
  for (const InfiniteLevelOpenLevelData& row : rows) {
    if (row.Round > round) break;
    open += (row.Round - from) * each;
    from = row.Round;
    each = row.Levels;
  }
  return open + (round - from + 1) * each;
}

static std::optional<int> OpenLevelsIn(int round) {  // none: nothing is held back
  constexpr auto kAnchor = config::GlobalTableID::InfiniteLevel_OpenMinLevelAnchor;
  const auto& rows = config::GameTable::InfiniteLevelOpenLevelTableAsset.Rows();
  if (rows.empty() || round < 1) return std::nullopt;
  const int anchor = config::GameTable::GlobalConfigAsset.Param(kAnchor, 0);
  return InfiniteLevelsManager::GetOpenMaxLevel(round, anchor, rows);
}

int InfiniteLevelsManager::OpenLevelCount(int all) {
  return std::min(all, OpenLevelsIn(Data().ServerRound).value_or(all));
}

// They may be more than this version has.
void InfiniteLevelsManager::FollowOpenLevels(int round) {
  const std::optional<int> open = OpenLevelsIn(round);
  if (!open || *open == User::Instance().OpenMaxLevel) return;
  User::Instance().OpenMaxLevel = *open;
  areas::MiniBuildManager::Instance().OnUpdateMaxOpenLevel();
}

// One that is about to end isn't worth it.
bool InfiniteLevelsManager::MayEnter(const Round& round) {
  using config::GlobalTableID;
  const int least = config::GameTable::GlobalConfigAsset.Param(GlobalTableID::InfiniteLevel_OpenLimitTime, 0);
  return IsAtHome() && home::HomepageManager::IsPassAllLevel() && round.secondsLeft > least &&
         round.number != User::Instance().InfiniteLevelTotalRound;
}

engine::Task<> InfiniteLevelsManager::EnterRound(Round round) {
  const auto entry = co_await InfiniteLevelServer::Enter();
  if (!entry || IsOpen() || !MayEnter(round)) co_return;
  User& user = User::Instance();
  user.InfiniteLevelTotalRound = round.number;
  KeepEntry(*entry);
  user.InfiniteLevelOpenLastLevel = user.MaxLevel.Get();
  user.InfiniteLevelFirstRank = user.InfiniteLevelLastOpenContestRank = 0;
  user.InfiniteLevelPlayerGroupRank = "";
  m_group.clear();
  InfiniteLevelProgressData& data = Data();
  data.LastScore = data.Cups = 0;
  for (auto* value : {&data.RealProgressRewardLv, &data.CurStage, &data.OldStage, &data.OldProgressRewardLv})
    *value = 1;
  SetState(ActivityState::Open);
  m_formerRank = 0;
  data.IsBeginAnim = true;
  InfiniteLevelBg::Refresh();
  EventDispatcher::Notify(event::OnInfiniteLevelOpen);
  ShowBegin();
  co_await MeetGroup(false);
}

// Home may put it off, and the game be closed before the next visit.
void InfiniteLevelsManager::ShowBegin() {
  if (!Data().IsBeginAnim) return;
  ui::AutoPopConfig page = AutoPopUIManager::CreateConfig<UICtrlInfiniteLevelBegin>(
      ui::UIPopDefinitionEnum::MAIN_INFINITELEVEL_START, InfiniteLevelGate::Begin);
  page.Condition = [this] { return IsOpen() && Data().IsBeginAnim; };
  AutoPopUIManager::Instance().OpenUI(std::move(page));
}

// What was reached is the player's, whether or not it was fetched. A place is worth something among others only.
void InfiniteLevelsManager::CloseRound() {
  const ui::AutoPopGathering gathering;  // its end is told before the cup for it
  constexpr int kPlacesWithCup = 3;
  Report("Infinitelevel_Complete",
         {"event_loop", "group", "badge_number", "rank", "player_count", "robot_count", "complete_number",
          "first_rank", "server_event_loop", "player_state_score"});
  const InfiniteLevelUserData self = Self();
  const bool isAmongOthers = Group().size() > 1;
  const int prize = isAmongOthers && self.current_badge > 0 ? PrizeOf(self.rank) : 0;
  m_wonAtEnd = TakeProgressRewards();
  if (prize > 0) {
    const auto given = rewards::RewardManager::Instance().SendReward(prize, "InfiniteLevel", {.delay = true});
    m_wonAtEnd.insert(m_wonAtEnd.end(), given.begin(), given.end());
  }
  Data().EndedGroup = isAmongOthers ? engine::ToJson(Group()).Dump() : std::string();
  Data().EndedPrize = prize;
  SetState(ActivityState::Close);
  InfiniteLevelBg::Refresh();
  if (isAmongOthers && self.current_level > 0 && self.rank <= kPlacesWithCup)
    activities::AchievementManager::Instance().TryAddProgress(activities::AchievementType::ChampionsLeague);
  EventDispatcher::Notify(event::OnInfiniteLevelCloseRefreshHomepage);
  ShowEnd();
}

void InfiniteLevelsManager::ShowEnd() {
  constexpr auto kPop = ui::UIPopDefinitionEnum::MAIN_INFINITELEVEL_END;
  if (Data().EndedGroup->empty()) return ShowInfiniteLevelRewards(std::exchange(m_wonAtEnd, {}));
  if (AutoPopUIManager::Instance().HasPop(kPop)) return;
  ui::AutoPopConfig page = AutoPopUIManager::CreateConfig<UICtrlInfiniteLevelSettle>(kPop);
  page.MayWait = false;  // it tells what a cup is for that comes after it
  AutoPopUIManager::Instance().OpenUI(std::move(page));
}

rewards::RewardList InfiniteLevelsManager::OnEndSeen() {
  Data().EndedGroup = "";
  Data().EndedPrize = 0;
  return std::exchange(m_wonAtEnd, {});
}

// ---------------------------------------------------------------- the group

// Tells how far the player is and hears how far the others are; on a new phone, how far he was himself. False: nobody
// has answered.
engine::Task<bool> InfiniteLevelsManager::MeetGroup(bool isOver) {
  if (!net::QNRequestHelper::HasServer()) co_return true;
  User& user = User::Instance();
  if (!isOver && user.InfiniteLevelUserGroupName->empty()) {
    const auto entry = co_await InfiniteLevelServer::Enter();
    if (!entry) co_return false;
    KeepEntry(*entry);
  }
  auto group = co_await InfiniteLevelServer::AskGroup();
  if (!group) co_return false;
  bool isTold = true;
  const auto known = std::ranges::find(group->players, Self().user_id, &InfiniteLevelUserData::user_id);
  if (!isOver && known != group->players.end() && known->current_badge < Self().current_badge) {
    isTold = co_await InfiniteLevelServer::ReportWins(Self().current_level, Self().current_badge);
    group = co_await InfiniteLevelServer::AskGroup();
    if (!group) co_return false;
  }
  TakeGroup(*group, isOver);
  co_return isTold;
}

// What the server hasn't heard of yet counts while the round runs.
void InfiniteLevelsManager::TakeGroup(const InfiniteLevelServer::Group& group, bool isOver) {
  User& user = User::Instance();
  const bool isOther = user.InfiniteLevelUserRound != 0 && group.userRound != user.InfiniteLevelUserRound;
  if (group.players.empty() || isOther) return;  // forgotten: the places stand as they were told last
  if (user.InfiniteLevelUserGroupName->empty()) user.InfiniteLevelUserGroupName = group.name;
  const InfiniteLevelUserData self = Self();
  Players players = group.players;
  const auto own = std::ranges::find(players, self.user_id, &InfiniteLevelUserData::user_id);
  if (own == players.end()) {
    players.push_back(self);
  } else if (!isOver) {
    own->current_badge = std::max(own->current_badge, self.current_badge);
    own->current_level = std::max(own->current_level, self.current_level);
  }
  StoreGroup(std::move(players));
  if (user.InfiniteLevelFirstRank == 0) user.InfiniteLevelFirstRank = Self().rank;
  RefreshStage(false);
}

}  // namespace level
